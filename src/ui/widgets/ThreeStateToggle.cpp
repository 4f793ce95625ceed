/*
 * Keeps a number and its toggles in step: a press turns 1 into 2 and other values into 1, sets the
 * linked ones to 0 and raises the event last, so that listeners find those already reset.
 */
#include "ui/widgets/ThreeStateToggle.h"

#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"

namespace atlas {

REGISTER_CLASS(ThreeStateToggle);

void ThreeStateToggle::OnCreated() {
    if (_button) _button->OnClick.Add(this, &ThreeStateToggle::OnPressed);
    CurrentValue();
}

// The last toggle that is on wins; with none on, the stored value stays.
int ThreeStateToggle::CurrentValue() {
    for (std::size_t i = 0; i < _toggles.size(); ++i)
        if (_toggles[i] && _toggles[i]->IsOn()) _currentValue = static_cast<int>(i);
    return _currentValue;
}

void ThreeStateToggle::SetCurrentValue(int value) {
    _currentValue = value;
    // A negative value becomes a huge index and fails the check like one past the end.
    const auto index = static_cast<std::size_t>(value);
    if (index < _toggles.size() && _toggles[index]) _toggles[index]->SetIsOn(true);
}

void ThreeStateToggle::OnPressed() {
    SetCurrentValue(_currentValue == 1 ? 2 : 1);
    for (const auto& other : _other)
        if (other) other->SetCurrentValue(0);
    OnValueChanged.Raise(_currentValue);
}

bool ThreeStateToggle::Interactable() const { return _button && _button->Interactable(); }
void ThreeStateToggle::SetInteractable(bool interactable) {
    if (_button) _button->SetInteractable(interactable);
}

}  // namespace atlas
