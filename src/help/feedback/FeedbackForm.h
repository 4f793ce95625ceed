// A small dialog for a report. It hands the text to the mail program, and says so by an alert.
#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Button;
class InputField;
}  // namespace engine

namespace atlas {

class FeedbackForm : public engine::Component {
public:
    engine::Event<> OnSubmitted;

    void Initialize();
    bool IsOpen() const { return GetNode()->ActiveSelf(); }
    // With what was written and not sent.
    void Show();

    BOOST_DESCRIBE_CLASS(FeedbackForm, (engine::Component), (), (),
                         (_text, _sendButton, _cancelButton, _alert, _alertButton))

private:
    void Submit();
    void OfferSending();

    engine::Ref<engine::InputField> _text;
    engine::Ref<engine::Button> _sendButton, _cancelButton;
    engine::Ref<engine::Node> _alert;
    engine::Ref<engine::Button> _alertButton;
};

}  // namespace atlas
