// The menus of phones. Each of them follows the state of the interface by itself.
#pragma once

#include "menus/MenuController.h"

namespace atlas {

class PhoneMainMenuPanel;
class PhoneMoreMenuPanel;
class PhoneTopButtonsPanel;

class PhoneMenuController : public MenuController {
public:
    void Initialize() override;

    BOOST_DESCRIBE_CLASS(PhoneMenuController, (MenuController), (), (),
                         (_phoneMainMenuPanel, _phoneTopButtonsPanel, _phoneMoreMenuPanel))

private:
    engine::Ref<PhoneMainMenuPanel> _phoneMainMenuPanel;
    engine::Ref<PhoneTopButtonsPanel> _phoneTopButtonsPanel;
    engine::Ref<PhoneMoreMenuPanel> _phoneMoreMenuPanel;
};

}  // namespace atlas
