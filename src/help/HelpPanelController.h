// A panel without any behaviour of its own, for help that only slides in and out.
#pragma once

#include "ui/panels/PanelController.h"

namespace atlas {

class HelpPanelController : public PanelController {
public:
    BOOST_DESCRIBE_CLASS(HelpPanelController, (PanelController), (), (), ())
};

}  // namespace atlas
