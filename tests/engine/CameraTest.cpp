/*
 * Checks the camera's mapping between world, viewport and screen, and what follows from it: which
 * renderers are visible and which level of detail is chosen. The fixture's camera starts at the
 * origin and looks along positive z. The tests change nodes, lenses, masks or settings and ask
 * again without running a frame, so the answers must come from the present state and not from the
 * last picture. The final test is about meshes and materials that renderers share.
 */
#include "engine/render/Camera.h"

#include <gmock/gmock.h>

#include "engine/base/Random.h"
#include "engine/render/LodGroup.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/QualitySettings.h"
#include "support/TestWorld.h"

using namespace engine;

namespace {

// No picture is drawn here: everything works without an OpenGL context.
struct CameraTest : TestWorld {
    Camera* camera = Node::Create("Camera")->Add<Camera>();

    static MeshRenderer* AddCube(Vector3 position) {
        Node* node = Node::Create("Cube");
        node->SetPosition(position);
        auto* renderer = node->Add<MeshRenderer>();
        renderer->SetMesh(Mesh::Cube());
        return renderer;
    }
};

}  // namespace

TEST_F(CameraTest, PointsGoToTheScreenAndBack) {
    camera->GetNode()->SetPosition({3, -2, 5});
    camera->GetNode()->SetEuler({20, 130, 10});
    // Converting points must work for a disabled camera too, since it depends on the lens and the
    // node alone.
    camera->SetEnabled(false);
    camera->SetLens({.shift = {0.4f, -0.2f}, .reach = 1.5f});
    for (const bool orthographic : {false, true}) {
        camera->SetOrthographic(orthographic);
        for (int i = 0; i < 1000; ++i) {
            const auto any = [] { return Random::Float(-100.0f, 100.0f); };
            const Vector3 point(any(), any(), any());
            const Vector3 screen = camera->WorldToScreen(point);
            EXPECT_LT(glm::distance(camera->ScreenToWorld(screen), point), 0.01f);

            const Ray ray = camera->ScreenRay(Vector2(screen));
            // The ray must start on the near plane, so its origin is measured along the viewing
            // axis.
            const float depth = glm::dot(ray.origin - camera->GetNode()->Position(), camera->GetNode()->ForwardAxis());
            EXPECT_NEAR(depth, camera->Near(), 1e-3f);
            // This is the point of the ray's line closest to the given one, which needs a
            // direction of length 1. For points behind a perspective camera the factor is
            // negative, and the line still passes through them.
            const Vector3 along = ray.origin + ray.direction * glm::dot(point - ray.origin, ray.direction);
            EXPECT_LT(glm::distance(along, point), 0.02f);
        }
    }
}

TEST_F(CameraTest, AShiftedLensMovesThePictureAlsoWhereItIsDrawn) {
    const Vector2 half = camera->HalfHeight(1) * Vector2(camera->Aspect(), 1);
    // The lens moves right by half of the half width and down by a quarter of the half height, so
    // the picture moves the other way: the middle goes from 0.5 to 0.25 across and from 0.5 to
    // 0.625 up, at every depth.
    camera->SetLens({half * Vector2(0.5f, -0.25f)});
    for (const float depth : {1.0f, 50.0f}) {
        EXPECT_TRUE(Same(camera->WorldToViewport({0, 0, depth}), Vector3(0.25f, 0.625f, depth)));
        // No view matrix is needed because the camera stands unturned at the origin. After the
        // division by w the range is -1 to 1, where -0.5 and 0.25 are the same place as 0.25 and
        // 0.625 in the viewport.
        const Vector4 drawn = camera->Projection() * Vector4(0, 0, depth, 1);
        EXPECT_TRUE(Same(Vector2(drawn) / drawn.w, Vector2(-0.5f, 0.25f)));
    }
}

TEST_F(CameraTest, TheTargetsPixelsCountAndItsAspectIsFollowedAtOnce) {
    EXPECT_EQ(camera->WorldToScreen({0, 0, 7}), Vector3(960, 540, 7));
    camera->SetTarget(std::make_shared<RenderTarget>(512, 256));
    EXPECT_EQ(camera->WorldToScreen({0, 0, 7}), Vector3(256, 128, 7));
    EXPECT_EQ(camera->Aspect(), 2);
    EXPECT_EQ(camera->ScreenToViewport({128, 64}), Vector2(0.25f));
    // Behind the camera the distance is negative and nothing is clipped.
    EXPECT_LT(camera->WorldToScreen({1, 0, -7}).z, 0);
}

