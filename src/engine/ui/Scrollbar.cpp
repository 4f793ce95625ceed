/*
 * Turns a value and a handle size, both 0 to 1, into the handle's place on its track, and pointer
 * positions back into a value. Both setters pass through Store, which clamps and redraws; the
 * event follows only when SetValue changed the stored value.
 */
#include "engine/ui/Scrollbar.h"

namespace engine {

REGISTER_CLASS(Scrollbar);

bool Scrollbar::Store(float value) {
    const bool isNew = std::exchange(_value, Clamp01(value)) != Clamp01(value);
    ShowValue();
    return isNew;
}

void Scrollbar::SetValue(float value) {
    if (Store(value)) OnValueChanged.Raise(_value);
}

void Scrollbar::SetValueSilently(float value) { Store(value); }

void Scrollbar::SetHandleSize(float size) {
    _size = Clamp01(size);
    ShowValue();
}

void Scrollbar::ShowValue() {
    const float start = _value * (1 - _size);
    SliderTrack::Cover(_handle, _direction, start, start + _size);
}

void Scrollbar::OnEnabled() {
    Selectable::OnEnabled();
    ShowValue();
}

void Scrollbar::OnPointerDown(const PointerData& data) {
    Selectable::OnPointerDown(data);
    if (data.button != PointerButton::Left || !IsInteractable()) return;
    _track.Grab(_handle, data.position);
    MoveTo(data.position);
}

void Scrollbar::OnDrag(const PointerData& data) {
    if (data.button == PointerButton::Left && IsInteractable()) MoveTo(data.position);
}

void Scrollbar::MoveTo(Vector2 screenPoint) {
    const auto center = _track.CenterAt(_handle, _direction, screenPoint);
    // The handle's centre can only run from half its size to one minus that: with size 0.2, centre
    // 0.9 gives (0.9 - 0.1) / 0.8 = 1. A full-size handle has no way to go and would divide by
    // zero.
    if (center && _size < 1) SetValue((*center - _size / 2) / (1 - _size));
}

}  // namespace engine
