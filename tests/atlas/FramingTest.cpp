// What the camera shows lies in the part of the screen that the panels leave free.
#include "interaction/ModelsVisibilityTracker.h"
#include "interaction/SceneCommands.h"
#include "interaction/camera/ObjectZoomer.h"
#include "support/Framing.h"
#include "support/Menus.h"

using namespace atlas;

namespace {

// GetParam() holds the width and height of the screen that a run is for; the test below swaps the
// two to turn it.
struct FramingTest : OnAllScreens {};
ON_ALL_SCREENS(FramingTest);

}  // namespace

TEST_P(FramingTest, CardsLeaveTheBodyAndAFocusedBoneFree) {
    Open();
    ExpectFree(AllShown(), "home");
    if (IsPhone()) Tap({20, 900});  // shuts the layers
    TapStructure("femur");
    ExpectFree(AllShown(), "selected");
    // A second tap on the selected femur moves the camera to it, so from here the femur alone has
    // to lie free, no longer the whole body.
    TapStructure("femur");
    ExpectFree({Structure("femur")}, "focused");
    if (IsPhone()) return;

    // Home follows the screen; a camera that has left it stays.
    const engine::Vector3 place = GlobalState::GetMainCameraPosition();
    // Height stands in the place of width: 1920 x 1080 becomes 1080 x 1920. The focus has taken
    // the camera away from home, so its position must stay exactly as it was.
    engine::Device::SetResolution(GetParam().height, GetParam().width, false);
    Settle();
    EXPECT_EQ(GlobalState::GetMainCameraPosition(), place);
    // This brings the camera home again. The turn back further down then needs no reset, since a
    // camera at home fits itself to the new screen.
    SceneCommands::ResetAllEnvironment();
    Settle();
    ExpectFree(AllShown(), "turned");
    engine::Device::SetResolution(GetParam().width, GetParam().height, false);
    Settle();
    ExpectFree(AllShown(), "turned-back");
}

TEST_F(AtlasProgram, BetweenTwoPanelsTheBodyStandsInTheMiddle) {
    Open();
    Menus::Choose("Multiple");
    Press("Cube/Shown/Center");
    Picture("framing-multiple");
    const auto [left, right] = std::pair(NodeAt("Systems").Rect()->WorldRect(), NodeAt("Selected").Rect()->WorldRect());
    const engine::Bounds body = ObjectZoomer::GetBounds(ModelsVisibilityTracker::Shown());
    // The gap runs from the right edge of the left card to the left edge of the right one. With
    // edges at 300 and 1500 its middle is 900, and the body's centre may lie between 880 and 920.
    EXPECT_NEAR(GlobalState::MainCamera()->WorldToScreen(body.center).x, (left.Max().x + right.x) / 2, 20);
}

TEST_F(AtlasProgram, TheInterfaceNeverShrinksOnLargerScreens) {
    engine::Device::SetResolution(1920, 1080, false);
    Open();
    const float least = MainCanvas()->ScaleFactor();
    for (const auto& [width, height] : {std::pair(2048, 1536), {2560, 1440}, {3840, 2160}, {2160, 3840}}) {
        engine::Device::SetResolution(width, height, false);
        Settle();
        EXPECT_GE(MainCanvas()->ScaleFactor(), least) << width;
        const engine::Vector2 room = MainCanvasNode()->Rect()->Size();
        // A larger scale leaves fewer canvas units, so growth has a limit as well. The shorter
        // side counts, which is the width on the upright 2160 x 3840.
        EXPECT_GE(std::min(room.x, room.y), 800) << width;
    }
}
