// Panels that open and close in every order: what they call back, and that the user's input is free again at the end.
#include <gmock/gmock.h>

#include "common/GlobalState.h"
#include "engine/ui/Animator.h"
#include "support/TestCanvas.h"
#include "support/TestInterface.h"
#include "ui/motion/PushUIAnimator.h"
#include "ui/panels/MultipleStatesPanelController.h"

using namespace atlas;
using namespace engine;
using testing::ElementsAre;

namespace {

// Puts panels on a canvas, drives them step by step and compares their place, their callbacks and
// the count of input blocks. AddPanel builds a panel that slides, plays clips or simply appears;
// Note hands out callbacks that write into the shared notes, and Blocks reads the counter in
// GlobalState that a moving panel raises and has to give back. The panel types declared here only
// make the show and close calls public. The tests advance time through Step, so the number and
// length of the steps decide how far a movement has come. The scene tests at the end load markup
// and compare world rectangles instead.
struct TestPanel : MultipleStatesPanelController {
    using MultipleStatesPanelController::ShowPanel;
    using PanelController::ClosePanel;
    using PanelController::ShowPanel;
    BOOST_DESCRIBE_CLASS(TestPanel, (MultipleStatesPanelController), (), (), ())
};
struct PlainPanel : PanelController {
    using PanelController::ClosePanel;
    using PanelController::ShowPanel;
    BOOST_DESCRIBE_CLASS(PlainPanel, (PanelController), (), (), ())
};

// The scene tests below write PlainPanel as a tag in their markup, which needs the class to be
// registered; TestPanel is only added in code.
REGISTER_CLASS(PlainPanel);

enum class Way { Slides, Animates, Appears };

struct PanelTest : TestCanvas {
    PanelTest() { state = Node::Create("State")->Add<GlobalState>(); }

    PlainPanel* AddPanel(Way way) {
        Node* node = Add("Panel", {300, 200}, {100, 50});
        if (way == Way::Slides) {
            auto* animator = node->Add<UIAnimator>();
            // The panel starts hidden at its authored x of 100. Showing it from right to left
            // moves it by its own width of 300, so it stands open at 100 - 300 = -200.
            Field<AnimatorDirection>(*animator, "_showDirection") = AnimatorDirection::RightLeft;
            Field<bool>(*animator, "_isCurrentlyShown") = false;
        }
        // The closing clip ends one panel width to the right, and both clips last 0.3 seconds, so
        // a step of 0.15 seconds stops halfway through either.
        if (way == Way::Animates)
            Field<std::vector<AnimatorClip>>(*node->Add<Animator>(), "_clips") = {
                {.value = true, .duration = 0.3f}, {.value = false, .end = {.moveBySize = {1, 0}}, .duration = 0.3f}};
        // Without an animator only the active flag tells shown from hidden, so the node has to be
        // inactive before the panel is added.
        if (way == Way::Appears) node->SetActive(false);
        auto* panel = node->Add<PlainPanel>();
        Step();
        return panel;
    }
    template <class T, class C>
    static T& Field(C& component, std::string_view name) {
        // The field is found by its described name and its address is taken from the start of the
        // complete object, which is what dynamic_cast to void* yields. The cast back to T checks
        // nothing, so T must be exactly the declared type of the field.
        return *static_cast<T*>(component.Type().Field(name)->address(dynamic_cast<void*>(&component)));
    }
    // The text is copied into the callback, which may run many frames later. Notes are therefore
    // in the order of completion, not in the order of the calls.
    std::function<void()> Note(std::string text) {
        return [this, text] { notes.push_back(text); };
    }
    int Blocks() const { return state->InteractionBlockCount(); }

    GlobalState* state;
    std::vector<std::string> notes;
};

}  // namespace

TEST_F(PanelTest, APanelSlidesInFromItsSideAndBack) {
    PlainPanel* panel = AddPanel(Way::Slides);
    RectTransform* rect = panel->GetNode()->Rect();
    EXPECT_FALSE(panel->IsShown());
    EXPECT_TRUE(panel->ShowPanel(Note("shown")));
    EXPECT_EQ(Blocks(), 1);
    // After 15 frames, a quarter of a second, the slide must be under way but not finished; 20
    // more frames must finish it.
    Step(15, 1.0f / 60);
    EXPECT_GT(rect->AnchoredPosition().x, -200);
    EXPECT_LT(rect->AnchoredPosition().x, 100);
    Step(20, 1.0f / 60);
    EXPECT_TRUE(panel->IsShown());
    EXPECT_EQ(rect->AnchoredPosition(), Vector2(-200, 50));
    EXPECT_EQ(Blocks(), 0);
    EXPECT_TRUE(panel->ClosePanel(Note("closed")));
    Step(35, 1.0f / 60);
    EXPECT_EQ(rect->AnchoredPosition(), Vector2(100, 50));
    EXPECT_FALSE(panel->GetNode()->ActiveSelf());
    EXPECT_THAT(notes, ElementsAre("shown", "closed"));
}

