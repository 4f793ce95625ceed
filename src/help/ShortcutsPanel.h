// The list of keys and mouse gestures, behind F1. The list itself stands in its template.
#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Button;
}

namespace atlas {

class ShortcutsPanel : public engine::Component {
public:
    void Initialize();
    void KeyboardShortcutsController_OnShortcutsOpen();

    BOOST_DESCRIBE_CLASS(ShortcutsPanel, (engine::Component), (), (), (_closeButton, _administratorRows))

private:
    engine::Ref<engine::Button> _closeButton;
    std::vector<engine::Ref<engine::Node>> _administratorRows;
};

}  // namespace atlas
