#include "help/ShortcutsPanel.h"

#include "engine/ui/Button.h"
#include "interaction/KeyboardShortcutsController.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(ShortcutsPanel);

void ShortcutsPanel::Initialize() {
    BindClick(_closeButton, this, [] { UIStateManager::Instance().ClickedOnShortcutsPanelOpen(); });
    FollowState(this, [this](const UIState& state) { GetNode()->SetActive(state.IsShortcutsPanelOpen()); });
    KeyboardShortcutsController::OnShortcutsOpen.Add(this,
                                                     &ShortcutsPanel::KeyboardShortcutsController_OnShortcutsOpen);
}

void ShortcutsPanel::KeyboardShortcutsController_OnShortcutsOpen() {
    UIStateManager& manager = UIStateManager::Instance();
    if (!manager.CurrentState().IsShortcutsPanelOpen()) manager.ClickedOnShortcutsPanelOpen();
}

}  // namespace atlas
