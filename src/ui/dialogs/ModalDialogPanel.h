// The program's one message box: warnings, questions, and notices to wait. Buttons run what the caller wants and then
// close the dialog, unless that has shown the next message.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/base/Text.h"
#include "engine/scene/Component.h"

namespace engine {
class Button;
class Label;
}  // namespace engine

namespace atlas {

class ModalDialogPanel : public engine::Component {
public:
    using Action = std::function<void()>;

    // The phone's or the tablet's; null when the scene has none.
    static ModalDialogPanel* Instance();

    // One button. Without a title it is headed "Information", in the user's language.
    void ShowMessage(std::string_view message, const engine::OptionalText& title = {}, Action okEvent = {});
    void ShowImage(std::string_view message, const engine::OptionalText& title = {}, Action okEvent = {});
    void ShowQuestion(std::string_view message, Action confirmEvent = {}, Action cancelEvent = {});
    // No button: stays until ClosePanel, or StopWaiting, which leaves a newer message alone.
    void ShowWaitingDialog(std::string_view message, const engine::OptionalText& title = {});
    void StopWaiting();

    void ShowPanel();  // in front of its siblings
    void ClosePanel();
    bool IsShown() const;
    void Decline();  // as Cancel does, or the one button of a message; a waiting dialog stays

    void OnUpdate() override;  // Enter closes a message; a question wants a choice

    BOOST_DESCRIBE_CLASS(ModalDialogPanel, (engine::Component), (ClosePanel), (),
                         (_titleText, _messageText, _confirmButton, _cancelButton, _modalDialogPanelObject))

private:
    void Show(std::string_view message, const engine::OptionalText& title);
    void Offer(engine::Button* button, Action action);
    static void Withhold(engine::Button* button);

    engine::Ref<engine::Label> _titleText;
    engine::Ref<engine::Label> _messageText;
    engine::Ref<engine::Button> _confirmButton;
    engine::Ref<engine::Button> _cancelButton;
    engine::Ref<engine::Node> _modalDialogPanelObject;  // active while the dialog is shown
    int _shown = 0;                                     // counts the messages
    int _seen = 0;                                      // the last of them that was there in an earlier frame
};

namespace ModalDialogManager {
void ShowFeatureNotImplemented();
}

}  // namespace atlas
