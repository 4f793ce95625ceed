/*
 * Puts an open flag in front of the show and close moves, so that repeated calls stop here.
 */
#include "ui/panels/PhoneSubpanel.h"

namespace atlas {

REGISTER_CLASS(PhoneSubpanel);
REGISTER_CLASS(PhoneMultipleStateSubpanel);

void PhoneSubpanel::Open(Callback onFinished) {
    // The flag is up before the move starts, so a callback that runs at once already sees the
    // panel open.
    if (!std::exchange(_isOpen, true)) ShowPanel(std::move(onFinished));
}

void PhoneSubpanel::Close(Callback onFinished) {
    if (std::exchange(_isOpen, false)) ClosePanel(std::move(onFinished));
}

void PhoneMultipleStateSubpanel::Open(Callback onFinished) {
    if (!std::exchange(_isOpen, true)) ShowPanel(std::move(onFinished));
}

// Does not test the flag, so that another openState gets through while the panel is open.
bool PhoneMultipleStateSubpanel::Open(UIAnimationState openState, Callback onFinished) {
    _isOpen = true;
    ShowPanel(openState, std::move(onFinished));
    return true;
}

void PhoneMultipleStateSubpanel::Close(Callback onFinished) {
    if (std::exchange(_isOpen, false)) ClosePanel(std::move(onFinished));
}

}  // namespace atlas
