// Takes the place of the menu bar: the entries that are needed less often.
#pragma once

#include "ui/panels/PanelController.h"

namespace engine {
class Button;
}

namespace atlas {

class MoreMenuPanel : public PanelController {
public:
    void Initialize();
    virtual bool ShowPanel() { return !std::exchange(_isOpen, true) && PanelController::ShowPanel(); }
    bool ClosePanel() { return std::exchange(_isOpen, false) && PanelController::ClosePanel(); }

    BOOST_DESCRIBE_CLASS(MoreMenuPanel, (PanelController), (), (),
                         (_exitButton, _helpButton, _aboutButton, _updateDBButton, _optionsButton, _shortcutsButton,
                          _feedbackButton, _tabreloButton))

private:
    engine::Ref<engine::Button> _exitButton;
    engine::Ref<engine::Button> _helpButton;
    engine::Ref<engine::Button> _aboutButton;
    engine::Ref<engine::Button> _updateDBButton;  // bound in the scene, and never shown
    engine::Ref<engine::Button> _optionsButton;   // the language
    engine::Ref<engine::Button> _shortcutsButton;
    engine::Ref<engine::Button> _feedbackButton;
    engine::Ref<engine::Button> _tabreloButton;
    bool _isOpen = false;
};

}  // namespace atlas