TEST_F(PanelTest, ASlideThatIsTurnedRoundNeitherJumpsNorLastsLonger) {
    PlainPanel* panel = AddPanel(Way::Slides);
    RectTransform* rect = panel->GetNode()->Rect();
    panel->ShowPanel(Note("shown"));
    Step(15, 1.0f / 60);
    const float before = rect->AnchoredPosition().x;
    EXPECT_TRUE(panel->ClosePanel(Note("closed")));
    EXPECT_EQ(rect->AnchoredPosition().x, before);
    EXPECT_EQ(Blocks(), 1);
    // The way back only covers what was already travelled in 15 frames, so 16 frames are enough.
    // The interrupted opening never reports completion, which is why only "closed" is noted.
    Step(16, 1.0f / 60);
    EXPECT_THAT(notes, ElementsAre("closed"));
}

// Every order of three calls out of eight, many of them while the panel moves.
TEST_F(PanelTest, TheUserIsFreeAgainWhateverHappened) {
    for (const Way way : {Way::Slides, Way::Animates, Way::Appears}) {
        PlainPanel* panel = AddPanel(way);
        // A completion callback runs after its deed has returned, but it refers to the panel
        // pointer of this loop pass, which outlives the node destroyed at the end. The single step
        // of 0.15 seconds leaves a movement unfinished, while four of 0.2 seconds let one end.
        const std::function<void()> deeds[] = {
            [&] { panel->ShowPanel(); },
            [&] { panel->ClosePanel(); },
            [&] { panel->ShowPanel([&] { panel->ClosePanel(); }); },
            [&] { panel->ClosePanel([&] { panel->ShowPanel(); }); },
            [&] { panel->GetNode()->SetActive(!panel->GetNode()->ActiveSelf()); },
            [&] { canvas->SetActive(!canvas->ActiveSelf()); },
            [&] { Step(1, 0.15f); },
            [&] { Step(4, 0.2f); },
        };
        constexpr int Count = std::size(deeds);
        for (int order = 0; order < Count * Count * Count; ++order) {
            // The order is read as three digits in base 8, lowest first. Order 83 is 3 + 2 * 8 + 1
            // * 64, so it runs deeds 3, 2 and 1; 512 orders cover all combinations, repeats
            // included.
            for (int rest = order, i = 0; i < 3; ++i, rest /= Count) deeds[rest % Count]();
            // A deed may have left the canvas switched off, and the panel is judged with it on.
            // The long steps after it also give chained callbacks time to finish.
            canvas->SetActive(true);
            Step(8, 0.6f);
            ASSERT_EQ(Blocks(), 0) << "panel " << static_cast<int>(way) << ", order " << order;
            // It is in one of its two states and still obeys.
            const bool wasShown = panel->IsShown();
            // ShowPanel returns true only if the panel was not shown already, so its result must
            // be the opposite of wasShown. Whatever the order did, the panel is open afterwards,
            // and the next order starts from there.
            ASSERT_NE(panel->ShowPanel(), wasShown) << "panel " << static_cast<int>(way) << ", order " << order;
            Step(8, 0.6f);
            ASSERT_TRUE(panel->IsShown());
        }
        // The panel is open here, so the first call changes nothing and the second starts the
        // closing. The node is destroyed before any further step, and a block held by that closing
        // must go with it.
        panel->ShowPanel();
        panel->ClosePanel();
        panel->GetNode()->Destroy();
        Step();
        EXPECT_EQ(Blocks(), 0);
    }
}

TEST_F(PanelTest, PanelsAreReopenedAndClosedFromTheirOwnCompletion) {
    for (const Way way : {Way::Slides, Way::Animates, Way::Appears}) {
        // The three ways share one list of notes, so each pass needs an empty one.
        notes.clear();
        PlainPanel* panel = AddPanel(way);
        panel->ShowPanel([&] {
            // Inside its own completion the panel already counts as shown: showing it again is
            // refused and drops the callback, while closing it is accepted.
            EXPECT_FALSE(panel->ShowPanel(Note("never")));
            EXPECT_TRUE(panel->ClosePanel([&] {
                Note("closed")();
                EXPECT_TRUE(panel->ShowPanel(Note("shown again")));
            }));
        });
        // Four seconds have to hold three movements in a row: open, close and open again.
        Step(16, 0.25f);
        EXPECT_THAT(notes, ElementsAre("closed", "shown again"));
        EXPECT_TRUE(panel->IsShown());
        EXPECT_EQ(Blocks(), 0);
    }
}

