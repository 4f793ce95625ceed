/*
 * Moves a scroll view to a normalised position over some frames, along one axis or both. Begin
 * ends an earlier move, takes hold of the view by raising its count of tweeners, and starts the
 * routine that places it each frame. Reset must balance that count, since the view does not glide
 * or spring back while it is above 0.
 */
#include "engine/ui/ScrollTweener.h"

#include "engine/app/Clock.h"
#include "engine/ui/ScrollView.h"

namespace engine {

REGISTER_CLASS(ScrollTweener);

void ScrollTweener::ScrollHorizontally(float position) { Begin(position, {}); }
void ScrollTweener::ScrollVertically(float position) { Begin({}, position); }

void ScrollTweener::Begin(std::optional<float> horizontal, std::optional<float> vertical) {
    Reset();
    ScrollView* view = Get<ScrollView>();
    if (!view) return;
    // No routine runs on an inactive component, so the view jumps to its goal.
    if (!IsActiveAndEnabled()) {
        Place(*view, horizontal, vertical);
        return;
    }
    view->_drag.reset();
    view->StopMovement();
    ++view->_tweeners;
    _held = view;
    _move = StartRoutine(Move(view, horizontal, vertical));
}

void ScrollTweener::Reset() {
    _move.Stop();
    // Lowered only while a view is held, so that repeated resets count once.
    if (_held) --_held->_tweeners;
    _held = nullptr;
}

void ScrollTweener::Place(ScrollView& view, std::optional<float> horizontal, std::optional<float> vertical) {
    if (horizontal) view.SetHorizontalPosition(*horizontal);
    if (vertical) view.SetVerticalPosition(*vertical);
}

Routine ScrollTweener::Move(Ref<ScrollView> view, std::optional<float> horizontal, std::optional<float> vertical) {
    const Vector2 from = view->NormalizedPosition();
    const Curve curve = _curve.Keys().empty() ? Curve::EaseInOut(0, 0, 1, 1) : _curve;
    for (float time = 0; view && time < _duration; time += Clock::RealFrameTime()) {
        const float t = curve.Evaluate(time / _duration);
        const auto between = [&](float start, std::optional<float> end) {
            return end ? std::optional(LerpUnclamped(start, *end, t)) : std::nullopt;
        };
        Place(*view, between(from.x, horizontal), between(from.y, vertical));
        co_await NextFrame();
    }
    // The goal itself is set at the end, whatever the curve's last value, and also when the
    // duration is 0.
    if (view) Place(*view, horizontal, vertical);
    Reset();
}

}  // namespace engine
