#include "learning/hosts/PhoneLearningPanelController.h"

#include "body/model/BodyModelManager.h"
#include "learning/hosts/LearningCore.h"
#include "state/UIStateManager.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(PhoneLearningView);
REGISTER_CLASS(PhoneLearningPanelController);

void PhoneLearningPanelController::Initialize() {
    BindClick(_visibilityButton->button, this, &PhoneLearningPanelController::OnVisibilityButton);
    LearningCore& core = *Get<LearningCore>();
    core.OnShown.Add(this, [this](bool isShown) { isShown ? ShowPanels() : ClosePanels(); });
    core.OnSwitchView.Add(this, &PhoneLearningPanelController::OnVisibilityButton);
    core.OnLowerView.Add(this, [this] {
        if (_isContentVisible) OnVisibilityButton();
    });
    core.Initialize();
    UIStateManager::Instance().OnSelectionChangedHandler.Add(
        this, [this](const DeltaState& change) { KeepInSight(change.OldState, change.NewState); });
}

// After an isolation the structure is among others again, where the raised page may cover it, or the lowered one leaves
// more room than there was before.
void PhoneLearningPanelController::KeepInSight(const UIState& before, const UIState& now) {
    const auto isIsolated = [](const UIState& state) {
        return state.BodySelectionState() && state.BodySelectionState()->IsIsolationMode();
    };
    if (!_learningViewPanel->IsOpen() || !isIsolated(before) || isIsolated(now)) return;
    _isContentVisible ? _way.Make(now.BodySelectionState()->Selected()) : _way.End();
}

void PhoneLearningPanelController::ShowPanels() {
    _headerPanel->Open();
    _isolationButtonPanel->Open();
    ShowContent(true);
    if (BodyModelManager::Instance().SelectedObjects().empty()) _way.Make({});  // else the chapter is framed
}

void PhoneLearningPanelController::ClosePanels() {
    _way.End();
    _learningViewPanel->Close();
    _headerPanel->Close();
    _isolationButtonPanel->Close();
}

// The raised page keeps in sight what it speaks of, or what there is to select; who lowers it gets his view back.
void PhoneLearningPanelController::OnVisibilityButton() {
    ShowContent(!_isContentVisible);
    _isContentVisible ? _way.Make(BodyModelManager::Instance().SelectedObjects()) : _way.End();
}

void PhoneLearningPanelController::ShowContent(bool isVisible) {
    _isContentVisible = isVisible;
    _learningViewPanel->Open(isVisible ? UIAnimationState::openState2 : UIAnimationState::openState1);
    _visibilityButton->Switch(!isVisible);
}

engine::Vector2 PhoneLearningPanelController::CoveredSize() const {
    return _isContentVisible ? _learningViewPanel->UISize() : engine::Vector2(0);
}

}  // namespace atlas
