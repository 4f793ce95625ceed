// What the camera shows lies in the part of the screen that the panels leave free.
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "support/AtlasProgram.h"

using namespace atlas;

namespace {

struct Screen {
    const char* name;
    int width, height;
    bool isPhone = false;
};

struct FramingTest : AtlasProgram, testing::WithParamInterface<Screen> {
    static void ExpectFree(std::string_view id, std::string_view panel) {
        const engine::Bounds bounds = Structure(id)->GetRenderer()->WorldBounds();
        const engine::Camera& camera = *GlobalState::MainCamera();
        const engine::Vector2 a = camera.WorldToScreen(bounds.center - bounds.extents * engine::Vector3(1, 1, 0));
        const engine::Vector2 b = camera.WorldToScreen(bounds.center + bounds.extents * engine::Vector3(1, 1, 0));
        const engine::Vector2 low = glm::min(a, b), high = glm::max(a, b);
        const engine::Rect cover = NodeAt(panel).Rect()->WorldRect();
        EXPECT_TRUE(high.x < cover.x || low.x > cover.x + cover.width || high.y < cover.y ||
                    low.y > cover.y + cover.height)
            << panel << " covers " << id;
    }
};

}  // namespace

TEST_P(FramingTest, PanelsLeaveHeadFeetAndAFocusedBoneFree) {
    engine::Device::SetResolution(GetParam().width, GetParam().height, false);
    Open(GetParam().isPhone);
    Picture(std::string("home-") + GetParam().name);
    if (GetParam().isPhone) Tap({20, 900});  // shuts the layers
    TapStructure("femur");
    Picture(std::string("selected-") + GetParam().name);
    ExpectFree("phalanx distalis hallucis", "Actions");
    ExpectFree("os parietale", "Selected");
    TapStructure("femur");
    Picture(std::string("focused-") + GetParam().name);
    ExpectFree("femur", "Actions");
    ExpectFree("femur", "Selected");
}

INSTANTIATE_TEST_SUITE_P(, FramingTest,
                         testing::Values(Screen{"Wide", 1920, 1080}, Screen{"Small", 1024, 768},
                                         Screen{"Upright", 800, 1280}, Screen{"Phone", 720, 1560, true}),
                         [](const auto& test) { return test.param.name; });

TEST_F(AtlasProgram, TheInterfaceNeverShrinksOnLargerScreens) {
    engine::Device::SetResolution(1920, 1080, false);
    Open();
    const float least = MainCanvas()->ScaleFactor();
    for (const auto& [width, height] : {std::pair(2048, 1536), {2560, 1440}, {3840, 2160}, {2160, 3840}}) {
        engine::Device::SetResolution(width, height, false);
        Settle();
        EXPECT_GE(MainCanvas()->ScaleFactor(), least) << width;
        const engine::Vector2 room = MainCanvasNode()->Rect()->Size();
        EXPECT_GE(std::min(room.x, room.y), 800) << width;
    }
}
