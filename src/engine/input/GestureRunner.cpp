/*
 * Turns input events into touches and hands them to the enabled gestures, which add and remove
 * themselves here. Steps is registered with Input: its Handle() is called for events and its
 * EndFrame() once after them. A press creates touches and offers them to each gesture, moves only
 * change the stored positions, and FollowTouches() lets the gestures take these in before the set
 * of fingers changes. When a gesture wants to begin, MayBegin() settles which of those on the same
 * touches may go on.
 */
#include "engine/input/GestureRunner.h"

#include "engine/base/Single.h"
#include "engine/input/Input.h"
#include "engine/input/PointerRouter.h"

namespace engine {

struct GestureRunner::State {
    std::vector<Ref<Gesture>> gestures;
    Gesture::Touches touches;
    std::optional<PointerButton> mouseButton;  // the one that stands for fingers; others wait for its release
    Ref<IGestureDelegate> delegate;
    Event<int> onBegan, onEnded, onCancelled;
};

GestureRunner::State& GestureRunner::GetState() { return Single<State>::Instance(); }

Event<int>& GestureRunner::OnTouchesBegan() { return GetState().onBegan; }
Event<int>& GestureRunner::OnTouchesEnded() { return GetState().onEnded; }
Event<int>& GestureRunner::OnTouchesCancelled() { return GetState().onCancelled; }
int GestureRunner::TouchCount() { return static_cast<int>(GetState().touches.size()); }
void GestureRunner::SetDelegate(IGestureDelegate* delegate) { GetState().delegate = delegate; }

void GestureRunner::Add(Gesture* gesture) { GetState().gestures.push_back(gesture); }
void GestureRunner::Remove(Gesture* gesture) { std::erase(GetState().gestures, Ref<Gesture>(gesture)); }

// What happens to the touches, in the order of the events. Movements are handed on together, once a frame or before a
// finger joins or leaves.
struct GestureRunner::Steps {
    template <class Call>
    static void ForEachGesture(Call call) {
        // The loop runs over a copy, because a call may enable or disable gestures and so change
        // the list. Empty references are skipped.
        for (const Ref<Gesture>& gesture : std::vector<Ref<Gesture>>(GetState().gestures))
            if (gesture) call(*gesture);
    }

    static void FollowTouches() {
        ForEachGesture([](Gesture& gesture) { gesture.FollowTouches(); });
    }

    // The gesture's own and that of all, which may be the same: it is asked once.
    template <class Ask>
    static bool AllAgree(const Gesture& gesture, Ask ask) {
        const Ref<IGestureDelegate> own = gesture._delegate, common = GetState().delegate;
        // The gesture's own delegate is asked first; if it refuses, the common one is not asked.
        return (!own || ask(*own)) && (!common || common == own || ask(*common));
    }

    static bool ShouldReceive(const Gesture& gesture, const GestureTouch& touch) {
        // Touches on the interface are refused before a delegate is asked, except for covered
        // ones.
        return (!touch.isOnInterface || touch.isCovered) && AllAgree(gesture, [&](IGestureDelegate& delegate) {
                   return delegate.ShouldReceiveTouch(gesture, touch);
               });
    }

    static void Press(const InputEvent& event) {
        State& state = GetState();
        const bool isMouse = event.pointer < 0;
        // While one mouse button stands for fingers, presses of the others are ignored altogether.
        if (isMouse && state.mouseButton) return;
        if (isMouse) state.mouseButton = event.button;
        const bool isOneFinger = !isMouse || event.button == PointerButton::Left;
        const GestureTouch touch{.pointer = event.pointer,
                                 .position = event.position,
                                 .canTap = isOneFinger,
                                 .isOnInterface = PointerRouter::IsOverInterface(event.pointer),
                                 .isCovered = PointerRouter::IsMeantForModel(event.pointer)};
        // Earlier movement must reach the gestures while they still have the old set of fingers,
        // since Receive() measures afresh.
        FollowTouches();
        Gesture::Touches added;
        // Two fingers of one button are separate touches with the same pointer, so Move() shifts
        // both alike. Their spread stays 0, and the scale factor therefore stays 1.
        for (int finger = 0; finger < (isOneFinger ? 1 : 2); ++finger)
            added.push_back(std::make_shared<GestureTouch>(touch));
        state.touches.insert(state.touches.end(), added.begin(), added.end());
        // Listeners hear of the touches before any gesture does, and once per press: the right
        // button on an empty screen gives a single event with 2.
        state.onBegan.Raise(TouchCount());
        for (const auto& finger : added)
            ForEachGesture([&](Gesture& gesture) {
                if (ShouldReceive(gesture, *finger)) gesture.Receive(finger);
            });
    }

