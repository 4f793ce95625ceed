// The learning panel of tablets and computers: one card at the side of the body.
#pragma once

#include "ui/panels/PanelController.h"

namespace atlas {

class LearningPanelController : public PanelController {
public:
    void Initialize();

    BOOST_DESCRIBE_CLASS(LearningPanelController, (PanelController), (), (), ())
};

}  // namespace atlas
