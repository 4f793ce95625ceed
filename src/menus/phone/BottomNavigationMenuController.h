// A bar at the foot of phones with the button of the main menu.
#pragma once

#include "ui/panels/PanelController.h"

namespace engine {
class Button;
}

namespace atlas {

class BottomNavigationMenuController : public PanelController {
public:
    void Initialize();

    BOOST_DESCRIBE_CLASS(BottomNavigationMenuController, (PanelController), (), (), (_mainMenuButton))

private:
    engine::Ref<engine::Button> _mainMenuButton;
};

}  // namespace atlas
