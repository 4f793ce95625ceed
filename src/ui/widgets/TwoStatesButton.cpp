/*
 * Shows one of two nodes and hides the other, remembering which, and passes on whether the button
 * can be pressed.
 */
#include "ui/widgets/TwoStatesButton.h"

namespace atlas {

REGISTER_CLASS(TwoStatesButton);

void TwoStatesButton::Switch(bool isOn) {
    _isOn = isOn;
    if (onObject) onObject->SetActive(isOn);
    if (offObject) offObject->SetActive(!isOn);
}

void TwoStatesButton::SwitchInteractable(bool isOn) {
    if (button) button->SetInteractable(isOn);
}

}  // namespace atlas
