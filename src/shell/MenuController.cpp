#include "shell/MenuController.h"

#include "common/GlobalState.h"
#include "common/LocalizationManager.h"
#include "shell/ControllerReferenceHolder.h"
#include "shell/MainMenuPanel.h"
#include "state/UIStateManager.h"
#include "ui/ModalDialogPanel.h"

namespace atlas {

REGISTER_CLASS(MenuController);

MenuController* MenuController::Instance() { return PanelOfLayout<MenuController>(); }

void MenuController::Initialize() {
    if (MainMenuPanel) MainMenuPanel->Setup();
    UIStateManager::Instance().OnSelectionChangedHandler.Add(this, &MenuController::OnStateChanged);
}

// On phones the bar gives way to whatever covers the top of the screen.
void MenuController::OnStateChanged(const DeltaState&) {
    if (!MainMenuPanel) return;
    const UIState& state = UIStateManager::Instance().CurrentState();
    if (GlobalState::IsPhone() ? state.IsPhoneTopButtonsOpen() : state.IsMainMenuOpened())
        MainMenuPanel->ShowPanel();
    else
        MainMenuPanel->ClosePanel();
}

void MenuController::OnHome() {
    const auto message = LocalizationManager::Instance().Get("Home_ModalDialog_Message");
    if (ModalDialogPanel* dialog = ModalDialogPanel::Instance())
        dialog->ShowQuestion(message.value_or(""), [] { GlobalState::Instance()->ResetAllEnvironment(); });
}

void MenuController::OnUndo() { GlobalState::Instance()->DoUndo(); }
void MenuController::OnRedo() { GlobalState::Instance()->DoRedo(); }

}  // namespace atlas