    static void Move(const InputEvent& event) {
        // Gestures are not told here; several moves within a frame reach them as one.
        for (const auto& touch : GetState().touches)
            if (touch->pointer == event.pointer) touch->position = event.position;
    }

    static void Release(const InputEvent& event) {
        State& state = GetState();
        const bool isMouse = event.pointer < 0;
        // Also true if no button is kept, so the release of a button whose press was ignored ends
        // nothing.
        if (isMouse && state.mouseButton != event.button) return;
        if (isMouse) state.mouseButton.reset();
        const bool isCancelled = event.kind == InputEvent::Kind::Cancel;
        // A cancelled touch keeps its last place, while a release may still bring a final
        // movement.
        if (!isCancelled) Move(event);
        FollowTouches();
        // A copy, because touches are erased on the way. With two fingers of one button the
        // gestures see them leave one after the other.
        for (const auto& touch : Gesture::Touches(state.touches)) {
            if (touch->pointer != event.pointer) continue;
            std::erase(state.touches, touch);
            ForEachGesture([&](Gesture& gesture) { gesture.Release(touch, isCancelled); });
        }
        (isCancelled ? state.onCancelled : state.onEnded).Raise(TouchCount());
    }

    static void Turn(const InputEvent& event) {
        const float notches = event.wheel.y;
        if (notches == 0 || PointerRouter::IsOverInterface(-1)) return;
        FollowTouches();
        // Two notches up give 1.1 * 1.1 = 1.21, two down 0.9 * 0.9 = 0.81. The steps are no exact
        // inverses: one up and one down make 0.99.
        const float factor = notches > 0 ? std::pow(1.1f, notches) : std::pow(0.9f, -notches);
        ForEachGesture([&](Gesture& gesture) { gesture.Pinch(event.position, factor); });
    }

    static void Handle(const InputEvent& event) {
        switch (event.kind) {
            case InputEvent::Kind::Press:
                return Press(event);
            case InputEvent::Kind::Move:
                return Move(event);
            case InputEvent::Kind::Release:
            case InputEvent::Kind::Cancel:
                return Release(event);
            case InputEvent::Kind::Wheel:
                return Turn(event);
            default:
                return;
        }
    }

    static void EndFrame() {
        // Must come before the gestures' EndFrame(), which closes the sum of this frame's
        // movement.
        FollowTouches();
        ForEachGesture([](Gesture& gesture) { gesture.EndFrame(); });
    }

    // Its initialiser registers both functions before the first frame is run.
    static inline const bool isAdded = Input::AddHandler(InputTurn::Gestures, {&Handle, &EndFrame});
};

// Rivals are the other gestures that share a touch with this one and that neither friendship nor a
// delegate lets run beside it. A running rival wins; otherwise this gesture wins if its delegates
// agree.
bool GestureRunner::MayBegin(Gesture& gesture) {
    State& state = GetState();
    const auto allows = [&](IGestureDelegate* delegate, const Gesture& other) {
        return delegate && delegate->ShouldRecognizeSimultaneously(gesture, other);
    };
    const auto mayRunBeside = [&](const Gesture& other) {
        return gesture.IsFriendOf(other) || allows(state.delegate, other) || allows(gesture._delegate, other) ||
               allows(other._delegate, other);
    };
    std::vector<Ref<Gesture>> rivals;
    Steps::ForEachGesture([&](Gesture& other) {
        if (&other != &gesture && gesture.SharesTouchesWith(other) && !mayRunBeside(other)) rivals.push_back(&other);
    });
    if (std::any_of(rivals.begin(), rivals.end(), [](const auto& rival) { return rival && rival->IsRunning(); }))
        return false;
    if (!Steps::AllAgree(gesture, [&](IGestureDelegate& delegate) { return delegate.ShouldBegin(gesture); }))
        return false;
    // Rivals fail only now that nothing can refuse any more, so a refused gesture spoils no other.
    // Those that have already ended or failed keep their state.
    for (const Ref<Gesture>& rival : rivals)
        if (rival && rival->GetState() == GestureState::Possible) rival->Fail();
    return true;
}

}  // namespace engine
