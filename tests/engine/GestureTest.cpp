/*
 * Feeds mouse, finger and wheel input to the gesture system and checks which gestures begin,
 * change, end, fail or are cancelled. The fixture puts a tap, a general transform and a two-finger
 * transform on one node, with a hub that answers as delegate for the runner and the tap. Input
 * goes from the queue through a frame step to the gestures, which ask the delegates and then raise
 * their events; the tests count these or read the states afterwards. Events fed without a step of
 * their own share the next frame.
 */
#include "engine/input/FlickGesture.h"
#include "engine/input/GestureRunner.h"
#include "engine/input/Input.h"
#include "engine/input/SwipeDetector.h"
#include "engine/input/TapGesture.h"
#include "engine/input/TransformGesture.h"
#include "support/TestCanvas.h"

using namespace engine;

namespace {

// As the model's own hub answers: both transforms may run together, and taps are asked once.
struct Hub : Object, IGestureDelegate {
    std::vector<Vector2> askedAt;
    bool allowsTap = true;

    bool ShouldReceiveTouch(const Gesture&, const GestureTouch&) override { return true; }
    bool ShouldBegin(const Gesture& gesture) override {
        if (!dynamic_cast<const TapGesture*>(&gesture)) return true;
        // Noted before the answer, so a refused tap is listed as well.
        askedAt.push_back(gesture.Position());
        return allowsTap;
    }
    bool ShouldRecognizeSimultaneously(const Gesture& a, const Gesture& b) override {
        return dynamic_cast<const TransformGesture*>(&a) && dynamic_cast<const TransformGesture*>(&b);
    }
};

class GestureTest : public TestCanvas {
protected:
    void SetUp() override {
        Node* node = Node::Create("Gestures");
        tap = node->Add<TapGesture>();
        turn = node->Add<TransformGesture>();
        pinch = node->Add<TransformGesture>();
        pinch->SetFingers(2, 2);
        GestureRunner::SetDelegate(&hub);
        tap->SetDelegate(&hub);
        tap->OnTapped.Add(&hub, [this](TapGesture& gesture) {
            // A tap must be reported at the very place the delegate was asked about, or the hub
            // would judge one spot and the listener act on another.
            EXPECT_EQ(hub.askedAt.back(), gesture.Position());
            ++taps;
        });
    }

    Hub hub;
    TapGesture* tap = nullptr;
    TransformGesture* turn = nullptr;
    TransformGesture* pinch = nullptr;
    int taps = 0;
};

}  // namespace

TEST_F(GestureTest, ATapIsAskedForOnceAndTappedWhereItWas) {
    // The pointer slips by one pixel before the release, which still counts as a tap.
    Mouse(Kind::Press, {100, 100});
    Mouse(Kind::Release, {101, 100});
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(hub.askedAt.size(), 1u);
    hub.allowsTap = false;
    Mouse(Kind::Press, {100, 100});
    Mouse(Kind::Release, {100, 100});
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(tap->GetState(), GestureState::Failed);
}

TEST_F(GestureTest, ADragEndsWithItsLastMovement) {
    // A value no drag here produces, so a missing Ended cannot pass for a movement of zero.
    Vector2 last(-1);
    turn->OnStateChanged.Add(&hub, [&](Gesture& gesture) {
        if (gesture.GetState() == GestureState::Ended) last = gesture.Movement();
    });
    Mouse(Kind::Press, {100, 100});
    Mouse(Kind::Move, {120, 100});
    EXPECT_EQ(turn->GetState(), GestureState::Began);
    EXPECT_EQ(turn->PreviousPosition(), Vector2(100, 100));
    Mouse(Kind::Move, {127, 100});
    EXPECT_EQ(turn->GetState(), GestureState::Changed);
    Mouse(Kind::Release, {127, 100});
    // The release comes at the place of the last move, yet Ended still reports that move: 127 -
    // 120 = 7. A listener can use it to let the model glide on.
    EXPECT_EQ(last, Vector2(7, 0));

    Mouse(Kind::Press, {100, 100});
    Mouse(Kind::Move, {120, 100});
    // One frame without input clears the movement, so the second drag ends with zero instead of
    // 20.
    Step();  // a rest
    Mouse(Kind::Release, {120, 100});
    EXPECT_EQ(last, Vector2(0));
    EXPECT_EQ(taps, 0);
}

