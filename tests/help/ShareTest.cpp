// The share panel in a small scene that is really drawn.
#include "engine/io/Desktop.h"
#include "engine/render/Image.h"
#include "engine/ui/Button.h"
#include "help/SharePanelController.h"
#include "state/UIStateManager.h"
#include "support/TestWorld.h"
#include "ui/motion/UIAnimator.h"
#include "ui/panels/PanelOfLayout.h"

using namespace atlas;
using namespace engine;

namespace {

// A scene of 200 by 100 in which one pixel tells what was hidden. The red Control lies over the
// blue fill, while Head and Foot take only 20 at the top and at the bottom, so (100, 50) turns
// blue just when Control is away.
struct ShareTest : TestWorld {
    ShareTest() : TestWorld(OffScreen(200, 100)) {
        WriteAsset("scenes/share.xml", R"(<scene><node><GlobalState/></node><node name="Canvas"><Canvas/>
            <node anchor="fill"><ImageView color="#0000FF"/></node>
            <node name="Control" anchor="fill"><ImageView color="#FF0000"/></node>
            <node name="Absent" active="false"/>
            <node name="Share" anchor="fill" active="false">
              <SharePanelController baseAnimator="Head" otherAnimator="Foot" shareButton="Head" elementsToHide="../Control; ../Absent; Head"/>
              <node name="Head" anchor="top" size="0 20"><Button/><UIAnimator showDirection="TopDown" animationTime="0.2"/></node>
              <node name="Foot" anchor="bottom" size="0 20"><UIAnimator showDirection="BottomUp" animationTime="1"/></node>
            </node></node></scene>)");
        SceneManager::Load("share");
        Step();
        Panel().Initialize();
    }
    static SharePanelController& Panel() { return *PanelOfLayout<SharePanelController>(); }
    static Node& At(std::string_view path) { return *MainCanvasNode()->Find(path); }
    static int Blocks() { return GlobalState::Instance()->InteractionBlockCount(); }
};

}  // namespace

TEST_F(ShareTest, ThePictureLacksTheControlsAndOnlyTheyComeBack) {
    const Path file = DataFolder() / "shared.png";
    Desktop::SetStand({{.answer = [&](std::string_view) { return file; }}});
    UIStateManager::Instance().ClickedOnShareButton();
    // 1.2 seconds, enough for Foot, whose animation of 1 second is the longer one.
    Step(12, 0.1f);
    At("Share/Head").Get<Button>()->OnClick.Raise();
    Step(3, 0.1f);
    EXPECT_EQ(Image::Load(file).At(100, 50), (Color32{0, 0, 255, 255}));
    EXPECT_TRUE(At("Control").ActiveSelf() && At("Share/Head").ActiveSelf());
    // Absent is on the list of elements to hide but was inactive before, so bringing back the
    // whole list would be wrong.
    EXPECT_FALSE(At("Absent").ActiveSelf());

    At("Share/Head").Get<Button>()->OnClick.Raise();
    // Without this check the last expectation would also hold if nothing had been hidden.
    ASSERT_FALSE(At("Control").ActiveSelf());
    At("Share").SetActive(false);  // cuts it short
    Step();
    EXPECT_TRUE(At("Control").ActiveSelf());
}

TEST_F(ShareTest, InputComesBackAfterTheLastAnimatorWhateverBecomesOfIt) {
    UIStateManager::Instance().ClickedOnShareButton();
    // After 0.4 seconds Head is done with its 0.2 but Foot is still moving, so one block remains.
    Step(4, 0.1f);
    EXPECT_EQ(Blocks(), 1);
    UIStateManager::Instance().ClickedOnShareButton();
    UIStateManager::Instance().ClickedOnShareButton();
    // Foot goes in the middle of its animation and can't report its end any more; its block must
    // be released all the same.
    At("Share/Foot").Destroy();
    Step(4, 0.1f);
    EXPECT_EQ(Blocks(), 0);
    EXPECT_TRUE(Panel().IsShown());
}