TEST_F(CameraTest, VisibleIsWhatAnEnabledCameraWouldDrawNow) {
    MeshRenderer* cube = AddCube({0, 0, 10});
    EXPECT_TRUE(cube->IsVisible());
    cube->GetNode()->SetPosition({0, 0, -10});
    EXPECT_FALSE(cube->IsVisible());
    camera->GetNode()->SetEuler({0, 180, 0});
    EXPECT_TRUE(cube->IsVisible());

    cube->GetNode()->SetLayer(5);
    camera->SetLayerMask(AllLayers & ~LayerBit(5));
    EXPECT_FALSE(cube->IsVisible());
    camera->SetLayerMask(LayerBit(5));
    EXPECT_TRUE(cube->IsVisible());
    camera->SetEnabled(false);
    EXPECT_FALSE(cube->IsVisible());
    camera->SetEnabled(true);
    cube->GetNode()->SetActive(false);
    EXPECT_FALSE(cube->IsVisible());
    // Bounds do not depend on visibility or activity: an inactive cube of side 1 still has its
    // centre and half sizes of 0.5.
    EXPECT_EQ(cube->WorldBounds(), (Bounds{{0, 0, -10}, Vector3(0.5f)}));
}

TEST_F(CameraTest, DetailFollowsTheHeightInThePicture) {
    std::vector<LodLevel> levels;
    for (const float height : {0.5f, 0.1f}) levels.push_back({height, {AddCube({0, 0, 0})}});
    auto* group = Node::Create("Levels")->Add<LodGroup>();
    group->SetLevels(levels);
    QualitySettings::Values().maximumLodLevel = 1;
    const auto visibleAt = [&](float distance) {
        camera->GetNode()->SetPosition({0, 0, -distance});
        return std::pair(levels[0].renderers[0]->IsVisible(), levels[1].renderers[0]->IsVisible());
    };
    // A cube of side 1 fills half the picture at this distance.
    const float half = 1 / std::tan(glm::radians(30.0f));
    EXPECT_EQ(visibleAt(half * 0.99f), std::pair(true, false));
    EXPECT_EQ(visibleAt(half * 1.01f), std::pair(false, true));
    // Six times as far, the cube fills 0.5 / 6 = 0.083 of the height. That is below the last
    // level's 0.1, so neither level shows.
    EXPECT_EQ(visibleAt(half * 6), std::pair(false, false));
    QualitySettings::Values().lodBias = 2;
    // The bias multiplies the height: 0.5 / 1.99 is about 0.251, and twice that just passes the
    // first level's 0.5.
    EXPECT_EQ(visibleAt(half * 1.99f), std::pair(true, false));
    QualitySettings::Values().maximumLodLevel = 0;
    // The biased height of 0.167 would choose the second level, but the maximum of 0 forbids it
    // and the first one is shown instead.
    EXPECT_EQ(visibleAt(half * 6), std::pair(true, false));
}

TEST_F(CameraTest, RenderersShareWhatTheyWearUntilTheyAskForTheirOwn) {
    const auto material = std::make_shared<Material>("Surface", "bone");
    MeshRenderer *a = AddCube({0, 0, 0}), *b = AddCube({0, 0, 0});
    a->SetMaterials({material});
    b->SetMaterials({material});
    // The first call replaces the shared material with a copy for this renderer, and later calls
    // return that same copy. Otherwise the name below would gain a second suffix, and b would turn
    // red too.
    a->OwnMaterial()->SetColor({1, 0, 0});
    EXPECT_EQ(a->OwnMaterial()->Name(), "bone (Instance)");
    EXPECT_EQ(a->OwnMaterial(), a->SharedMaterial());
    EXPECT_EQ(b->SharedMaterial()->GetColor(), White);

    EXPECT_EQ(a->SharedMesh(), b->SharedMesh());
    // A copied node shares its source's.
    const auto* copy = Node::Copy(a->GetNode())->Get<MeshRenderer>();
    EXPECT_EQ(copy->SharedMesh(), a->SharedMesh());
    EXPECT_EQ(copy->SharedMaterials(), a->SharedMaterials());
}
