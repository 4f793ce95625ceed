/*
 * Offers the chat and the form, each only if the settings give it somewhere to lead. The form's
 * submit event stores the time of the report, and BreakLeft reckons from it how long the form's
 * button stays disabled. CountDown keeps that button and its text up to date while the choice is
 * shown.
 */
#include "help/feedback/FeedbackSelectionPanelController.h"

#include "common/LocalizationManager.h"
#include "engine/app/Clock.h"
#include "engine/io/Desktop.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "help/Links.h"
#include "help/feedback/FeedbackForm.h"
#include "interaction/EscapeKey.h"
#include "ui/theme/ButtonDecorator.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(FeedbackSelectionPanelController);

void FeedbackSelectionPanelController::Initialize() {
    BindClick(_exitButton, this, &FeedbackSelectionPanelController::Hide);
    HandleEscape(this, [this] { Hide(); });
    BindClick(_communityChatButton, this, [] { engine::Desktop::OpenLink(Links::CommunityChat()); });
    SetActive(_communityChatButton, !Links::CommunityChat().empty());
    BindClick(_formButton, this, [this] {
        _feedbackForm->Show();
        Hide();
    });
    SetActive(_formButton, Links::HasContact());
    _feedbackForm->Initialize();
    _feedbackForm->OnSubmitted.Add(this, [this] { _lastTimeReported = engine::Clock::TimeSinceSceneLoad(); });
}

void FeedbackSelectionPanelController::Show() {
    if (GetNode()->ActiveSelf() || _feedbackForm->IsOpen() || (_alertForm && _alertForm->ActiveSelf())) return;
    GetNode()->SetActive(true);
    // Hiding the node ends its routines, so every showing starts one. The break goes on meanwhile,
    // because it is reckoned from the clock.
    StartRoutine(CountDown());
}

void FeedbackSelectionPanelController::Hide() { GetNode()->SetActive(false); }

float FeedbackSelectionPanelController::BreakLeft() const {
    // After a report at 100, the time 112 leaves 30 - 12 = 18. Before the first report the stored
    // time is the lowest float, so the result is far below zero and there is no break.
    return ReportBreak - (engine::Clock::TimeSinceSceneLoad() - _lastTimeReported);
}

engine::Routine FeedbackSelectionPanelController::CountDown() {
    while (BreakLeft() > 0) {
        ButtonDecorator::Enable(_formButton, false);
        // Rounded up, so that 0.4 seconds left reads 1 and not 0.
        const int seconds = static_cast<int>(std::ceil(BreakLeft()));
        SetText(_formText, engine::Format("{0} ({1})", Localized(_reportButtonKey), seconds));
        co_await engine::NextFrame();
    }
    ButtonDecorator::Enable(_formButton, true);
    SetText(_formText, Localized(_reportButtonKey));
}

}  // namespace atlas
