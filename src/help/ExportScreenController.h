// A panel that follows the flag of the export screen. No layout offers it, and there is nothing that it exports.
#pragma once

#include "ui/panels/PanelController.h"

namespace engine {
class Button;
}

namespace atlas {

class ExportScreenController : public PanelController {
public:
    void Initialize();
    void Export() {}

    BOOST_DESCRIBE_CLASS(ExportScreenController, (PanelController), (Export), (), (_exportButton))

private:
    engine::Ref<engine::Button> _exportButton;
};

}  // namespace atlas
