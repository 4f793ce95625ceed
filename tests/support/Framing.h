// Tells whether structures lie in the part of the screen that the cards leave free, on five screens.
#pragma once

#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ImageView.h"
#include "support/AtlasProgram.h"

// One screen in pixels. The name ends up in the names of tests and pictures, so it has to be
// unique, and GoogleTest wants only letters and digits in it.
struct TestScreen {
    const char* name;
    int width, height;
    bool isPhone = false;
};

// Runs each TEST_P once per screen. Its Open and IsPhone take the place of those in AtlasProgram,
// so tests call Open without arguments.
class OnAllScreens : public AtlasProgram, public testing::WithParamInterface<TestScreen> {
protected:
    static bool IsPhone() { return GetParam().isPhone; }
    static void Open() {
        // Must come before Open, which otherwise picks its own resolution for a tablet or a phone.
        engine::Device::SetResolution(GetParam().width, GetParam().height, false);
        AtlasProgram::Open(IsPhone());
    }

    static atlas::ModelObjectList AllShown() {
        atlas::ModelObjectList shown;
        for (const auto& [id, object] : atlas::BodyModelManager::Instance().GetBodyModel().ModelObjects)
            if (object->IsFinalBodyObject() && object->SceneNode()->ActiveInHierarchy()) shown.push_back(object);
        return shown;
    }
    // Where the corners of their meshes are on the screen.
    static std::vector<engine::Vector2> PointsOf(const atlas::ModelObjectList& objects) {
        std::vector<engine::Vector2> points;
        const engine::Camera& camera = *atlas::GlobalState::MainCamera();
        for (const atlas::ModelObjectPtr& object : objects) {
            // Objects whose renderer is not a MeshRenderer add no points; if none of them has one,
            // the list stays empty and ExpectFree fails.
            const auto* renderer = dynamic_cast<const engine::MeshRenderer*>(object->GetRenderer());
            if (!renderer) continue;
            for (const engine::Vector3& corner : renderer->SharedMesh()->Positions())
                points.push_back(camera.WorldToScreen(renderer->GetNode()->PointToWorld(corner)));
        }
        return points;
    }
    // The surfaces of all cards but the one that follows the mouse, and the plate of the cube.
    static std::vector<const engine::Node*> Cards() {
        std::vector<const engine::Node*> cards;
        for (const engine::ImageView* image : atlas::MainCanvasNode()->GetAllBelow<engine::ImageView>(false))
            if (image->GetNode()->Name() == "Surface" && !image->GetNode()->IsBelow(Find("HoverZone")))
                cards.push_back(image->GetNode());
        // The cube counts only when it is both not faded out and seen; otherwise its plate would
        // forbid room that is in fact free.
        const bool isCubeOpen = NodeAt("Cube/Shown").Get<engine::CanvasGroup>()->Alpha() > 0;
        if (isCubeOpen && IsSeen("Cube/Shown")) cards.push_back(&NodeAt("Cube/Shown/Plate"));
        return cards;
    }

    // With a little air between them and the cards.
    static void ExpectFree(const std::vector<engine::Vector2>& points, const std::string& what,
                           const std::vector<const engine::Node*>& covers = Cards()) {
        // Taken before the checks, so that a failing framing can be looked at as well.
        Picture(std::string("framing-") + GetParam().name + "-" + what);
        ASSERT_FALSE(points.empty()) << what;
        // Four units of the canvas, turned into pixels: at a scale of 1.5 that is 6.
        const float unit = atlas::MainCanvas()->ScaleFactor(), air = 4 * unit;
        // Starts inside out, so that the first point sets both corners.
        engine::Vector2 low(engine::Infinity), high(-engine::Infinity);
        for (const engine::Vector2 point : points) low = glm::min(low, point), high = glm::max(high, point);
        // The smaller gap on each axis. On 1280x800, points from (10, 50) to (1000, 790) leave
        // (10, 50) and (280, 10), so room is (10, 10). A point off the screen makes it negative.
        const engine::Vector2 room = glm::min(low, engine::Device::ScreenSize() - high);
        EXPECT_GE(std::min(room.x, room.y), air) << "the edge of the screen cuts " << what;
        for (const engine::Node* card : covers) {
            const engine::Rect rect = card->Rect()->WorldRect();
            float depth = -engine::Infinity;
            for (const engine::Vector2 point : points) {
                // Distance to the nearer edge on each axis, negative outside. For a card from
                // (100, 100) to (300, 200), the point (290, 150) gives (10, 50), so it lies 10
                // deep; (310, 150) gives (-10, 50), so it is 10 clear. The deepest point decides,
                // and the card acts as if it were larger by the air on every side.
                const engine::Vector2 inside = glm::min(point - engine::Vector2(rect.x, rect.y), rect.Max() - point);
                depth = std::max(depth, std::min(inside.x, inside.y));
            }
            EXPECT_LE(depth, -air) << card->Path() << " covers " << what;
        }
    }
    static void ExpectFree(const atlas::ModelObjectList& objects, const std::string& what) {
        ExpectFree(PointsOf(objects), what);
    }
};

// The parameter's name becomes the end of each test's name, as in Small or Phone. Upright is a
// tablet held on end: isPhone stays false there.
#define ON_ALL_SCREENS(Fixture)                                                                                \
    INSTANTIATE_TEST_SUITE_P(, Fixture,                                                                        \
                             testing::Values(TestScreen{"Small", 1024, 768}, TestScreen{"Usual", 1280, 800},   \
                                             TestScreen{"Wide", 1920, 1080}, TestScreen{"Upright", 800, 1280}, \
                                             TestScreen{"Phone", 720, 1560, true}),                            \
                             [](const auto& test) { return test.param.name; })
