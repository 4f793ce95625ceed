// A head for phones with two names, which show what the scene has put there.
#pragma once

#include "ui/panels/PanelController.h"

namespace engine {
class Label;
}

namespace atlas {

class PhoneTopPanelController : public PanelController {
public:
    BOOST_DESCRIBE_CLASS(PhoneTopPanelController, (PanelController), (), (), (_bodyObjectTitle, _bodyObjectLatinTitle))

private:
    engine::Ref<engine::Label> _bodyObjectTitle;
    engine::Ref<engine::Label> _bodyObjectLatinTitle;
};

}  // namespace atlas
