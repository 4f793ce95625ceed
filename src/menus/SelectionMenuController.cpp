/*
 * Binds the command buttons and follows the interface state, which both shows the menu and sets
 * the marks on its buttons. Multiple selection, undo, Home and search go to MenuController;
 * history goes directly to UIStateManager.
 */
#include "menus/SelectionMenuController.h"

#include "engine/ui/Button.h"
#include "menus/MenuController.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(SelectionMenuController);

void SelectionMenuController::OnStart() {
    // The controller of a layout that is not in use stays unbound and follows no state.
    if (IsInLayoutInUse(*this)) Initialize();
}

void SelectionMenuController::Initialize() {
    MenuController* menu = MenuController::Instance();
    BindClick(MultipleButton, menu, &MenuController::OnMultipleSelectionClicked);
    BindClick(UndoButton, menu, &MenuController::OnUndo);
    BindClick(HistoryButton, this, [] { UIStateManager::Instance().ClickedOnHistoryButton(); });
    BindClick(HomeButton, menu, &MenuController::OnHome);
    BindClick(SearchButton, menu, &MenuController::OnSearchClicked);
    FollowState(this, [this](const UIState& state) {
        SetShown(state.IsSelectionMenuOpened());
        // Marks are not kept up while the menu is hidden; the state that shows it again also
        // renders them.
        if (state.IsSelectionMenuOpened()) Render(state);
    });
}

void SelectionMenuController::Render(const UIState& state) {
    SetMarked(MultipleButton, state.IsMultiSelectPanelOpened());
    SetMarked(HistoryButton, state.IsHistoryOpened());
}

}  // namespace atlas
