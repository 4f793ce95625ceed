// The menu bar of tablets and computers.
#pragma once

#include "ui/panels/PanelController.h"

namespace engine {
class Button;
}

namespace atlas {

class MainMenuPanel : public PanelController {
public:
    // Buttons may be missing; each has one listener however often this is called.
    void Setup(Callback onToolsClicked);
    static void OnToolsButton(const Callback& onToolsClicked);
    bool ShowPanel();
    bool ClosePanel() { return PanelController::ClosePanel(); }

    BOOST_DESCRIBE_CLASS(MainMenuPanel, (PanelController), (), (),
                         (ToolsButton, SettingsButton, LearningButton, StylesButton, BookmarksButton, _undoButton,
                          _homeButton, _moreMenuButton, _shortcutsButton, _ePostersSaveButton))

private:
    void ToggleAdminPanel();

    engine::Ref<engine::Button> ToolsButton;
    engine::Ref<engine::Button> SettingsButton;  // for administrators; hidden with the card that it lies on
    engine::Ref<engine::Button> LearningButton;
    engine::Ref<engine::Button> StylesButton;
    engine::Ref<engine::Button> BookmarksButton;
    engine::Ref<engine::Button> _undoButton;
    engine::Ref<engine::Button> _homeButton;  // does not ask first
    engine::Ref<engine::Button> _moreMenuButton;
    engine::Ref<engine::Button> _shortcutsButton;  // a second way to save the view
    engine::Ref<engine::Button> _ePostersSaveButton;
};

}  // namespace atlas