TEST_F(PanelTest, AHiddenPanelStaysOutOfViewWhenItGrows) {
    Node* node = Node::CreateRect("Panel", canvas);
    // The panel hangs on the right edge with its pivot there, so x = 0 is the open place and x
    // equal to its width is just out of view.
    node->Rect()->SetAnchors({1, 0}, {1, 1});
    node->Rect()->SetPivot({1, 0.5f});
    node->Rect()->SetSizeDelta({400, 0});
    node->Rect()->SetAnchoredPosition({0, 0});
    // The node stays inactive until both fields are set, so that the animator starts with them.
    // Starting then moves the panel from its authored open place to the hidden one, 400 to the
    // right.
    node->SetActive(false);
    auto* animator = node->Add<UIAnimator>();
    Field<AnimatorDirection>(*animator, "_showDirection") = AnimatorDirection::RightLeft;
    Field<bool>(*animator, "_relocateAtStart") = true;
    node->SetActive(true);
    Step();
    EXPECT_EQ(node->Rect()->AnchoredPosition().x, 400);
    node->Rect()->SetSizeDelta({600, 0});
    // The change of the screen makes the animator place the hidden panel anew, now by its new
    // width of 600. At the old 400 a strip of 200 would show.
    Device::SetResolution(1000, 700, false);
    Step(10, 1.0f / 60);
    EXPECT_EQ(node->Rect()->AnchoredPosition().x, 600);
    animator->Show();
    Step(40, 1.0f / 60);
    EXPECT_EQ(node->Rect()->AnchoredPosition().x, 0);
}

TEST_F(PanelTest, APanelHasTwoOpenPositionsAndAClosedOne) {
    Node* node = Add("Sheet", {300, 200});
    auto* animator = node->Add<MultipleStatesUIAnimator>();
    Field<Vector2>(*animator, "_open1AnchoredPosition") = {0, -100};
    Field<Vector2>(*animator, "_closeAnchoredPosition") = {0, -200};
    auto* panel = node->Add<TestPanel>();
    EXPECT_TRUE(panel->ShowPanel(UIAnimationState::openState1));
    EXPECT_FALSE(panel->ShowPanel(UIAnimationState::openState1));
    // The other open state counts as a change even while the first opening is still running, so
    // the call is accepted and its callback is the one that reports.
    EXPECT_TRUE(panel->ShowPanel(UIAnimationState::openState2, Note("open")));
    Step(40, 1.0f / 60);
    EXPECT_EQ(node->Rect()->AnchoredPosition(), Vector2(0, 0));
    EXPECT_TRUE(panel->ClosePanel());
    Step(40, 1.0f / 60);
    EXPECT_EQ(node->Rect()->AnchoredPosition(), Vector2(0, -200));
    // The panel was closed from its second open position, yet the animator names the first one as
    // the place to come back to.
    EXPECT_EQ(animator->GetShowEndPosition(), Vector2(0, -100)) << "where it comes back";
    EXPECT_TRUE(panel->ShowPanel(UIAnimationState::openState2));
    Step(40, 1.0f / 60);
    EXPECT_EQ(Blocks(), 0);
    EXPECT_THAT(notes, ElementsAre("open"));
}

TEST_F(PanelTest, AnOpenPanelFollowsItsPositionsWhenTheScreenChanges) {
    Node* node = Add("Sheet", {300, 200});
    auto* animator = node->Add<MultipleStatesUIAnimator>();
    animator->SetClosePosition({0, -200});
    node->Add<TestPanel>()->ShowPanel(UIAnimationState::openState1);
    Step(40, 1.0f / 60);
    // The panel already rests at its old open position; after the change of the screen it has to
    // stand at the new one without being shown again.
    animator->SetOpen1Position({0, -50});
    Device::SetResolution(1000, 700, false);
    Step(10, 1.0f / 60);
    EXPECT_EQ(node->Rect()->AnchoredPosition(), Vector2(0, -50));
}

