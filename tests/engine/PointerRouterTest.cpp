/*
 * Drives a canvas with mouse and finger events and checks which nodes hear of a press, release,
 * click, drag or hover, and in which order. Small components note what they are told in the shared
 * list calls, and TakeCalls hands a test what has come since it last asked. The panel hears drags
 * and the button on it hears clicks, so many checks turn on which of the two an event belongs to.
 * Step lets time pass, which matters because a press soon after another one may be meant for what
 * stood there before.
 */
#include "engine/input/PointerRouter.h"

#include <gmock/gmock.h>

#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Slider.h"
#include "support/Calls.h"
#include "support/TestCanvas.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Clicks : Component, IPointerDown, IPointerUp, IPointerClick {
    void OnPointerDown(const PointerData&) override { calls.push_back("down " + GetNode()->Name()); }
    void OnPointerUp(const PointerData&) override { calls.push_back("up " + GetNode()->Name()); }
    void OnPointerClick(const PointerData&) override { calls.push_back("click " + GetNode()->Name()); }
};

// The cross of a row.
struct Cross : Clicks {
    // Lets a click through, after a short pause, to what has just come up in the same place, where
    // Clicks would still refuse it; EachPressOnANeighbourCounts has the times.
    bool TakesRowsInTurn() const override { return true; }
};

struct Drags : Component, IBeginDrag, IDrag, IEndDrag {
    void OnBeginDrag(const PointerData& data) override {
        // The number tells the pointers apart: finger 0 gives "begin Panel0", the mouse "begin
        // Panel-1".
        calls.push_back("begin " + GetNode()->Name() + std::to_string(data.pointer));
    }
    void OnDrag(const PointerData& data) override { movement += data.movement; }
    void OnEndDrag(const PointerData&) override { calls.push_back("end " + GetNode()->Name()); }
    Vector2 movement{0};
};

struct Hovers : Component, IPointerEnter, IPointerExit {
    void OnPointerEnter(const PointerData&) override { calls.push_back("enter " + GetNode()->Name()); }
    void OnPointerExit(const PointerData&) override { calls.push_back("exit " + GetNode()->Name()); }
};

struct PointerRouterTest : TestCanvas {
    Node* panel = Add("Panel", {400, 400});
    // The button covers 0 to 100 both ways and the panel 0 to 400, so (50, 50) meets the button,
    // (200, 200) the panel alone and (600, 600) neither.
    Node* button = Add("Button", {100, 100}, {0, 0}, panel);

    PointerRouterTest() {
        panel->Add<Drags>();
        button->Add<Clicks>();
        calls.clear();
    }
};

}  // namespace

TEST_F(PointerRouterTest, AClickIsAPressAndAReleaseOnTheSameNode) {
    Click({50, 50});
    EXPECT_THAT(TakeCalls(), ElementsAre("down Button", "up Button", "click Button"));
    // A trembling finger still clicks, a moving one drags what lies around.
    Finger(Kind::Press, {50, 50});
    Finger(Kind::Move, {52, 50});
    Finger(Kind::Release, {52, 50});
    EXPECT_THAT(TakeCalls(), ElementsAre("down Button", "up Button", "click Button"));
    Finger(Kind::Press, {50, 50});
    Finger(Kind::Move, {50, 90});
    Finger(Kind::Move, {900, 700});
    // The way counts from the press at (50, 50), including the move that began the drag: 900 - 50
    // and 700 - 50.
    EXPECT_EQ(panel->Get<Drags>()->movement, Vector2(850, 650));
    // Back on the button before the release, yet there is no click, because the drag has used up
    // the press.
    Finger(Kind::Move, {50, 50});
    Finger(Kind::Release, {50, 50});
    EXPECT_THAT(TakeCalls(), ElementsAre("down Button", "begin Panel0", "up Button", "end Panel"));
    // Without anybody to drag, only the place of the release counts.
    panel->Get<Drags>()->Destroy();
    Mouse(Kind::Press, {50, 50});
    Mouse(Kind::Move, {300, 300});
    Mouse(Kind::Release, {300, 300});
    EXPECT_THAT(TakeCalls(), ElementsAre("down Button", "up Button"));
}

