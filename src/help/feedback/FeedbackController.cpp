/*
 * Opens the choice of ways to give feedback, on a click or at the end of a shake, and runs a
 * routine that shows the hint about shaking. That routine starts only if there is something to
 * open and the store has no note of the hint. Both the hint and a shake write that note.
 */
#include "help/feedback/FeedbackController.h"

#include "common/SettingsStore.h"
#include "engine/app/Device.h"
#include "engine/ui/Button.h"
#include "help/Links.h"
#include "help/feedback/FeedbackSelectionPanelController.h"
#include "help/feedback/ShakeDetector.h"
#include "state/UIStateManager.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(FeedbackController);

FeedbackController* FeedbackController::Instance() { return PanelOfLayout<FeedbackController>(); }

bool FeedbackController::IsOffered() { return Links::HasContact() || !Links::CommunityChat().empty(); }

bool FeedbackController::ShouldNotShowHelp() {
    const UIState& state = UIStateManager::Instance().CurrentState();
    return state.IsAboutPanelOpened() || state.IsHelpPanelOpen() || state.IsLanguagePanelOpen();
}

void FeedbackController::Initialize() {
    BindClick(_reportButton, this, &FeedbackController::Open);
    _feedbackSelectionController->Initialize();
    if (IsOffered() && !SettingsStore::HasFeedbackHelpShown())
        _doShowHelp = engine::RoutineRunner::Start(DoShowHelp(), this);
}

void FeedbackController::Open() {
    if (IsOffered()) _feedbackSelectionController->Show();
}

void FeedbackController::OnUpdate() {
    if (!ShakeDetector::Ended() || !IsInLayoutInUse(*this)) return;
    // Whoever has shaken the device knows the gesture, so a hint still waiting is called off and
    // one already there is put away.
    _doShowHelp.Stop();
    SettingsStore::SetFeedbackHelpShown();
    HideHelp();
    Open();
}

engine::Routine FeedbackController::DoShowHelp() {
    // Without a sensor the hint is skipped, and not noted as shown.
    if (!engine::Device::Facts().acceleration) co_return;
    co_await engine::Seconds(_showHelpWait);
    while (ShouldNotShowHelp()) co_await engine::NextFrame();
    SettingsStore::SetFeedbackHelpShown();
    SetActive(_feedbackHelp, true);
}

void FeedbackController::HideHelp() { SetActive(_feedbackHelp, false); }

}  // namespace atlas
