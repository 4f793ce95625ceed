/*
 * Runs the page by handing the work to its parts: _list holds and draws the structures, _tools
 * works the frame. The close button only asks UIStateManager for a change of state; the page
 * itself is ended through Close, which puts the tools away.
 */
#include "selection/multiple/MultipleSelectController.h"

#include "engine/ui/Button.h"
#include "selection/multiple/MultipleSelectList.h"
#include "selection/multiple/MultipleSelectTools.h"
#include "state/UIStateManager.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(MultipleSelectController);

void MultipleSelectController::OnCreated() {
    _tools->Initialize();
    _list->Initialize();
    BindClick(CloseButton, this, [] { UIStateManager::Instance().ChangeMultiSelectionPanelState(false); });
}

void MultipleSelectController::Show(const ModelObjectList& modelObjects, InfoPanelContentType, bool) {
    EnsureCreated();
    _isOpen = true;
    ShowPanel();
    _list->Show(modelObjects);
}

void MultipleSelectController::Render() { _list->Render(); }

void MultipleSelectController::Select(const PartOnSide&, bool) { throw std::logic_error(TakesNoParts); }

// When the select panel waits to leave with it, it stays in sight; otherwise another page takes its place.
void MultipleSelectController::Close(std::function<void()> onClosed) {
    if (!onClosed) ClosePanel();
    // A page that is not open stops here, so its onClosed is not called and the tools are put away
    // once per opening.
    if (!std::exchange(_isOpen, false)) return;
    _tools->PutAway();
    if (onClosed) onClosed();
}

ModelObjectList MultipleSelectController::GetModelObjects() const { return _list->ModelObjects(); }

}  // namespace atlas
