/*
 * Connects the buttons of the main menu with the commands they start. Setup binds them all once,
 * and the handlers look up the shared controllers at the time of the click.
 */
#include "menus/MainMenuPanel.h"

#include "admin/AdminPanel.h"
#include "common/UserManager.h"
#include "engine/ui/Button.h"
#include "interaction/SceneCommands.h"
#include "menus/MenuController.h"
#include "menus/MenuEntries.h"
#include "state/UIStateManager.h"
#include "ui/theme/ButtonDecorator.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(MainMenuPanel);

void MainMenuPanel::Setup(Callback onToolsClicked) {
    // The callback is captured by value, so it outlives the call to Setup.
    BindClick(ToolsButton, this, [onToolsClicked] { OnToolsButton(onToolsClicked); });
    BindClick(SettingsButton, this, &MainMenuPanel::ToggleAdminPanel);
    BindClick(LearningButton, this, &MenuEntries::Learning);
    BindClick(StylesButton, this, &MenuEntries::Styles);
    BindClick(BookmarksButton, this, &MenuEntries::EPosters);
    BindClick(_undoButton, this, &SceneCommands::DoUndo);
    BindClick(_homeButton, this, [] { MenuController::Instance()->ResetScene(); });
    BindClick(_shortcutsButton, this, &MenuEntries::SaveView);
    BindClick(_ePostersSaveButton, this, &MenuEntries::SaveView);
    BindClick(_moreMenuButton, this, [] { UIStateManager::Instance().ClickedOnMoreMenu(); });
    // Switches the button's parent node, so whatever else is under that node is hidden from users
    // who are not admins as well.
    if (SettingsButton) SettingsButton->GetNode()->Parent()->SetActive(UserManager::IsCurrentUserAdmin());
}

void MainMenuPanel::OnToolsButton(const Callback& onToolsClicked) {
    // Setup may be given an empty callback, and calling an empty std::function would throw.
    if (onToolsClicked) onToolsClicked();
}

bool MainMenuPanel::ShowPanel() {
    ButtonDecorator::Enable(_ePostersSaveButton, true);
    return PanelController::ShowPanel();
}

void MainMenuPanel::ToggleAdminPanel() {
    // Without an admin panel the click does nothing.
    if (AdminPanel* panel = AdminPanel::Instance()) panel->TogglePanel();
}

}  // namespace atlas
