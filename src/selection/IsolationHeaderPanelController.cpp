#include "selection/IsolationHeaderPanelController.h"

#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/model/BodyModelManager.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "selection/SelectPanelController.h"
#include "state/UIStateManager.h"
#include "ui/panels/PanelOfLayout.h"

namespace atlas {

REGISTER_CLASS(IsolationHeaderPanelController);
REGISTER_CLASS(PhoneIsolationHeaderPanelController);

IsolationHeaderPanelController* IsolationHeaderPanelController::Instance() {
    return PanelOfLayout<IsolationHeaderPanelController>();
}

void IsolationHeaderPanelController::Initialize() {
    if (ExitButton)
        ExitButton->OnClick.Add(this, [] {
            if (SelectPanelController* panel = SelectPanelController::Instance()) panel->OnIsolateClick();
        });
    UIStateManager::Instance().OnSelectionChangedHandler.Add(
        this, [this](const DeltaState&) { Follow(UIStateManager::Instance().CurrentState()); });
}

void IsolationHeaderPanelController::Follow(const UIState& state) {
    const bool isWanted =
        state.IsSelectedPanelOpened() && !state.IsGlobalSearchOpened() && state.BodySelectionState()->IsIsolationMode();
    if (isWanted) {
        ResetToggle();
        ShowPanel();
    } else {
        ClosePanel();
    }
}

void IsolationHeaderPanelController::ResetToggle() {
    if (!_highlightToggle) return;
    _highlightToggle->OnValueChanged.RemoveAllListeners();
    _highlightToggle->SetIsOn(false);
    _highlightToggle->OnValueChanged.Add(this, &IsolationHeaderPanelController::OnHighlightToggleValueChanged);
}

void IsolationHeaderPanelController::OnHighlightToggleValueChanged(bool value) {
    const ModelObjectList selected = BodyModelManager::Instance().SelectedObjects();
    for (const ModelObjectPtr& object : selected)
        object->SetSelectionType(ModelObjectMaterialSetter::Instance(),
                                 value ? SelectionType::Selected : SelectionType::Default);
}

void PhoneIsolationHeaderPanelController::Follow(const UIState& state) {
    if (std::exchange(_isOpen, state.IsPhoneIsolationOpen()) == _isOpen) return;
    if (_isOpen) {
        ResetToggle();
        ShowPanel();
    } else {
        ClosePanel();
    }
}

}  // namespace atlas
