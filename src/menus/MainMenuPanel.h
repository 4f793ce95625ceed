// The menu bar: takes steps back and forth, and goes home.
#pragma once

#include "ui/panels/PanelController.h"

namespace engine {
class Button;
}

namespace atlas {

class MainMenuPanel : public PanelController {
public:
    // Buttons may be missing; each has one listener however often this is called.
    void Setup();
    bool ShowPanel() { return PanelController::ShowPanel(); }
    bool ClosePanel() { return PanelController::ClosePanel(); }

    BOOST_DESCRIBE_CLASS(MainMenuPanel, (PanelController), (), (), (_undoButton, _homeButton))

private:
    engine::Ref<engine::Button> _undoButton;
    engine::Ref<engine::Button> _homeButton;
};

}  // namespace atlas
