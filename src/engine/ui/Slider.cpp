/*
 * Keeps a value inside a range and shows it through the fill and the handle. Every change of the
 * value goes through Store, which applies range and rounding before comparing, so an event is
 * raised only for a real difference.
 */
#include "engine/ui/Slider.h"

namespace engine {

REGISTER_CLASS(Slider);

float Slider::Allowed(float value) const {
    if (_wholeNumbers) value = Round(value);
    // The upper bound is never below the lower, which std::clamp requires: a range from 5 to 3
    // yields 5.
    return std::clamp(value, _minValue, std::max(_minValue, _maxValue));
}

bool Slider::Store(float value) {
    value = Allowed(value);
    const bool isNew = value != _value;
    _value = value;
    ShowValue();
    return isNew;
}

void Slider::SetValue(float value) {
    if (Store(value)) OnValueChanged.Raise(_value);
}

void Slider::SetValueSilently(float value) { Store(value); }

float Slider::NormalizedValue() const {
    // An empty range counts as 0 instead of dividing by zero.
    return _maxValue > _minValue ? Clamp01((_value - _minValue) / (_maxValue - _minValue)) : 0;
}

void Slider::SetNormalizedValue(float value) { SetValue(Lerp(_minValue, _maxValue, value)); }

void Slider::SetRange(float min, float max) {
    _minValue = min;
    _maxValue = max;
    // Applies the new range to the old value: 8 becomes 5 in a range of 0 to 5 and raises the
    // event, while 3 stays and is only redrawn at its new place.
    SetValue(_value);
}

void Slider::SetWholeNumbers(bool whole) {
    _wholeNumbers = whole;
    SetValue(_value);
}

void Slider::ShowValue() {
    const float place = NormalizedValue();
    SliderTrack::Cover(_fill, _direction, 0, place);
    SliderTrack::Cover(_handle, _direction, place, place);
}

void Slider::OnEnabled() {
    Selectable::OnEnabled();
    // Fits the stored value to the range and draws it without telling listeners.
    SetValueSilently(_value);
}

void Slider::OnPointerDown(const PointerData& data) {
    Selectable::OnPointerDown(data);
    if (data.button != PointerButton::Left || !IsInteractable()) return;
    _track.Grab(_handle, data.position);
    MoveTo(data.position);
}

void Slider::OnDrag(const PointerData& data) {
    if (data.button == PointerButton::Left && IsInteractable()) MoveTo(data.position);
}

void Slider::MoveTo(Vector2 screenPoint) {
    if (const auto place = _track.CenterAt(MovedPart(), _direction, screenPoint)) SetNormalizedValue(*place);
}

}  // namespace engine