TEST_F(PointerRouterTest, WhatEndsMeanwhileIsNotClicked) {
    Mouse(Kind::Press, {50, 50});
    button->SetActive(false);
    Step();
    Mouse(Kind::Release, {50, 50});
    EXPECT_THAT(TakeCalls(), ElementsAre("down Button", "up Button"));

    Mouse(Kind::Press, {200, 200});
    Mouse(Kind::Move, {250, 200});
    panel->SetActive(false);
    Step();
    EXPECT_THAT(TakeCalls(), ElementsAre("begin Panel-1", "end Panel"));
    panel->SetActive(true);
    Mouse(Kind::Release, {250, 200});

    Mouse(Kind::Press, {200, 200});
    Mouse(Kind::Move, {250, 200});
    TakeCalls();
    // Destroyed instead of hidden, the panel must not be called any more, so not even an end
    // arrives.
    panel->Destroy();
    Mouse(Kind::Release, {250, 200});
    EXPECT_THAT(TakeCalls(), IsEmpty());
}

// As in a long list, whose rows come and go while it is pulled.
TEST_F(PointerRouterTest, ADragGoesOnWhenTheRowUnderTheFingerIsHidden) {
    Finger(Kind::Press, {50, 50});
    Finger(Kind::Move, {50, 90});
    // The press belongs to the button and ends with it; the drag belongs to the panel and goes on.
    // Its movement sums up to 120 - 50 = 70.
    button->SetActive(false);
    Step();
    EXPECT_THAT(TakeCalls(), ElementsAre("down Button", "begin Panel0", "up Button"));
    Finger(Kind::Move, {50, 120});
    EXPECT_EQ(panel->Get<Drags>()->movement, Vector2(0, 70));
    Finger(Kind::Release, {50, 120});
    EXPECT_THAT(TakeCalls(), ElementsAre("end Panel"));
}

TEST_F(PointerRouterTest, ALostFocusEndsAPressWithoutAClick) {
    Mouse(Kind::Press, {50, 50});
    Mouse(Kind::Move, {50, 90});
    // Ends press and drag together, so the release that comes later adds nothing: one up, one end
    // and no click.
    Input::Feed(InputEvent::LostFocus());
    Step();
    Mouse(Kind::Release, {50, 50});
    EXPECT_THAT(TakeCalls(), ElementsAre("down Button", "begin Panel-1", "up Button", "end Panel"));
    Click({50, 50});
    EXPECT_THAT(TakeCalls(), ElementsAre("down Button", "up Button", "click Button"));
}

TEST_F(PointerRouterTest, TheFrontMostGraphicThatTakesPointersIsHit) {
    Node* cover = Add("Cover", {100, 100}, {0, 0}, panel);
    EXPECT_EQ(PointerRouter::Hit({50, 50}), cover);
    cover->Get<ImageView>()->SetTakesPointers(false);
    EXPECT_EQ(PointerRouter::Hit({50, 50}), button);
    cover->Get<ImageView>()->SetTakesPointers(true);
    cover->SetAsFirstSibling();
    EXPECT_EQ(PointerRouter::Hit({50, 50}), button);

    // An invisible group still covers what lies behind, until it is told not to.
    auto* group = button->Add<CanvasGroup>();
    group->SetAlpha(0);
    EXPECT_EQ(PointerRouter::Hit({50, 50}), button);
    group->SetBlocksPointers(false);
    EXPECT_EQ(PointerRouter::Hit({50, 50}), cover);

    Node* back = Node::CreateRect("Back");
    back->Add<Canvas>()->SetOrder(-1);
    Node* behind = Add("Behind", {2000, 2000}, {0, 0}, back);
    EXPECT_EQ(PointerRouter::Hit({500, 50}), behind);
    EXPECT_EQ(PointerRouter::Hit({50, 50}), cover);
    canvas->Get<Canvas>()->SetEnabled(false);
    EXPECT_EQ(PointerRouter::Hit({50, 50}), behind);
    canvas->Get<Canvas>()->SetEnabled(true);
    back->Get<Canvas>()->SetOrder(1);
    EXPECT_EQ(PointerRouter::Hit({50, 50}), behind);
    back->Destroy();

    panel->Add<Mask>();
    button->Destroy();
    // The cover now spans 350 to 450 while the masked panel ends at 400, so it is hit at 390 and
    // cut off at 410.
    cover->Rect()->SetAnchoredPosition({350, 0});
    EXPECT_EQ(PointerRouter::Hit({390, 50}), cover);
    EXPECT_EQ(PointerRouter::Hit({410, 50}), nullptr);
}

