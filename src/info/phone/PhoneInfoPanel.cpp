/*
 * Ties a panel's visibility to a flag of the interface state. The tap handlers do not hide the
 * panel themselves: they ask the state to change, and the follower of the flag then hides panel
 * and blocker together. While the panel is open, taps reported by the touch manager count like
 * taps on the blocker.
 */
#include "info/phone/PhoneInfoPanel.h"

#include "engine/ui/Button.h"
#include "info/phone/PhoneInfoPanelContentController.h"
#include "interaction/touch/TouchManager.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(PhoneInfoPanel);

void PhoneInfoPanel::Initialize() {
    FollowFlag(this, UIFlag::IsPhoneSelectInfoOpen, [this](bool isOpen) { SetOpen(isOpen); });
    BindClick(_noInfoButton, this, &PhoneInfoPanel::ClickOnNoInfo);
    BindClick(_blockerButton, this, &PhoneInfoPanel::ClickOnBlockerButton);
}

void PhoneInfoPanel::SetOpen(bool isOpen) {
    SetShown(isOpen);
    SetActive(_blockerButton, isOpen);
    TouchManager& touches = TouchManager::Instance();
    // Removed before anything is added, so that a repeated opening cannot register the same
    // handler twice, and closing leaves none behind.
    touches.OnObjectClickedListener.RemoveAllOf(this);
    touches.OnOutsideObjectClickedListener.RemoveAllOf(this);
    if (!isOpen) return;
    touches.OnObjectClickedListener.Add(this, &PhoneInfoPanel::ClickOnBlockerButton);
    touches.OnOutsideObjectClickedListener.Add(this, &PhoneInfoPanel::ClickOnBlockerButton);
}

void PhoneInfoPanel::ClickOnBlockerButton() {
    UIStateManager& states = UIStateManager::Instance();
    // The button that opens the menu makes the same call, so a tap that arrives after closing must
    // not get through to it.
    if (states.CurrentState().IsPhoneSelectInfoOpen()) states.ClickedOnPhoneSelectInfoButton();
}

void PhoneInfoPanel::ClickOnNoInfo() {
    PhoneInfoPanelContentController::Leave();
    ClickOnBlockerButton();
}

}  // namespace atlas
