/*
 * Takes a text from the field, records it, passes it to the mail program and then closes with an
 * alert. Cancelling only hides the node, so the text is still there at the next Show. Text counts
 * as unsaved only while the form can be seen.
 */
#include "help/feedback/FeedbackForm.h"

#include "engine/app/Device.h"
#include "engine/base/Text.h"
#include "engine/io/Reports.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "help/Links.h"
#include "interaction/EscapeKey.h"
#include "ui/dialogs/UnsavedEntries.h"
#include "ui/theme/ButtonDecorator.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(FeedbackForm);

void FeedbackForm::Initialize() {
    BindClick(_sendButton, this, &FeedbackForm::Submit);
    const auto cancel = [this] { GetNode()->SetActive(false); };
    BindClick(_cancelButton, this, cancel);
    HandleEscape(this, cancel);
    BindClick(_alertButton, this, [this] { SetActive(_alert, false); });
    _text->OnValueChanged.Add(this, &FeedbackForm::OfferSending);
    UnsavedEntries::AskWhenClosing(
        this, [this] { return GetNode()->ActiveInHierarchy() && !engine::Trim(_text->Text()).empty(); });
}

void FeedbackForm::Show() {
    GetNode()->SetActive(true);
    // The event tells only of changes to the text, so the button is set here for what the field
    // already holds.
    OfferSending();
    _text->Focus();
}

// Spaces alone don't count as a text.
void FeedbackForm::OfferSending() { ButtonDecorator::Enable(_sendButton, !engine::Trim(_text->Text()).empty()); }

void FeedbackForm::Submit() {
    const engine::DeviceFacts& device = engine::Device::Facts();
    const std::string subject = device.productName + " " + device.version;
    // Nobody tells us whether a mail program has come up, so the text is kept.
    engine::Reports::Feedback({{"Subject", subject}, {"Text", _text->Text()}});
    // Has to come before the field is emptied, because it reads the text from there.
    Links::WriteMail(subject, _text->Text());
    _text->SetText("");
    GetNode()->SetActive(false);
    SetActive(_alert, true);
    OnSubmitted.Raise();
}

}  // namespace atlas