TEST_F(PointerRouterTest, HoveringFollowsTheInterface) {
    button->Add<Hovers>();
    panel->Add<Hovers>();
    // The panel listens too and lies under the pointer, but only the button in front hears the
    // enter.
    Mouse(Kind::Move, {50, 50});
    EXPECT_THAT(TakeCalls(), ElementsAre("enter Button"));
    // The pointer rests; the next frame alone has to find out that something else lies under it.
    button->Rect()->SetAnchoredPosition({200, 200});
    Step();
    EXPECT_THAT(TakeCalls(), ElementsAre("exit Button", "enter Panel"));
    panel->SetActive(false);
    Step();
    EXPECT_THAT(TakeCalls(), ElementsAre("exit Panel"));
}

TEST_F(PointerRouterTest, ATouchBelongsToWhereItBegan) {
    Finger(Kind::Press, {50, 50});
    EXPECT_TRUE(PointerRouter::IsOverInterface(0));
    EXPECT_TRUE(PointerRouter::IsOverInterface());
    Finger(Kind::Move, {600, 600});
    EXPECT_TRUE(PointerRouter::IsOverInterface(0));
    // This one begins beside the panel. Where a touch began decides for as long as it lasts, so
    // moving onto the button later presses nothing.
    Finger(Kind::Press, {700, 600}, 1);
    EXPECT_FALSE(PointerRouter::IsOverInterface(1));
    Finger(Kind::Release, {600, 600});
    EXPECT_TRUE(PointerRouter::IsOverInterface(0));
    TakeCalls();
    // A finger that began on the model presses nothing.
    Finger(Kind::Move, {50, 50}, 1);
    Finger(Kind::Release, {50, 50}, 1);
    EXPECT_THAT(TakeCalls(), IsEmpty());
}

// A press whose handler takes the interface away was still on the interface.
TEST_F(PointerRouterTest, APressOnWhatVanishesDoesNotReachTheModel) {
    struct Vanishing : Component, IPointerDown {
        // Takes away the panel with the button on it while the router is still delivering the
        // press, so the router must have settled what was hit before calling.
        void OnPointerDown(const PointerData&) override { GetNode()->Parent()->Destroy(); }
    };
    button->Add<Vanishing>();
    Finger(Kind::Press, {50, 50});
    EXPECT_TRUE(PointerRouter::IsOverInterface(0));
}

