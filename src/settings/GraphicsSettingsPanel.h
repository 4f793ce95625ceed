// Two switches that choose between the high and the extreme quality of the graphics.
#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Toggle;
}

namespace atlas {

class GraphicsSettingsPanel : public engine::Component {
public:
    // Never changes the quality. At a lower level both switches stay as they are authored.
    void Initialize();

    BOOST_DESCRIBE_CLASS(GraphicsSettingsPanel, (engine::Component), (), (), (_highGraphics, _extremeGraphics))

private:
    engine::Ref<engine::Toggle> _highGraphics;
    engine::Ref<engine::Toggle> _extremeGraphics;
};

}  // namespace atlas
