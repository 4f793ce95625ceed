#include "info/phone/PhoneSelectPanelController.h"

#include "body/model/BodyModelManager.h"
#include "engine/base/Log.h"
#include "engine/ui/Button.h"
#include "info/InfoPanelContentController.h"
#include "info/phone/PhoneInfoContentPanel.h"
#include "info/phone/PhoneInfoPanel.h"
#include "info/phone/PhoneInfoPanelContentController.h"
#include "state/UIStateManager.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(PhoneSelectPanelController);

void PhoneSelectPanelController::Initialize() {
    if (std::exchange(_initialized, true)) return;
    if (_selectInfoPanel)
        _selectInfoPanel->Initialize();
    else
        engine::LogError("SelectInfoPanel has to be assigend in PhoneSelectPanelController");
    if (_infoContentPanel)
        _infoContentPanel->Initialize();
    else
        engine::LogError("Info content panel has to be assigend in PhoneSelectPanelController");
    BindClick(_infoButton, this, [] { UIStateManager::Instance().ClickedOnPhoneSelectInfoButton(); });
    BindClick(CloseButton, this, &PhoneSelectPanelController::Close);
    UIStateManager::Instance().OnSelectionChangedHandler.Add(this, &PhoneSelectPanelController::Follow);
}

// The page belongs to the structure, and so does the isolation that a page of parts has begun.
void PhoneSelectPanelController::Close() {
    PhoneInfoPanelContentController::Leave();
    StepBack();
}

void PhoneSelectPanelController::Follow(const DeltaState& change) {
    const UIState& state = UIStateManager::Instance().CurrentState();
    SetMarked(_infoButton, state.IsPhoneSelectInfoOpen());
    if (!state.IsSelectedPanelOpened()) {
        ClosePanel([this] { _infoPanelContentController->Close(); });
        return;
    }
    ShowPanel();
    if (!NeedsRefresh(change)) return;
    const SkeletalPartPtr part = PartThatStays(change);
    singleSelectController->Show(BodyModelManager::Instance().GetCurrentlySelectedObjects(),
                                 InfoPanelContentType::Unknown, !change.OldState.IsSelectedPanelOpened());
    if (part) _infoPanelContentController->PartsPage()->Select(PartOnSide(part), false);
}

// Showing a page anew takes its part off the bone. The search, say, has only covered both.
SkeletalPartPtr PhoneSelectPanelController::PartThatStays(const DeltaState& change) {
    const ModelObjectList& selected = BodyModelManager::Instance().SelectedObjects();
    const bool isSameScene = change.OldState.BodySelectionState() == change.NewState.BodySelectionState();
    const bool isAlone = BodyModelManager::Instance().IsIsolationMode() && selected.size() == 1;
    const bool stays = isSameScene && isAlone && !change.NewState.IsPhoneInfoContentOpen();
    return stays ? selected.front()->SpecialTypeSkeletalHierarchyPart() : nullptr;
}

// A page that stays open on the same structure is left as the user has it.
bool PhoneSelectPanelController::NeedsRefresh(const DeltaState& change) {
    const BodyModelManager& body = BodyModelManager::Instance();
    const ModelObjectList& selection = body.GetCurrentlySelectedObjects();
    const ModelObjectPtr last = selection.empty() ? nullptr : selection.back();
    const bool isSameObject = std::exchange(_previousSelected, last).lock() == last && last;
    const bool isSameView = std::exchange(_wasIsolated, body.IsIsolationMode()) == body.IsIsolationMode();
    const bool wasOpen = change.OldState.IsPhoneInfoContentOpen(), isOpen = change.NewState.IsPhoneInfoContentOpen();
    const bool isForChooser = change.OldState.IsPhoneSelectInfoOpen() != change.NewState.IsPhoneSelectInfoOpen();
    if (!wasOpen && (isOpen || !isForChooser)) return true;
    // Showing a page anew takes its part off the bone, which stays named while no page is open.
    const bool isKept = isOpen || (body.IsIsolationMode() && last && last->SpecialTypeSkeletalHierarchyPart());
    return !isKept || !isSameObject || !isSameView;
}

}  // namespace atlas
