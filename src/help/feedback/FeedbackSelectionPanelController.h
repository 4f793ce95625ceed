// The choice between the community's chat and the form. After a report, the form's button counts down a break.
#pragma once

#include <limits>
#include <string>

#include "engine/scene/Component.h"

namespace engine {
class Button;
class Label;
}  // namespace engine

namespace atlas {

class FeedbackForm;

class FeedbackSelectionPanelController : public engine::Component {
public:
    float ReportBreak = 30;  // seconds

    void Initialize();
    // Does nothing while the choice, the form or the form's alert is there.
    void Show();
    void Hide();

    BOOST_DESCRIBE_CLASS(FeedbackSelectionPanelController, (engine::Component), (ReportBreak), (),
                         (_exitButton, _communityChatButton, _formButton, _formText, _feedbackForm, _alertForm,
                          _reportButtonKey))

private:
    float BreakLeft() const;
    engine::Routine CountDown();

    engine::Ref<engine::Button> _exitButton, _communityChatButton, _formButton;
    engine::Ref<engine::Label> _formText;
    engine::Ref<FeedbackForm> _feedbackForm;
    engine::Ref<engine::Node> _alertForm;
    std::string _reportButtonKey = "FeedbackPanel_ReportButton";

    float _lastTimeReported = std::numeric_limits<float>::lowest();
};

}  // namespace atlas
