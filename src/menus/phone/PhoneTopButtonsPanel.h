// Where everything begins on phones: the main menu, the search and the more menu. It is there from the start.
#pragma once

#include "ui/panels/MultipleStatesPanelController.h"

namespace engine {
class Button;
}

namespace atlas {

class UIState;

class PhoneTopButtonsPanel : public MultipleStatesPanelController {
public:
    void Initialize();

    BOOST_DESCRIBE_CLASS(PhoneTopButtonsPanel, (MultipleStatesPanelController), (), (),
                         (_mainMenuButton, _moreMenuButton, searchButton))

private:
    void Follow(const UIState& state);

    engine::Ref<engine::Button> _mainMenuButton;
    engine::Ref<engine::Button> _moreMenuButton;
    engine::Ref<engine::Button> searchButton;
    bool _isOpen = true;
};

}  // namespace atlas
