#include "menus/MenuController.h"

#include "common/GlobalState.h"
#include "common/LocalizationManager.h"
#include "interaction/SceneCommands.h"
#include "menus/MainMenuPanel.h"
#include "state/UIStateManager.h"
#include "ui/dialogs/ModalDialogPanel.h"
#include "ui/panels/PanelOfLayout.h"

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
    const auto message = LocalizationManager::Instance().Get("Home_ModalDialog_Message");
    if (ModalDialogPanel* dialog = ModalDialogPanel::Instance())
        dialog->ShowQuestion(message.value_or(""), [] { SceneCommands::ResetAllEnvironment(); });
}

void MenuController::OnUndo() { SceneCommands::DoUndo(); }
void MenuController::OnRedo() { SceneCommands::DoRedo(); }

}  // namespace atlas
