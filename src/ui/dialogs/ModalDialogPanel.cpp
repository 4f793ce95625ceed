/*
 * Fills one dialog with a title, a message and up to two buttons. The public methods for messages,
 * questions and waiting first go through Show, which counts the message in _shown and opens the
 * panel, and then offer or withhold each button. Show must come first, because Offer stores the
 * count for its click. OnUpdate compares the same count with that of its previous run.
 */
#include "ui/dialogs/ModalDialogPanel.h"

#include "common/LocalizationManager.h"
#include "engine/input/Input.h"
#include "engine/input/PointerRouter.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/panels/PanelOfLayout.h"

namespace atlas {

using engine::OptionalText;

REGISTER_CLASS(ModalDialogPanel);

ModalDialogPanel* ModalDialogPanel::Instance() { return PanelOfLayout<ModalDialogPanel>(); }

void ModalDialogPanel::ShowPanel() {
    engine::PointerRouter::Select(nullptr);  // nobody types into what lies behind
    GetNode()->SetAsLastSibling();
    if (_modalDialogPanelObject) _modalDialogPanelObject->SetActive(true);
}

void ModalDialogPanel::ClosePanel() {
    if (_modalDialogPanelObject) _modalDialogPanelObject->SetActive(false);
}

bool ModalDialogPanel::IsShown() const {
    return _modalDialogPanelObject && _modalDialogPanelObject->ActiveInHierarchy();
}

void ModalDialogPanel::Decline() {
    // Cancel comes first, so a question is answered with its cancel action. A plain message has
    // Cancel withheld and falls through to Confirm; a waiting dialog has neither, and nothing
    // happens.
    for (engine::Button* button : {_cancelButton.Get(), _confirmButton.Get()})
        if (button && button->GetNode()->ActiveSelf()) return button->Click();
}

void ModalDialogPanel::OnUpdate() {
    using engine::Input, engine::Key;
    // With _shown at 3 and _seen at 2 the message is new and Enter is ignored; from the next
    // update on both are 3 and Enter counts.
    const bool isNew = std::exchange(_seen, _shown) != _shown;  // the same press may have led to it
    const bool isQuestion = _cancelButton && _cancelButton->GetNode()->ActiveSelf();
    if (isNew || isQuestion || !IsShown()) return;
    if (Input::WasPressed(Key::Enter) || Input::WasPressed(Key::KeypadEnter)) Decline();
}

void ModalDialogPanel::Show(std::string_view message, const OptionalText& title) {
    ++_shown;
    // Only a missing title gets the default. An empty one stays empty, and its label is hidden
    // below.
    const OptionalText shownTitle =
        title ? title : LocalizationManager::Instance().Get(TextLocalizationKeys::Alert_InformationTitle);
    if (_titleText) {
        _titleText->SetText(shownTitle.value_or(""));
        _titleText->GetNode()->SetActive(!_titleText->Text().empty());
    }
    if (_messageText) _messageText->SetText(message);
    ShowPanel();
}

void ModalDialogPanel::Offer(engine::Button* button, Action action) {
    if (!button) return;
    button->GetNode()->SetActive(true);
    // ShowWaitingDialog switches the buttons' parent off, so it must be switched on again here.
    button->GetNode()->Parent()->SetActive(true);
    button->OnClick.RemoveAllListeners();
    button->OnClick.Add(this, [this, action = std::move(action), shown = _shown] {
        if (action) action();
        // Closes only if the action has shown nothing new: when the click belongs to message 3 and
        // its action shows message 4, the counts differ and the dialog stays open.
        if (_shown == shown) ClosePanel();
    });
}

void ModalDialogPanel::Withhold(engine::Button* button) {
    if (button) button->GetNode()->SetActive(false);
}

void ModalDialogPanel::ShowMessage(std::string_view message, const OptionalText& title, Action okEvent) {
    Show(message, title);
    Offer(_confirmButton, std::move(okEvent));
    Withhold(_cancelButton);
}

// Shows the text alone, just as ShowMessage does.
void ModalDialogPanel::ShowImage(std::string_view message, const OptionalText& title, Action okEvent) {
    ShowMessage(message, title, std::move(okEvent));
}

void ModalDialogPanel::ShowQuestion(std::string_view message, Action confirmEvent, Action cancelEvent) {
    Show(message, {});
    Offer(_confirmButton, std::move(confirmEvent));
    Offer(_cancelButton, std::move(cancelEvent));
}

void ModalDialogPanel::ShowWaitingDialog(std::string_view message, const OptionalText& title) {
    Show(message, title);
    Withhold(_confirmButton);
    Withhold(_cancelButton);
    if (_confirmButton) _confirmButton->GetNode()->Parent()->SetActive(false);  // or their row would stay empty
}

void ModalDialogPanel::StopWaiting() {
    // An active confirm button means that a message or question has replaced the waiting dialog,
    // which must then stay.
    if (!_confirmButton || !_confirmButton->GetNode()->ActiveSelf()) ClosePanel();
}

// Does nothing when there is no dialog to show it in.
void ModalDialogManager::ShowFeatureNotImplemented() {
    if (ModalDialogPanel* dialog = ModalDialogPanel::Instance())
        dialog->ShowMessage(MyLocalization::FeatureNotImplemented);
}

}  // namespace atlas
