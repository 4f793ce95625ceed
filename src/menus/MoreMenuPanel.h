// Takes the place of the menu bar: the entries that are needed less often.
#pragma once

#include "ui/panels/PanelController.h"

namespace engine {
class Button;
class ScrollView;
}  // namespace engine

namespace atlas {

class MoreMenuPanel : public PanelController {
public:
    void Initialize();
    virtual bool ShowPanel();
    bool ClosePanel() { return std::exchange(_isOpen, false) && PanelController::ClosePanel(); }

    BOOST_DESCRIBE_CLASS(MoreMenuPanel, (PanelController), (), (),
                         (_exitButton, _entries, _helpButton, _aboutButton, _updateDBButton, _optionsButton,
                          _shortcutsButton, _feedbackButton, _tabreloButton))

private:
    engine::Ref<engine::Button> _exitButton;
    engine::Ref<engine::ScrollView> _entries;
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
