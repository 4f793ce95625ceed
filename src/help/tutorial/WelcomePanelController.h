// A small greeting that offers the tutorial. The tutorial's own first page greets new users, so nothing calls
// CheckFirstTimeRun at present.
#pragma once

#include "ui/panels/PanelController.h"

namespace engine {
class Button;
}

namespace atlas {

class WelcomePanelController : public PanelController {
public:
    void Initialize();
    static void CheckFirstTimeRun();

    BOOST_DESCRIBE_CLASS(WelcomePanelController, (PanelController), (), (), (_tutorialButton, _continueButton))

private:
    engine::Ref<engine::Button> _tutorialButton;
    engine::Ref<engine::Button> _continueButton;
};

}  // namespace atlas
