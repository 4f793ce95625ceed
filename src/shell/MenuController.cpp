/*
 * Shows or hides the main menu panel as the interface changes, and passes home, undo and redo on
 * to GlobalState. Initialize sets up the panel's buttons and subscribes to UIStateManager; from
 * then on OnStateChanged decides from the whole current state, not from the delta it is handed.
 */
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

// On phones the bar gives way to whatever covers the screen. An isolation has its own way back.
void MenuController::OnStateChanged(const DeltaState&) {
    if (!MainMenuPanel) return;
    const UIState& state = UIStateManager::Instance().CurrentState();
    const bool isWanted = GlobalState::IsPhone() ? state.IsPhoneTopButtonsOpen() : state.IsMainMenuOpened();
    if (isWanted && !state.BodySelectionState()->IsIsolationMode())
        MainMenuPanel->ShowPanel();
    else
        MainMenuPanel->ClosePanel();
}

void MenuController::OnHome() {
    // A missing text gives a question without words. Without a dialog in the scene nothing is
    // reset, since the reset only happens in the dialog's callback.
    const auto message = LocalizationManager::Instance().Get("Home_ModalDialog_Message");
    if (ModalDialogPanel* dialog = ModalDialogPanel::Instance())
        dialog->ShowQuestion(message.value_or(""), [] { GlobalState::Instance()->ResetAllEnvironment(); });
}

void MenuController::OnUndo() { GlobalState::Instance()->DoUndo(); }
void MenuController::OnRedo() { GlobalState::Instance()->DoRedo(); }

}  // namespace atlas
