/*
 * Turns the core's events into the positions of the header, the isolation button and the page.
 * _isContentVisible says whether the page is raised; opening, the button and both view events
 * change it through ShowContent, which sets page, button and _way together.
 */
#include "learning/hosts/PhoneLearningPanelController.h"

#include "learning/hosts/LearningCore.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(PhoneLearningView);
REGISTER_CLASS(PhoneLearningPanelController);

void PhoneLearningPanelController::Initialize() {
    BindClick(_visibilityButton->button, this, &PhoneLearningPanelController::OnVisibilityButton);
    LearningCore& core = *Get<LearningCore>();
    core.OnShown.Add(this, [this](bool isShown) { isShown ? ShowPanels() : ClosePanels(); });
    core.OnSwitchView.Add(this, &PhoneLearningPanelController::OnVisibilityButton);
    // OnVisibilityButton toggles, so the check keeps a second request from raising the page again.
    core.OnLowerView.Add(this, [this] {
        if (_isContentVisible) OnVisibilityButton();
    });
    // It comes last, so that whatever it raises finds the handlers in place.
    core.Initialize();
}

void PhoneLearningPanelController::ShowPanels() {
    _headerPanel->Open();
    _isolationButtonPanel->Open();
    ShowContent(true);
}

void PhoneLearningPanelController::ClosePanels() {
    _way.End();
    _learningViewPanel->Close();
    _headerPanel->Close();
    _isolationButtonPanel->Close();
}

void PhoneLearningPanelController::OnVisibilityButton() { ShowContent(!_isContentVisible); }

void PhoneLearningPanelController::ShowContent(bool isVisible) {
    _isContentVisible = isVisible;
    isVisible ? _way.Make({}) : _way.End();
    _learningViewPanel->Open(isVisible ? UIAnimationState::openState2 : UIAnimationState::openState1);
    _visibilityButton->Switch(!isVisible);
}

engine::Vector2 PhoneLearningPanelController::CoveredSize() const {
    return _isContentVisible ? _learningViewPanel->UISize() : engine::Vector2(0);
}

}  // namespace atlas
