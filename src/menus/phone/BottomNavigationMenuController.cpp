/*
 * Shows the bar while its state flag holds and reports a tap on its button to UIStateManager,
 * which decides what becomes of the main menu.
 */
#include "menus/phone/BottomNavigationMenuController.h"

#include "engine/ui/Button.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(BottomNavigationMenuController);

void BottomNavigationMenuController::Initialize() {
    BindClick(_mainMenuButton, this, [] { UIStateManager::Instance().ClickedOnMainMenu(); });
    ShowWhile(this, UIFlag::IsBottomNavigationOpened);
}

}  // namespace atlas
