/*
 * Scrolls a list by code, finger, wheel, scrollbar and tweener, and reads off where its content
 * lies. The fixture builds the view and its content and sets the count of reported changes to zero
 * after a first frame. Input and positions act on the content at once in most tests, while
 * reports, gliding and springing back need frames, which Step provides.
 */
#include "engine/ui/ScrollView.h"

#include <gmock/gmock.h>

#include "engine/input/PointerRouter.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollTweener.h"
#include "engine/ui/Scrollbar.h"
#include "support/TestCanvas.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// A list of 1000 in a view of 200.
struct ScrollViewTest : TestCanvas {
    Node* node = Add("List", {100, 200}, {100, 100});
    Node* content = Add("Content", {100, 1000}, {0, 0}, node);
    ScrollView* view = node->Add<ScrollView>();
    int changes = 0;

    ScrollViewTest() {
        // Anchors and pivot at the upper edge make the y of the content the distance scrolled: 0
        // at the top, 1000 - 200 = 800 at the end.
        content->Rect()->SetAnchors({0, 1}, {1, 1});
        content->Rect()->SetPivot({0, 1});
        content->Rect()->SetSizeDelta({0, 1000});
        content->Rect()->SetAnchoredPosition({0, 0});
        view->SetContent(content->Rect());
        view->OnValueChanged.Add(view, [this](Vector2) { ++changes; });
        Step();
        // The first frame may report the position found at the start; that one is not to be
        // counted.
        changes = 0;
    }
    float Place() const { return content->Rect()->AnchoredPosition().y; }
};

}  // namespace

TEST_F(ScrollViewTest, ThePositionActsAtOnceAndIsReportedOnceAFrame) {
    // Positions run the other way than y: 1 is the top, 0 the end.
    EXPECT_EQ(view->VerticalPosition(), 1);
    view->SetDraggable(false);
    view->SetVerticalPosition(0.5f);
    // Half of the 800 that can be scrolled.
    EXPECT_EQ(Place(), 400);
    view->SetVerticalPosition(0.25f);
    content->Rect()->SetHeight(2000);
    view->SetVerticalPosition(0);
    // The new height counts without a frame in between: 2000 - 200 = 1800.
    EXPECT_EQ(Place(), 1800);
    EXPECT_EQ(changes, 0);
    Step();
    Step();
    // Three positions were set, but the report comes once, and the second frame adds none.
    EXPECT_EQ(changes, 1);
    // No position is set here. The range grows to 1900 while the content stays, so the position is
    // another one and is reported.
    node->Rect()->SetHeight(100);
    Step();
    EXPECT_EQ(changes, 2);

    // What fits rests at the top.
    content->Rect()->SetHeight(50);
    view->SetVerticalPosition(0);
    EXPECT_EQ(Place(), 0);
    EXPECT_EQ(view->VerticalPosition(), 1);
}

// A finger presses a button in the list and pulls the list; a second one stays free for the model.
TEST_F(ScrollViewTest, AFingerOnAButtonPullsTheList) {
    auto* button = Add("Button", {100, 100}, {0, 850}, content)->Add<Button>();
    int clicks = 0;
    button->OnClick.Add(button, [&] { ++clicks; });
    Finger(Kind::Press, {150, 200});
    // This first move makes it a drag; its 40 are not scrolled. The next one goes from 240 to 290,
    // and the content follows by 50, even though the finger is now far beside the list.
    Finger(Kind::Move, {150, 240});
    EXPECT_TRUE(view->IsDragging());
    Finger(Kind::Move, {700, 290});
    EXPECT_EQ(Place(), 50);
    Finger(Kind::Press, {800, 800}, 1);
    EXPECT_TRUE(PointerRouter::IsOverInterface(0));
    EXPECT_FALSE(PointerRouter::IsOverInterface(1));
    EXPECT_GT(view->Velocity().y, 0);
    Finger(Kind::Release, {700, 290});
    // A press that became a drag is no click on the button it began on.
    EXPECT_EQ(clicks, 0);
    const float released = Place();
    Step(10, 1.0f / 60);
    EXPECT_GT(Place(), released);
    // Setting a position also ends the gliding, or the next frame would move the content on.
    view->SetVerticalPosition(1);
    Step();
    EXPECT_EQ(Place(), 0);
}