TEST_F(PointerRouterTest, ASecondClickIsMeantForWhatTheFirstOneMet) {
    // Lies exactly where the button is, so change swaps one for the other under a resting pointer.
    Node* successor = Add("Successor", {100, 100}, {0, 0}, panel);
    successor->Add<Clicks>();
    successor->SetActive(false);
    const auto change = [&](bool isChanged) {
        button->SetActive(!isChanged);
        successor->SetActive(isChanged);
    };
    Click({50, 50});
    Click({50, 50});
    EXPECT_EQ(std::ranges::count(TakeCalls(), "click Button"), 2);
    change(true);
    Click({50, 50});
    EXPECT_THAT(TakeCalls(), IsEmpty());
    // Fed by hand, so that the press was made before the slow frame; its 0.6 must not pass for
    // time between the clicks.
    Input::Feed(InputEvent::Mouse(Kind::Press, {50, 50}));
    Step(0.6f);  // a slow frame, during which it has waited
    Mouse(Kind::Release, {50, 50});
    EXPECT_THAT(TakeCalls(), IsEmpty());
    Step(0.5f);
    Click({50, 50});
    EXPECT_THAT(TakeCalls(), ElementsAre("down Successor", "up Successor", "click Successor"));

    // Nobody can have aimed at what has just come, however long ago the last press was.
    Step(0.3f);
    change(false);
    // The last press is at least 0.55 back, longer than the 0.5 that sufficed before, but the
    // button has been there for just 0.25, and that decides.
    Step(0.25f);
    Click({50, 50});
    EXPECT_THAT(TakeCalls(), IsEmpty());
    Step(0.5f);
    Click({50, 50});
    EXPECT_THAT(TakeCalls(), ElementsAre("down Button", "up Button", "click Button"));
    change(true);
    Step(0.5f);

    // What came up in the first one lets its second press through.
    Node* part = Add("Part", {100, 100}, {0, 0}, successor);
    part->Add<Clicks>();
    part->SetActive(false);
    Click({50, 50});
    part->SetActive(true);
    Click({50, 50});
    EXPECT_EQ(std::ranges::count(TakeCalls(), "click Successor"), 2);
    part->Destroy();

    // Fingers hit less exactly; another widget that stood there all the time may still be pressed at once.
    Node* neighbour = Add("Neighbour", {100, 100}, {100, 0}, panel);
    neighbour->Add<Clicks>();
    const auto tap = [](Vector2 place) {
        Finger(Kind::Press, place);
        Finger(Kind::Release, place);
    };
    Step(0.5f);
    tap({98, 50});
    tap({104, 50});
    EXPECT_EQ(std::ranges::count(TakeCalls(), "click Neighbour"), 1);
    Step(0.5f);
    tap({98, 50});
    change(false);
    // Only 8 and 5 away from the tap before, so it still counts as a second one on the same place,
    // where the button has just come.
    tap({90, 55});
    EXPECT_EQ(std::ranges::count(TakeCalls(), "click Button"), 0);

    // In slow frames the same finger comes again before its first touch has ended, as another one.
    Step(0.5f);
    for (const bool isGone : {false, true}) {
        change(isGone);
        // Press and release go in together and are handled in one frame. The second round meets
        // the successor, which has just come, and must not click it.
        Input::Feed(InputEvent::Finger(Kind::Press, 0, {50, 50}));
        Input::Feed(InputEvent::Finger(Kind::Release, 0, {50, 50}));
        Step(0.1f);
    }
    EXPECT_EQ(std::ranges::count(TakeCalls(), "click Successor"), 0);
    change(false);

    // The model, too, gets no press that was meant for a widget, but keeps its own.
    Step(0.5f);
    Click({50, 50});
    // With the panel gone, nothing of the interface is left in this place. The press that follows
    // still counts as one for the interface.
    panel->SetActive(false);
    Mouse(Kind::Press, {50, 50});
    EXPECT_TRUE(PointerRouter::IsOverInterface());
    Mouse(Kind::Release, {50, 50});
    Step(0.5f);
    Click({50, 50});
    panel->SetActive(true);
    Mouse(Kind::Press, {50, 50});
    // The other way round: the last click went to the model, so this one does too, although the
    // button is back under it. The mouse is pointer -1.
    EXPECT_TRUE(PointerRouter::IsMeantForModel(-1));
}

