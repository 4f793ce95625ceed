// What a model looks like, and that rays see the same as the eye.
#include <gmock/gmock.h>

#include "engine/base/Random.h"
#include "engine/io/Resources.h"
#include "engine/rays/MeshShape.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"
#include "engine/render/Light.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/QualitySettings.h"
#include "engine/render/Screen.h"
#include "engine/scene/NodeImporter.h"
#include "support/GltfFile.h"
#include "support/TestWorld.h"

using namespace engine;
using support::GltfFile;

namespace {

// Renders off screen at 400 by 300 pixels. The camera stands at z = 50 and is turned by 180
// degrees, so it looks along -z and world +x lies on the left of the picture. The orthographic
// size is half the height: 30 units fill 300 pixels, ten pixels to a unit.
class ModelPictureTest : public TestWorld {
protected:
    ModelPictureTest() : TestWorld(OffScreen(400, 300)) {
        camera = Node::Create("Camera")->Add<Camera>();
        camera->GetNode()->SetPosition({0, 0, 50});
        camera->GetNode()->SetEuler({0, 180, 0});
        camera->SetOrthographic(true);
        camera->SetOrthographicSize(15);
    }

    // The picture of this moment; a path in ATLAS_PICTURES keeps it, for looking at.
    Image Draw(const char* name) {
        // A frame has to run first, or the picture would not show what the test has just changed.
        Step();
        const Image picture = Screen::Read();
        if (const char* folder = std::getenv("ATLAS_PICTURES")) Files::Write(Path(folder) / name, picture.EncodePng());
        return picture;
    }

    // Averages the three channels of the pixel that shows a world point, from 0 to 255. The point
    // must lie within the picture, as its place is not clamped.
    int Brightness(const Image& picture, Vector3 world) const {
        const Vector3 place = camera->WorldToScreen(world);
        const Color32 pixel = picture.At(static_cast<int>(place.x), static_cast<int>(place.y));
        return (pixel.r + pixel.g + pixel.b) / 3;
    }

    Camera* camera;
};

// Right and top are exclusive, and y counts from the bottom. The rectangle has to fit into the
// image.
void Fill(Image& image, int left, int bottom, int right, int top, Color32 color) {
    for (int y = bottom; y < top; ++y)
        for (int x = left; x < right; ++x) image.At(x, y) = color;
}

// An F looks different when mirrored or turned upside down, so a few samples on it reveal a
// flipped axis.
Image LetterF() {
    Image letter(64, 64, {255, 255, 255, 255});
    const Color32 black{0, 0, 0, 255};
    Fill(letter, 16, 8, 26, 56, black);
    Fill(letter, 16, 46, 50, 56, black);
    Fill(letter, 16, 26, 40, 36, black);
    return letter;
}

// A bowl pressed into the middle: its upper half faces down.
Image Dent() {
    // This colour encodes a normal that points straight out of the surface, for the flat area
    // around the dent.
    Image normals(64, 64, {128, 128, 255, 255});
    for (int y = 0; y < 64; ++y)
        for (int x = 0; x < 64; ++x) {
            // Distance from the centre, which lies between pixels 31 and 32, in units of the
            // radius of 24 pixels.
            const Vector2 out = (Vector2(x, y) - 31.5f) / 24.0f;
            if (glm::length(out) > 1) continue;
            // Leaning towards the centre makes it a hollow. At the upper rim out is (0, 1), which
            // gives the normal (0, -0.71, 0.71), stored as (0.5, 0.15, 0.85).
            const Vector3 normal = glm::normalize(Vector3(-out, 1)) * 0.5f + 0.5f;
            normals.At(x, y) = Color(normal.x, normal.y, normal.z).To32();
        }
    return normals;
}

// Faces the viewer. A ball in its right hand, a letter on its chest, a dent below.
GltfFile Figure() {
    GltfFile gltf;
    const int skin = gltf.AddMaterial("skin", {0.7f, 0.7f, 0.7f}), letter = gltf.AddMaterial("letter"),
              dented = gltf.AddMaterial("dented", {0.7f, 0.7f, 0.7f});
    gltf.model.materials[std::size_t(letter)].pbrMetallicRoughness.baseColorTexture.index = gltf.AddTexture(LetterF());
    gltf.model.materials[std::size_t(dented)].normalTexture.index = gltf.AddTexture(Dent());

    const std::vector<Vector3> corners{{-4, -4, 0}, {4, -4, 0}, {4, 4, 0}, {-4, 4, 0}};
    // In glTF v runs downwards, so the lower corners have v = 1.
    const std::vector<Vector2> uv{{0, 1}, {1, 1}, {1, 0}, {0, 0}};
    // Counter-clockwise as seen from +z, which makes that side the front.
    const std::vector<unsigned> faces{0, 1, 2, 0, 2, 3};
    const int figure = gltf.AddNode("figure");
    gltf.Node(gltf.AddNode("chest", figure, gltf.AddMesh("chest", letter, corners, uv, faces))).translation = {0, 8, 0};
    gltf.Node(gltf.AddNode("belly", figure, gltf.AddMesh("belly", dented, corners, uv, faces))).translation = {0, -8,
                                                                                                               0};
    tinygltf::Node& ball = gltf.Node(gltf.AddNode("ball", figure, gltf.AddMesh(*Mesh::Sphere(), skin)));
    // The import flips x: the ball is at -12 here and at +12 in the world, where the test looks
    // for it.
    ball.translation = {-12, 0, 0};
    ball.scale = {8, 8, 8};
    return gltf;
}

}  // namespace