TEST_F(ScrollViewTest, PulledBeyondItsEndItSpringsBack) {
    Finger(Kind::Press, {150, 250});
    Finger(Kind::Move, {150, 240});
    Finger(Kind::Move, {150, 140});
    // The finger pulls 100 beyond the top, but the content follows by less than 80.
    EXPECT_LT(Place(), -20);
    EXPECT_GT(Place(), -80);
    Finger(Kind::Release, {150, 140});
    Step(60, 1.0f / 60);
    EXPECT_EQ(Place(), 0);
}

TEST_F(ScrollViewTest, TheWheelStopsAtTheEnds) {
    Mouse(Kind::Move, {150, 200});
    Input::Feed(InputEvent::Turned({0, -2}));
    Step();
    // Two notches make 120, thus 60 each. Three notches back would lead to -60, and the wheel
    // stops at 0.
    EXPECT_EQ(Place(), 120);
    Input::Feed(InputEvent::Turned({0, 3}));
    Step();
    EXPECT_EQ(Place(), 0);
}

TEST_F(ScrollViewTest, TheScrollbarFollowsAndLeads) {
    Node* bar = Add("Scrollbar", {10, 200}, {210, 100});
    Node* handle = Add("Handle", {10, 0}, {0, 0}, bar);
    auto* scrollbar = bar->Add<Scrollbar>();
    // The private fields are set through the type's description while the view is inactive, so
    // that it finds its scrollbar when it is switched on again.
    node->SetActive(false);
    *static_cast<Ref<RectTransform>*>(scrollbar->Type().Field("_handle")->address(scrollbar)) = handle->Rect();
    *static_cast<Ref<Scrollbar>*>(view->Type().Field("_verticalScrollbar")->address(view)) = scrollbar;
    node->SetActive(true);
    view->SetVerticalPosition(0.5f);
    Step();
    EXPECT_FLOAT_EQ(scrollbar->Value(), 0.5f);
    EXPECT_FLOAT_EQ(scrollbar->HandleSize(), 0.2f);
    // A fifth of the list is visible, so the handle is 0.2 * 200 = 40 high. That leaves 160 to
    // move in; half of it is 80, above the bar's 100.
    EXPECT_EQ(handle->Rect()->WorldRect(), (Rect{210, 180, 10, 40}));
    Mouse(Kind::Press, {215, 210});
    EXPECT_FLOAT_EQ(view->VerticalPosition(), 0.5f);
    // The press at 210 hits the handle and changes nothing. Moving it by 80 of the 160 adds the
    // missing half.
    Mouse(Kind::Move, {215, 290});
    EXPECT_FLOAT_EQ(view->VerticalPosition(), 1);
}

TEST_F(ScrollViewTest, ATweenerHoldsTheListWhileItMoves) {
    auto* tweener = node->Add<ScrollTweener>();
    tweener->ScrollVertically(0.5f);
    EXPECT_FALSE(view->Draggable());
    Step(2, 0.1f);
    EXPECT_GT(Place(), 0);
    EXPECT_LT(Place(), 400);
    Step(4, 0.1f);
    EXPECT_EQ(Place(), 400);
    EXPECT_TRUE(view->Draggable());
    tweener->ScrollVertically(1);
    // Ends the movement where it is and lets fingers drag again; the frames after it leave the
    // content at 400.
    tweener->Reset();
    EXPECT_TRUE(view->Draggable());
    Step(9, 0.1f);
    EXPECT_EQ(Place(), 400);
}
