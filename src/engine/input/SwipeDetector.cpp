/*
 * Turns a short, quick stroke of a single pointer into +1 or -1. Handle gets the events in the
 * Gestures turn of Input: a press notes place and time, and a release measures the way from there.
 * Both share one state, whose count of pressed pointers must return to 0 before a new swipe can
 * start.
 */
#include "engine/input/SwipeDetector.h"

#include "engine/app/Clock.h"
#include "engine/base/Single.h"
#include "engine/input/Gesture.h"
#include "engine/input/Input.h"

namespace engine {

namespace {

constexpr float MinCentimetres = 1.5f;
constexpr double MaxSeconds = 1;

struct SwipeState {
    Event<int> onSwipe;
    std::optional<int> pointer;  // the one that swipes; none while several are down
    Vector2 start{0};
    double startTime = 0;
    int down = 0;
};

SwipeState& State() { return Single<SwipeState>::Instance(); }

void Begin(const InputEvent& event) {
    SwipeState& state = State();
    // A second press clears the pointer, so neither of the two can swipe any more.
    const bool isAlone = ++state.down == 1 && event.button == PointerButton::Left;
    state.pointer = isAlone ? std::optional(event.pointer) : std::nullopt;
    state.start = event.position;
    state.startTime = Clock::RealTime();
}

void End(const InputEvent& event) {
    SwipeState& state = State();
    // An end without a counted press must not go below 0, or the next press would not count as the
    // first.
    state.down = std::max(state.down - 1, 0);
    const bool isSwiping = state.pointer == event.pointer && event.kind == InputEvent::Kind::Release;
    state.pointer.reset();
    if (!isSwiping || Clock::RealTime() - state.startTime > MaxSeconds) return;
    const Vector2 way = event.position - state.start;
    if (glm::length(way) < CentimetresToPixels(MinCentimetres)) return;
    // The longer axis decides: (-200, 50) gives 1, (30, -200) gives -1.
    const bool isLeftOrUp = std::abs(way.x) > std::abs(way.y) ? way.x < 0 : way.y > 0;
    state.onSwipe.Raise(isLeftOrUp ? 1 : -1);
}

void Handle(const InputEvent& event) {
    if (event.kind == InputEvent::Kind::Press) Begin(event);
    if (event.kind == InputEvent::Kind::Release || event.kind == InputEvent::Kind::Cancel) End(event);
}

const bool isAdded = Input::AddHandler(InputTurn::Gestures, {.onEvent = &Handle});

}  // namespace

Event<int>& SwipeDetector::OnSwipe() { return State().onSwipe; }

}  // namespace engine