// The centre of the touches changes whenever a finger joins or leaves, and this must not count as
// movement. When finger 1 lifts, the centre goes from 200 to 50, but moved gets only the later 30
// of the finger that stays.
TEST_F(GestureTest, FingersThatJoinOrLeaveCauseNoJump) {
    float moved = 0;
    float scale = 1;
    for (TransformGesture* gesture : {turn, pinch})
        gesture->OnTransformed.Add(&hub, [&](TransformGesture& sender) {
            moved += glm::length(sender.Movement());
            scale *= sender.ScaleFactor();
        });
    Finger(Kind::Press, {100, 100}, 0);
    Finger(Kind::Press, {300, 100}, 1);
    EXPECT_EQ(GestureRunner::TouchCount(), 2);
    // Fed without a step, so both fingers move in one frame: the centre stays at 200 while the
    // distance grows from 200 to 300, a scale of 1.5. In separate frames the centre would shift
    // and moved would not be zero.
    Input::Feed(InputEvent::Finger(Kind::Move, 0, {50, 100}));
    Finger(Kind::Move, {350, 100}, 1);
    EXPECT_EQ(moved, 0);
    EXPECT_FLOAT_EQ(scale, 1.5f);
    Finger(Kind::Release, {350, 100}, 1);
    EXPECT_EQ(pinch->GetState(), GestureState::Ended);
    Finger(Kind::Move, {80, 100}, 0);  // the finger that stays turns the model
    EXPECT_EQ(turn->GetState(), GestureState::Began);
    EXPECT_EQ(moved, 30);
    Finger(Kind::Release, {80, 100}, 0);
    EXPECT_EQ(taps, 0);
}

TEST_F(GestureTest, TheRightButtonIsTwoFingersAndTheWheelAPinch) {
    std::vector<float> factors;
    pinch->OnTransformed.Add(&hub, [&](TransformGesture& gesture) {
        factors.push_back(gesture.ScaleFactor());
        // The first factor belongs to the drag with the right button, which does move; the later
        // ones come from the wheel and must only scale.
        if (factors.size() > 1) EXPECT_EQ(gesture.Movement(), Vector2(0));
    });
    Mouse(Kind::Press, {100, 100}, PointerButton::Right);
    Mouse(Kind::Release, {100, 100}, PointerButton::Right);
    EXPECT_EQ(taps, 0);
    Mouse(Kind::Press, {100, 100}, PointerButton::Right);
    Mouse(Kind::Move, {150, 100}, PointerButton::Right);
    EXPECT_EQ(pinch->TouchCount(), 2);
    EXPECT_EQ(turn->GetState(), GestureState::Possible);
    Mouse(Kind::Release, {150, 100}, PointerButton::Right);

    Input::Feed(InputEvent::Turned({0, 1}));
    Step();
    Input::Feed(InputEvent::Turned({0, -1}));
    Step();
    // The drag gives 1, as its two simulated fingers keep their distance. A wheel step of 1 gives
    // 1.1 and one of -1 gives 0.9, both at the last place of the pointer.
    EXPECT_EQ(factors, (std::vector<float>{1, 1.1f, 0.9f}));
    EXPECT_EQ(pinch->Position(), Vector2(150, 100));
    EXPECT_EQ(pinch->GetState(), GestureState::Ended);
}

TEST_F(GestureTest, RunningGesturesAreCancelled) {
    int cancelled = 0;
    turn->OnCancelled.Add(&hub, [&](Gesture&) { ++cancelled; });
    Mouse(Kind::Press, {100, 100});
    Mouse(Kind::Move, {150, 100});
    Input::Feed(InputEvent::LostFocus());
    Step();
    EXPECT_EQ(turn->GetState(), GestureState::Cancelled);
    // Lifts the button so that the next press starts a new touch; the gesture was cancelled
    // before.
    Mouse(Kind::Release, {150, 100});

    Mouse(Kind::Press, {100, 100});
    Mouse(Kind::Move, {150, 100});
    turn->SetEnabled(false);
    EXPECT_EQ(cancelled, 2);
    // The button is still down, but a gesture that is enabled again does not take up a touch from
    // before.
    turn->SetEnabled(true);
    Mouse(Kind::Move, {200, 100});  // the old touch is none of its business
    EXPECT_EQ(turn->GetState(), GestureState::Possible);
}

