/*
 * Shows the list while the state says that it is open. The close button, the escape key and the
 * shortcut event all go through the state manager, and the follower set up in Initialize is what
 * switches the node.
 */
#include "help/ShortcutsPanel.h"

#include "common/UserManager.h"
#include "engine/ui/Button.h"
#include "interaction/EscapeKey.h"
#include "interaction/KeyboardShortcutsController.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(ShortcutsPanel);

void ShortcutsPanel::Initialize() {
    const auto close = [] { UIStateManager::Instance().ClickedOnShortcutsPanelOpen(); };
    BindClick(_closeButton, this, close);
    HandleEscape(this, close);  // or the key would close what lies behind the list
    // Decided once, here; the rows don't follow a later change of user.
    for (engine::Node* row : _administratorRows) SetActive(row, UserManager::IsCurrentUserAdmin());
    FollowState(this, [this](const UIState& state) { GetNode()->SetActive(state.IsShortcutsPanelOpen()); });
    KeyboardShortcutsController::OnShortcutsOpen.Add(this,
                                                     &ShortcutsPanel::KeyboardShortcutsController_OnShortcutsOpen);
}

void ShortcutsPanel::KeyboardShortcutsController_OnShortcutsOpen() {
    UIStateManager& manager = UIStateManager::Instance();
    // The same call also closes the list, so without this check the shortcut would close an open
    // one.
    if (!manager.CurrentState().IsShortcutsPanelOpen()) manager.ClickedOnShortcutsPanelOpen();
}

}  // namespace atlas
