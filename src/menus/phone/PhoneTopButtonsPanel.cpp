/*
 * Turns the clicks of three buttons into changes of the interface state, and opens or closes the
 * panel as that state says.
 */
#include "menus/phone/PhoneTopButtonsPanel.h"

#include "engine/ui/Button.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(PhoneTopButtonsPanel);

void PhoneTopButtonsPanel::Initialize() {
    BindClick(_mainMenuButton, this, [] { UIStateManager::Instance().ClickedOnMainMenu(); });
    BindClick(_moreMenuButton, this, [] { UIStateManager::Instance().ClickedOnPhoneMorePanelButton(); });
    BindClick(searchButton, this, [] { UIStateManager::Instance().ChangeGlobalSearchOpened(true); });
    FollowState(this, [this](const UIState& state) { Follow(state); });
}

void PhoneTopButtonsPanel::Follow(const UIState& state) {
    // The exchange stores the new value and returns the old one, so a state that changes nothing
    // here ends at once. As _isOpen begins as true, a first state that is open starts no
    // animation.
    if (std::exchange(_isOpen, state.IsPhoneTopButtonsOpen()) == state.IsPhoneTopButtonsOpen()) return;
    if (_isOpen)
        ShowPanel(state.IsSelectedPanelOpened() ? UIAnimationState::openState2 : UIAnimationState::openState1);
    else
        ClosePanel();
}

}  // namespace atlas
