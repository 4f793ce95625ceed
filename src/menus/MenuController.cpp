/*
 * Connects the three menu panels to their clicks once and then lets the interface state decide
 * which of them is shown. A click only changes UIStateManager; the new state comes back through
 * Follow, which shows or closes the panels. Going home runs from OnHome through StartOver, which
 * asks, to ResetScene, which acts. Initialize uses the three panels without a null check, so they
 * must be bound before it runs.
 */
#include "menus/MenuController.h"

#include "common/LocalizationManager.h"
#include "common/Tracking.h"
#include "interaction/KeyboardShortcutsController.h"
#include "interaction/SceneCommands.h"
#include "menus/MenuEntries.h"
#include "menus/ToolActions.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/dialogs/ModalDialogPanel.h"
#include "ui/panels/PanelOfLayout.h"

namespace atlas {

REGISTER_CLASS(MenuController);

MenuController* MenuController::Instance() { return PanelOfLayout<MenuController>(); }

void MenuController::Initialize() {
    MainMenuPanel->Setup([] { UIStateManager::Instance().ClickedOnMenuSubtools(); });
    SubtoolsPanel->Setup([] { UIStateManager::Instance().ClickedOnMainMenu(); });
    moreMenuPanel->Initialize();
    if (ToolActions* tools = ToolActions::Instance()) tools->Setup();
    FollowState(this, [this](const UIState& state) { Follow(state); });
    BindKey(KeyboardShortcutsController::OnPenOpen, &MenuEntries::Pen);
    BindKey(KeyboardShortcutsController::OnLabelsOpen, &MenuEntries::Labels);
}

// Tells all three panels where they stand, changed or not, so their ShowPanel and ClosePanel must
// bear being called again in the same position.
void MenuController::Follow(const UIState& state) {
    state.IsMainMenuOpened() ? MainMenuPanel->ShowPanel() : MainMenuPanel->ClosePanel();
    state.IsSubtoolsOpened() ? SubtoolsPanel->ShowPanel() : SubtoolsPanel->ClosePanel();
    state.IsMoreMenuOpen() ? moreMenuPanel->ShowPanel() : moreMenuPanel->ClosePanel();
}

void MenuController::BindKey(engine::Event<>& key, void (*entry)()) {
    key.Add(this, [entry] {
        // The state is read when the key is pressed, not when it is bound; with neither the menu
        // bar nor the tools open, the key does nothing.
        const UIState& state = UIStateManager::Instance().CurrentState();
        if (state.IsMainMenuOpened() || state.IsSubtoolsOpened()) entry();
    });
}

void MenuController::OnHome() { StartOver({}); }

// Runs then after the reset, so it finds the scene already cleared. It may be empty, as OnHome
// passes it. Without a dialog nobody can be asked, so neither the reset nor then takes place.
void MenuController::StartOver(std::function<void()> then) {
    ModalDialogPanel* dialog = ModalDialogPanel::Instance();
    if (!dialog) return;
    dialog->ShowQuestion(Localized("Home_ModalDialog_Message"), [this, then = std::move(then)] {
        ResetScene();
        if (then) then();
    });
}

void MenuController::ResetScene() {
    SceneCommands::ResetAllEnvironment();
    // It stood where the selection had left it.
    if (UIStateManager::Instance().CurrentState().IsPhoneMorePanelOpen())
        UIStateManager::Instance().ClickedOnPhoneMorePanelButton();
    // Stores emptied wholesale do not announce it, so the badge has to be refreshed by hand, and
    // only after the reset.
    if (ToolActions* tools = ToolActions::Instance()) tools->UpdateToolsNotification();
}

void MenuController::OnUndo() { SceneCommands::DoUndo(); }
void MenuController::OnRedo() { SceneCommands::DoRedo(); }

void MenuController::OnSearchClicked() {
    SendAnalyticsEvent("Search Menu Opened");
    UIStateManager::Instance().ChangeGlobalSearchOpened(true);
}

void MenuController::OnMultipleSelectionClicked() {
    UIStateManager& manager = UIStateManager::Instance();
    manager.ChangeMultiSelectionPanelState(!manager.CurrentState().IsMultiSelectPanelOpened());
}

void MenuController::OnBookmarksClicked() { MenuEntries::EPosters(); }
void MenuController::OnAboutClicked() { MenuEntries::About(); }

}  // namespace atlas
