// The menu in which phones choose a page. Any tap beside it closes it, and selects nothing.
#pragma once

#include "ui/panels/PanelController.h"

namespace engine {
class Button;
}

namespace atlas {

class PhoneInfoPanel : public PanelController {
public:
    void Initialize();
    void ClickOnNoInfo();  // closes the page too
    void ClickOnBlockerButton();

    BOOST_DESCRIBE_CLASS(PhoneInfoPanel, (PanelController), (), (), (_noInfoButton, _blockerButton))

private:
    void SetOpen(bool isOpen);

    engine::Ref<engine::Button> _noInfoButton;
    engine::Ref<engine::Button> _blockerButton;
};

}  // namespace atlas