TEST_F(ModelPictureTest, AFigureFacesUsAndItsMirroredCopyIsLitFromTheSameSide) {
    Resources::SetFolders({Figure().Save("figure.glb").parent_path().parent_path(), SourceFolder() / "assets"});
    Node* figure = Node::Create("figure");
    const auto importer = NodeImporter::Make(*figure, "models/figure");
    while (!importer->Continue(1)) continue;
    Node* light = Node::Create("Light");
    light->Add<Light>();
    light->SetPosition({1, 1, 1});  // from above, and from the left of the picture
    light->LookAt({0, 0, 0});

    std::vector<int> litSides;
    for (const float side : {1.0f, -1.0f}) {
        // Only the figure is mirrored. The light stays where it is, so the bright side of the ball
        // must not change over.
        figure->SetLocalScale({side, 1, 1});
        const Image picture = Draw(side > 0 ? "figure.png" : "mirrored.png");

        const Vector3 ball(12 * side, 0, 0);
        // Multiplying both sides by -side turns the comparison round: x < 200 for the figure
        // itself, x > 200 for its mirrored copy.
        EXPECT_GT(camera->WorldToScreen(ball).x * -side, 200 * -side) << "in the right hand: on the left as we see it";
        // The first point lies towards the light and the second away from it. Both offsets are in
        // world axes and therefore do not depend on side.
        litSides.push_back(Brightness(picture, ball + Vector3(2, 1, 0)));
        EXPECT_GT(litSides.back(), Brightness(picture, ball + Vector3(-2.5f, -1, 0)) + 20);

        // Takes a place on the letter as its reader sees it; side makes it follow the mirrored
        // letter. Eight units span 64 texels, so (-1.4, -2) is about texel (21, 16) in the stem,
        // (1.5, 2.4) is (44, 51) in the upper bar, and (1.5, -2.4) is (44, 13) on white.
        const auto onChest = [&](float right, float up) { return Brightness(picture, {-right * side, 8 + up, 0}); };
        EXPECT_LT(onChest(-1.4f, -2), 60) << "stem";
        EXPECT_LT(onChest(1.5f, 2.4f), 60) << "upper bar";
        EXPECT_GT(onChest(1.5f, -2.4f), 150) << "no lower bar";

        // With light from above, the upper half of a hollow is the darker one; on a bump it would
        // be the lower half.
        EXPECT_LT(Brightness(picture, {0, -8 + 1.5f, 0}) + 20, Brightness(picture, {0, -8 - 1.5f, 0}))
            << "a dent, no bump";

        const auto hit = Rays::CastModel(camera->ScreenRay(Vector2(camera->WorldToScreen(ball))));
        ASSERT_TRUE(hit);
        EXPECT_EQ(hit->hitObject->Name(), "ball");
        // The normal must point at the camera in the mirrored copy as well, where the scale
        // reverses the winding of the triangles.
        EXPECT_GT(hit->hitNormal.z, 0.95f);
    }
    EXPECT_NEAR(litSides[0], litSides[1], 12) << "inner faces would be dark";
}

TEST_F(ModelPictureTest, RayAndTexelGiveTheColourThatIsSeen) {
    // A fixed seed keeps colours and sampled pixels the same on each run.
    Random::Seed(3);
    Image regions(64, 64);
    for (int y = 0; y < 64; y += 8)
        for (int x = 0; x < 64; x += 8)
            Fill(regions, x, y, x + 8, y + 8,
                 {std::uint8_t(Random::Int(0, 256)), std::uint8_t(Random::Int(0, 256)),
                  std::uint8_t(Random::Int(0, 256)), 255});
    const auto texture = std::make_shared<Texture>(regions, TextureOptions{.content = TextureContent::Data});
    const auto material = std::make_shared<Material>("Unlit");
    material->SetTexture(texture);
    material->SetInt("_Cull", 2);
    material->SetInt("_ZWrite", 1);

    Node* parent = Node::Create("mirrored");
    // Mirrored, uneven and turned at once, so that a mistake in carrying the ray or the texture
    // coordinates over would show up as a wrong colour.
    parent->SetLocalScale({-20, 24, 20});
    parent->SetLocalEuler({20, 50, 10});
    Node* shape = Node::Create("shape", parent);
    shape->Add<MeshRenderer>()->SetMesh(Mesh::Sphere());
    shape->Get<MeshRenderer>()->SetMaterial(material);
    shape->Add<ModelMesh>();
    camera->SetOrthographic(false);

    for (const int textureLimit : {0, 2}) {
        QualitySettings::Values().textureLimit = textureLimit;
        Step();
        const Image picture = Draw("regions.png");
        // True if the 3 by 3 pixels around the place have one colour; i = 5, for example, is the
        // right neighbour. Near a border between regions colours may mix, and an exact comparison
        // would fail.
        const auto isInside = [&](int x, int y) {
            for (int i = 0; i < 9; ++i)
                if (picture.At(x - 1 + i % 3, y - 1 + i / 3) != picture.At(x, y)) return false;
            return true;
        };
        int compared = 0;
        // Only hits count, so pixels beside the ball cannot use up the comparisons.
        while (compared < 200) {
            // The upper bound is exclusive: x stays within 1 and 398, which leaves room for the
            // neighbours that isInside reads.
            const int x = Random::Int(1, 399), y = Random::Int(1, 299);
            if (!isInside(x, y)) continue;
            // The half aims at the centre of the pixel, where its colour is determined.
            const auto hit = Rays::CastModel(camera->ScreenRay({x + 0.5f, y + 0.5f}));
            if (!hit) {
                EXPECT_EQ(picture.At(x, y), (Color32{0, 0, 0, 255}));
                continue;
            }
            EXPECT_EQ(texture->PixelAt(hit->textureCoordinates.x, hit->textureCoordinates.y), picture.At(x, y))
                << x << ", " << y;
            ++compared;
        }
    }
    // The setting is global and would otherwise carry over into later tests.
    QualitySettings::Values().textureLimit = 0;
}