TEST_F(PointerRouterTest, EachPressOnANeighbourCounts) {
    struct Counts : Component, IPointerClick {
        void OnPointerClick(const PointerData& data) override { counts.push_back(data.clickCount); }
        std::vector<int> counts;
    };
    const auto tap = [](Vector2 place) {
        Finger(Kind::Press, place);
        Finger(Kind::Release, place);
    };
    Node* left = Add("Left", {100, 100}, {0, 200}, panel);
    Node* right = Add("Right", {100, 100}, {100, 200}, panel);
    for (Node* node : {left, right}) node->Add<Counts>();
    for (const std::function<void(Vector2)>& press :
         {std::function<void(Vector2)>(tap), {[](Vector2 place) { Click(place); }}}) {
        Step(0.5f);
        press({99, 250});
        // Two units from the last press but on the other node, so the count starts at 1 again.
        press({101, 250});
        EXPECT_EQ(left->Get<Counts>()->counts, std::vector{1});
        EXPECT_EQ(std::exchange(right->Get<Counts>()->counts, {}), std::vector{1}) << "no double click";
        left->Get<Counts>()->counts.clear();
    }

    // The cross of the next row comes under the pointer that has removed the one before.
    std::vector<Node*> rows;
    for (const std::string name : {"First", "Second", "Third", "Fourth"}) {
        rows.push_back(Add(name, {50, 50}, {300, 0}, panel));
        rows.back()->Add<Cross>();
        rows.back()->SetActive(rows.size() == 1);
    }
    const auto removeAndWait = [&](std::size_t row, float pause) {
        Click({325, 25});
        rows[row]->SetActive(false);
        rows[row + 1]->SetActive(true);
        Step(pause);
        return TakeCalls().back();
    };
    Step(0.5f);
    EXPECT_EQ(removeAndWait(0, 0.3f), "click First");
    EXPECT_EQ(removeAndWait(1, 0.3f), "click Second");
    // The third click still lands, since 0.3 went before it. Only 0.05 lie between it and the
    // next, too little even for a Cross.
    EXPECT_EQ(removeAndWait(2, 0.05f), "click Third");
    Click({325, 25});
    EXPECT_THAT(TakeCalls(), IsEmpty()) << "a double click removes one";
}

TEST_F(PointerRouterTest, ASecondFingerClicksNothingThatTheFirstOneSendsAway) {
    struct Curtain : Component, ICurtain {
        Node* ModelAt(Vector2) const override { return nullptr; }
    };
    struct Closes : Component, IPointerClick {
        // Close notes nothing in calls; it drops the curtain over everything while the other
        // finger is still down.
        void OnPointerClick(const PointerData&) override { cover->SetActive(true); }
        Node* cover = nullptr;
    };
    Node* cover = Add("Curtain", {800, 600});
    cover->Add<Curtain>();
    cover->SetActive(false);
    Add("Close", {100, 100}, {200, 0}, panel)->Add<Closes>()->cover = cover;
    Finger(Kind::Press, {250, 50}, 0);
    Finger(Kind::Press, {50, 50}, 1);
    // The first finger's click brings the curtain. The second one's release still reaches the
    // button as an up, but no longer as a click.
    Finger(Kind::Release, {250, 50}, 0);
    EXPECT_TRUE(cover->ActiveSelf());
    Finger(Kind::Release, {50, 50}, 1);
    EXPECT_THAT(TakeCalls(), ElementsAre("down Button", "up Button"));
}

