/*
 * Compares the toggle with the state last shown in every frame and starts a slide when they
 * differ; on enabling, the knob jumps there at once.
 */
#include "ui/widgets/ToggleKnob.h"

#include "engine/ui/Toggle.h"
#include "ui/motion/Tweener.h"

namespace atlas {

REGISTER_CLASS(ToggleKnob);

// Authored at the left end.
engine::Vector2 ToggleKnob::Place() const {
    const engine::RectTransform& rect = *GetNode()->Rect();
    // In a parent 50 wide, a knob 20 wide with a margin of 3 has a way of 24, so it rests at 3 or
    // 27.
    const float way = GetNode()->Parent()->Rect()->Width() - rect.Width() - 2 * _margin;
    return {_margin + (_isOn ? way : 0), rect.AnchoredPosition().y};
}

void ToggleKnob::OnEnabled() {
    if (!_toggle) return;
    if (_move) _move->Destroy();
    _isOn = _toggle->IsOn();
    GetNode()->Rect()->SetAnchoredPosition(Place());
}

void ToggleKnob::OnUpdate() {
    constexpr float Seconds = 0.16f;
    if (!_toggle || _toggle->IsOn() == _isOn) return;
    _isOn = _toggle->IsOn();
    if (_move) _move->Destroy();
    _move = AnchorTo(*GetNode()->Rect(), Place(), Seconds, EasingEquations::EaseOutCubic);
}

}  // namespace atlas
