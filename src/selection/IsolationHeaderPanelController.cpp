/*
 * Opens a header while an isolation runs and closes it afterwards. Initialize subscribes to
 * selection changes, and each change goes through the virtual Follow, where the phone's class puts
 * its own rule in place of the general one. The toggle works both ways: RenderToggle reads it from
 * the isolated structures, and a user's switch writes the mark to the selected ones.
 */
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
    // The same command starts and ends an isolation. Pressed while one runs, it ends it.
    if (ExitButton)
        ExitButton->OnClick.Add(this, [] {
            if (SelectPanelController* panel = SelectPanelController::Instance()) panel->OnIsolateClick();
        });
    if (_highlightToggle)
        _highlightToggle->OnValueChanged.Add(this, &IsolationHeaderPanelController::OnHighlightToggleValueChanged);
    UIStateManager::Instance().OnSelectionChangedHandler.Add(
        this, [this](const DeltaState&) { Follow(UIStateManager::Instance().CurrentState()); });
}

void IsolationHeaderPanelController::Follow(const UIState& state) {
    const bool isWanted =
        state.IsSelectedPanelOpened() && !state.IsGlobalSearchOpened() && state.BodySelectionState()->IsIsolationMode();
    if (isWanted) {
        RenderToggle();
        ShowPanel();
    } else {
        ClosePanel();
    }
}

void IsolationHeaderPanelController::RenderToggle() {
    const ModelObjectList& isolated = BodyModelManager::Instance().IsolatedObjects();
    // One selected structure among the isolated ones is enough; with none isolated it is off.
    if (_highlightToggle)
        _highlightToggle->SetIsOnSilently(std::ranges::any_of(isolated, std::mem_fn(&ModelObject::IsSelected)));
}

void IsolationHeaderPanelController::OnHighlightToggleValueChanged(bool value) {
    // A copy, so the loop does not depend on the body model's list while the types change.
    const ModelObjectList selected = BodyModelManager::Instance().SelectedObjects();
    // The old mark comes off first, so the rest of the type stays as it was.
    for (const ModelObjectPtr& object : selected)
        object->SetSelectionType(ModelObjectMaterialSetter::Instance(),
                                 WithMark(WithoutMark(object->GetSelectionType()), value));
}

void PhoneIsolationHeaderPanelController::Follow(const UIState& state) {
    // The exchange stores the new answer and returns the old one. From closed to open shows the
    // panel; from open to open only renews the toggle.
    const bool wasOpen = std::exchange(_isOpen, state.IsPhoneIsolationOpen());
    if (_isOpen) RenderToggle();
    if (_isOpen == wasOpen) return;
    if (_isOpen)
        ShowPanel();
    else
        ClosePanel();
}

}  // namespace atlas