TEST_F(GestureTest, FlicksAndSwipesEndInMotion) {
    auto* flick = tap->GetNode()->Add<FlickGesture>();
    // Friends may run together with the flick; the drag below has to end both the flick and the
    // one-finger transform.
    for (Gesture* gesture : {static_cast<Gesture*>(tap), static_cast<Gesture*>(turn), static_cast<Gesture*>(pinch)})
        flick->AddFriend(gesture);
    Vector2 flicked(0);
    flick->OnFlicked.Add(&hub, [&](FlickGesture& gesture) { flicked = gesture.FlickVector(); });
    std::vector<int> swipes;
    SwipeDetector::OnSwipe().Add(&hub, [&](int direction) { swipes.push_back(direction); });

    Mouse(Kind::Press, {400, 100});
    Mouse(Kind::Move, {300, 110});
    Mouse(Kind::Release, {250, 110});
    // Measured from the press to the release: 250 - 400 = -150 and 110 - 100 = 10.
    EXPECT_EQ(flicked, Vector2(-150, 10));
    EXPECT_EQ(turn->GetState(), GestureState::Ended);

    flicked = Vector2(0);
    Mouse(Kind::Press, {100, 300});
    Mouse(Kind::Move, {100, 200});
    // Half a second of rest, after which the release is no flick. The swipe list still gets an
    // entry for this drag.
    Step(30, 1.0f / 60);
    Mouse(Kind::Release, {100, 200});
    EXPECT_EQ(flicked, Vector2(0));
    EXPECT_EQ(swipes, (std::vector<int>{1, -1}));
}

TEST_F(GestureTest, TheInterfaceKeepsItsTouchesAndTheWheel) {
    Add("Panel", {200, 200});
    std::vector<int> counts;
    GestureRunner::OnTouchesBegan().Add(&hub, [&](int count) { counts.push_back(count); });
    int transformed = 0;
    for (TransformGesture* gesture : {turn, pinch})
        gesture->OnTransformed.Add(&hub, [&](TransformGesture&) { ++transformed; });
    Finger(Kind::Press, {100, 100}, 0);
    // The touch began on the panel and stays with it even after leaving it, so no gesture moves.
    Finger(Kind::Move, {400, 400}, 0);
    EXPECT_EQ(transformed, 0);
    Finger(Kind::Press, {500, 100}, 1);  // beside it, while the first one is still down
    Finger(Kind::Move, {500, 150}, 1);
    // Only the one-finger transform runs. If the panel's touch were counted for gestures, the
    // second finger would make this a pinch.
    EXPECT_EQ(transformed, 1);
    // The number passed here does include the touch that the panel holds.
    EXPECT_EQ(counts, (std::vector<int>{1, 2}));
    Finger(Kind::Release, {400, 400}, 0);
    Finger(Kind::Release, {500, 150}, 1);

    Mouse(Kind::Move, {100, 100});
    Input::Feed(InputEvent::Turned({0, 1}));
    Step();
    EXPECT_EQ(transformed, 1);
    EXPECT_EQ(taps, 0);
}

TEST_F(GestureTest, ADelegateThatFailsKeepsTheInputFromNobodyElse) {
    struct Broken : Object, IGestureDelegate {
        bool ShouldReceiveTouch(const Gesture&, const GestureTouch&) override { throw std::runtime_error("no idea"); }
        bool ShouldBegin(const Gesture&) override { return true; }
        bool ShouldRecognizeSimultaneously(const Gesture&, const Gesture&) override { return true; }
    } broken;
    GestureRunner::SetDelegate(&broken);
    Input::Feed(InputEvent::Mouse(Kind::Press, {100, 100}));
    // Queued behind the press in the same frame, so it arrives only if the delegate's exception
    // does not stop the rest of the input.
    Input::Feed(InputEvent::KeyDown(Key::A));
    Step();
    EXPECT_TRUE(Input::IsHeld(Key::A));
    EXPECT_EQ(Logged().size(), 1u);
}
