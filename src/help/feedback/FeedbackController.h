// Opens the ways to give feedback, from the menus or when the device is shaken, and teaches that gesture once. Without
// a chat or an address to write to, nothing opens.
#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Button;
}

namespace atlas {

class FeedbackSelectionPanelController;

class FeedbackController : public engine::Component {
public:
    static FeedbackController* Instance();
    static bool IsOffered();
    // While a panel covers the screen.
    static bool ShouldNotShowHelp();

    void Initialize();
    void Open();
    void HideHelp();

    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(FeedbackController, (engine::Component), (HideHelp), (),
                         (_reportButton, _feedbackHelp, _feedbackSelectionController, _showHelpWait))

private:
    engine::Routine DoShowHelp();

    engine::Ref<engine::Button> _reportButton;  // besides the entries of the menus; may be missing
    engine::Ref<engine::Node> _feedbackHelp;
    engine::Ref<FeedbackSelectionPanelController> _feedbackSelectionController;
    float _showHelpWait = 120;  // seconds

    engine::RoutineHandle _doShowHelp;
};

}  // namespace atlas