TEST_F(PointerRouterTest, AClickDuringAMoveWaitsForItsEnd) {
    struct Curtain : Component, ICurtain {
        Node* ModelAt(Vector2) const override { return bone; }
        Node* bone = nullptr;
    };
    Node* cover = Add("Curtain", {800, 600});
    auto* curtain = cover->Add<Curtain>();
    // Two frames pass after the curtain goes, in which the click that was held back is handed on.
    const auto uncover = [&] {
        cover->SetActive(false);
        Step();
        Step();
        return TakeCalls();
    };
    Click({50, 50});
    Click({50, 50});  // impatient: it counts once
    EXPECT_THAT(TakeCalls(), IsEmpty());
    EXPECT_THAT(uncover(), ElementsAre("down Button", "up Button", "click Button"));

    // The move may also begin or end while the button is held.
    Step(0.5f);
    Mouse(Kind::Press, {50, 50});
    // The press was delivered before the curtain came, so its release and click do not have to
    // wait.
    cover->SetActive(true);
    Mouse(Kind::Release, {50, 50});
    EXPECT_THAT(TakeCalls(), ElementsAre("down Button", "up Button", "click Button"));
    Mouse(Kind::Press, {50, 50});  // once more, as on an arrow that turns the body
    Mouse(Kind::Release, {50, 50});
    EXPECT_THAT(uncover(), ElementsAre("down Button", "up Button", "click Button"));
    Click({300, 300});
    cover->SetActive(true);
    Mouse(Kind::Press, {50, 50});
    EXPECT_THAT(uncover(), ElementsAre("down Button"));
    Mouse(Kind::Release, {50, 50});
    EXPECT_THAT(TakeCalls(), ElementsAre("up Button", "click Button"));

    // Nothing else is pressed in its place, neither a widget nor the model.
    Click({300, 300});
    cover->SetActive(true);
    Click({50, 50});
    // What the click was kept for is gone by the time the curtain lifts, so the click is dropped.
    button->SetActive(false);
    EXPECT_THAT(uncover(), IsEmpty());
    cover->SetActive(true);
    Mouse(Kind::Press, {500, 50});
    // Now the curtain reports a node at the place pressed, and still the press stays with the
    // interface.
    curtain->bone = button;
    uncover();
    EXPECT_TRUE(PointerRouter::IsOverInterface());
}

TEST_F(PointerRouterTest, ATriggerBesideASliderHearsItsDrags) {
    Node* node = Add("Slider", {200, 20}, {100, 300}, panel);
    Node* handle = Add("Handle", {0, 0}, {0, 0}, node);
    auto* slider = node->Add<Slider>();
    *static_cast<Ref<RectTransform>*>(slider->Type().Field("_handle")->address(slider)) = handle->Rect();
    auto* trigger = node->Add<EventTrigger>();
    int ends = 0;
    trigger->OnDragEnded.Add(trigger, [&](const PointerData&) { ++ends; });
    Mouse(Kind::Press, {150, 310});
    // The slider begins at 100 and is 200 wide: (150 - 100) / 200 = 0.25, and 250 gives 0.75. That
    // the pointer leaves its height on the way does not matter.
    EXPECT_FLOAT_EQ(slider->Value(), 0.25f);
    Mouse(Kind::Move, {250, 390});
    EXPECT_FLOAT_EQ(slider->Value(), 0.75f);
    Mouse(Kind::Release, {250, 390});
    EXPECT_EQ(ends, 1);
    EXPECT_THAT(TakeCalls(), IsEmpty());
    // A trigger with nothing to hear lets drags through.
    Add("Button 2", {50, 50}, {200, 0}, panel)->Add<EventTrigger>();
    Mouse(Kind::Press, {220, 20});
    Mouse(Kind::Move, {260, 20});
    EXPECT_THAT(TakeCalls(), ElementsAre("begin Panel-1"));
}

TEST_F(PointerRouterTest, APressSelectsAndAPressElsewhereClears) {
    auto* first = button->Add<Button>();
    Node* other = Add("Other", {50, 50}, {200, 0}, panel);
    auto* second = other->Add<Button>();
    Click({50, 50});
    EXPECT_EQ(PointerRouter::Selected(), button);
    EXPECT_EQ(first->State(), WidgetState::Selected);
    // Without navigation the button does not become selected, but pressing it still clears the old
    // selection.
    second->SetNavigation(Navigation::None);
    Click({220, 20});
    EXPECT_EQ(PointerRouter::Selected(), nullptr);
    second->SetNavigation(Navigation::Automatic);
    Click({220, 20});
    EXPECT_EQ(PointerRouter::Selected(), other);
    Click({900, 900});
    EXPECT_EQ(PointerRouter::Selected(), nullptr);
    first->Select();
    // Hiding alone clears the selection, without a frame in between.
    button->SetActive(false);
    EXPECT_EQ(PointerRouter::Selected(), nullptr);
}