TEST_F(PanelTest, NeighboursGiveWay) {
    PlainPanel* panel = AddPanel(Way::Slides);
    PlainPanel* neighbour = AddPanel(Way::Appears);
    neighbour->ShowPanel();
    // The neighbour is switched off while the pushing animator is assigned, so that the component
    // is enabled with its reference in place.
    neighbour->GetNode()->SetActive(false);
    Field<Ref<UIAnimator>>(*neighbour->GetNode()->Add<PushUIAnimator>(), "_pushingAnimator") = panel->UIAnimator();
    neighbour->GetNode()->SetActive(true);
    panel->ShowPanel();
    Step(40, 1.0f / 60);
    // The neighbour moves by the width of the panel that slides in, 300 to the left, and returns
    // when that panel closes.
    EXPECT_NEAR(neighbour->GetNode()->Rect()->AnchoredPosition().x, 100 - 300, 0.01f);
    panel->ClosePanel();
    Step(40, 1.0f / 60);
    EXPECT_NEAR(neighbour->GetNode()->Rect()->AnchoredPosition().x, 100, 0.01f);
}

TEST_F(PanelTest, APanelThatOpenedBesideAnotherIsNotPulledAwayWithIt) {
    PlainPanel* panel = AddPanel(Way::Slides);
    PlainPanel* neighbour = AddPanel(Way::Appears);
    Field<Ref<UIAnimator>>(*neighbour->GetNode()->Add<PushUIAnimator>(), "_pushingAnimator") = panel->UIAnimator();
    panel->ShowPanel();
    Step(40, 1.0f / 60);
    // The neighbour appears when the panel already stands open, so it was never pushed. Closing
    // the panel must not move it back by a way it never went.
    neighbour->ShowPanel();
    panel->ClosePanel();
    Step(40, 1.0f / 60);
    EXPECT_EQ(neighbour->GetNode()->Rect()->AnchoredPosition().x, 100);
}

struct PanelSceneTest : TestInterface {};

TEST_F(PanelSceneTest, ZonesAndPanelsTakeTheirUprightPlacesAndComeBack) {
    Load(R"(<node anchor="fill"><UprightPlace size="0 -100" position="0 50"/>
              <node name="Side" use="panel/side" width="480" active="false"><PlainPanel/></node>
            </node>)");
    At<PlainPanel>("Side")->ShowPanel();
    Step(30, 1.0f / 60);
    Device::SetResolution(600, 800, false);
    Step(10, 1.0f / 60);
    // Upright, the zone is 800 - 100 = 700 high and centred 50 above the middle, so it spans y
    // from 100 to 800. With 16 to spare on each side the panel gets y = 116 and height 668, and x
    // = 600 - 16 - 360 = 224. Turned back, the authored width of 480 holds again: 800 - 16 - 480 =
    // 304.
    EXPECT_EQ(FindNode("Side")->Rect()->WorldRect(), engine::Rect(224, 116, 360, 668));
    Device::SetResolution(800, 600, false);
    Step(10, 1.0f / 60);
    EXPECT_EQ(FindNode("Side")->Rect()->WorldRect(), engine::Rect(304, 16, 480, 568));
}

TEST_F(PanelSceneTest, APanelFromATemplateComesInFromOutsideTheScreen) {
    Load(R"(<node name="Side" use="panel/side" active="false"><PlainPanel/></node>
            <node name="Sheet" use="panel/sheet" active="false"><PlainPanel/></node>
            <node name="Full" use="panel/full" showDirection="LeftRight"><PlainPanel/></node>
            <node anchor="fill" margin="12 152 12 0"><node name="Notice" use="panel/notice"><PlainPanel/></node></node>)");
    // The hidden place is measured from the screen, not from the parent. The notice stands under a
    // margin of 152, with its top at 448, but hides at y = 600, since just above its parent it
    // would still be seen.
    const struct {
        const char* name;
        engine::Rect shown, hidden;
    } panels[] = {{"Side", {424, 16, 360, 568}, {800, 16, 360, 568}},
                  {"Sheet", {0, 0, 800, 440}, {0, -440, 800, 440}},
                  {"Full", {0, 0, 800, 600}, {-800, 0, 800, 600}},
                  {"Notice", {12, 404, 776, 44}, {12, 600, 776, 44}}};
    for (const auto& [name, shown, hidden] : panels) {
        At<PlainPanel>(name)->ShowPanel();
        // No step lies between the call and this check: the panel must stand outside at once, or
        // it would flash at its open place.
        EXPECT_EQ(FindNode(name)->Rect()->WorldRect(), hidden) << name;
        Step(30, 1.0f / 60);
        EXPECT_EQ(FindNode(name)->Rect()->WorldRect(), shown) << name;
        At<PlainPanel>(name)->ClosePanel();
        Step(30, 1.0f / 60);
        EXPECT_FALSE(FindNode(name)->ActiveSelf());
    }
}
