/*
 * Marks the language in force among the displays and changes it on a click. Leave and the delayed
 * first question only change the interface state; Follow reacts to the flag with the marks, the
 * caption and the showing or hiding.
 */
#include "settings/LanguagePanel.h"

#include "common/GlobalState.h"
#include "common/LocalizationManager.h"
#include "common/Tracking.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "interaction/EscapeKey.h"
#include "settings/GraphicsSettingsPanel.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/dialogs/ModalDialogPanel.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(LanguagePanel);

namespace {
constexpr float SecondsToFirstQuestion = 1;

int CurrentLanguageId() { return LocalizationManager::Instance().CurrentLanguage().DBId; }
}  // namespace

void LanguagePanel::OnCreated() {
    if (_autoInitialize) WireLanguages();
}

void LanguagePanel::Initialize() {
    FollowFlag(this, UIFlag::IsLanguagePanelOpen, [this](bool isOpen) { Follow(isOpen); });
    BindClick(_nextButton, this, &LanguagePanel::Leave);
    HandleEscape(this, [this] { Leave(); });
    WireLanguages();
    if (_graphicsSettingsPanel) _graphicsSettingsPanel->Initialize();
    // Asked now, because the registry is about to note this run.
    _leadsToTutorial = GlobalState::IsFirstTimeRun();
    if (GlobalState::IsFirstTimeRun() || GlobalState::IsFirstTimeVersionRun())
        Delay(SecondsToFirstQuestion, [] { UIStateManager::Instance().ChangeLanguagePanelState(true); });
}

void LanguagePanel::WireLanguages() {
    // Each handler keeps its own copy of the display, not a reference to the loop's element.
    for (const LanguageDisplay& display : _displays)
        BindClick(display.Button, this, [this, display] { OnDisplayClick(display); });
    Mark(CurrentLanguageId());
}

void LanguagePanel::Mark(int languageId) {
    // An id that no display carries leaves all of them unmarked.
    for (const LanguageDisplay& display : _displays) SetActive(display.Selected, display.LanguageID == languageId);
}

void LanguagePanel::OnDisplayClick(const LanguageDisplay& selectedDisplay) {
    Mark(selectedDisplay.LanguageID);
    LocalizationManager::Instance().SetCurrentLanguage(selectedDisplay.LanguageID);
    ModalDialogPanel* dialog = ModalDialogPanel::Instance();
    // The text is looked up after the switch, so that the user reads it under the language just
    // chosen.
    if (selectedDisplay.Partial && dialog) dialog->ShowMessage(Localized("LanguagePanel_PartialMessage"));
}

void LanguagePanel::Follow(bool isOpen) {
    if (isOpen) {
        Mark(CurrentLanguageId());
        // The exchange clears the flag as it reads it: in a first run the first opening gets
        // Button_Next, each later one Button_Done.
        SetTextKey(_nextButton->GetNode()->GetBelow<engine::Label>(),
                   std::exchange(_leadsToTutorial, false) ? "Button_Next" : "Button_Done");
    }
    SetShown(isOpen, [isOpen] { SendAnalyticsEvent(isOpen ? "LanguagePanel Opened" : "LanguagePanel Closed"); });
}

void LanguagePanel::Leave() { UIStateManager::Instance().ChangeLanguagePanelState(false); }

// OnResumed comes here too, so the question is hidden on the way out and again on the way back.
void LanguagePanel::OnPaused() { SetActive(_languageQuestionPanel, false); }

}  // namespace atlas
