// Chooses between the phone's and the tablet's canvas and how large the interface is drawn. Runs when the program
// starts and whenever the screen changes.
#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Canvas;
}

namespace atlas {

class UIResolutionController : public engine::Component {
public:
    // The main canvas is the one that is scaled. The phone's may be missing.
    void Initialize(engine::Canvas* tabletCanvas, engine::Canvas* phoneCanvas, engine::Canvas* mainCanvas);
    void SetupCanvas();

    BOOST_DESCRIBE_CLASS(UIResolutionController, (engine::Component), (), (),
                         (_phoneCanvas, _tabletCanvas, _mainCanvas, _phoneResolution, _tabletResolution))

private:
    engine::Ref<engine::Canvas> _phoneCanvas;
    engine::Ref<engine::Canvas> _tabletCanvas;
    engine::Ref<engine::Canvas> _mainCanvas;
    // What the layouts are made for, in canvas units.
    engine::Vector2 _phoneResolution{360, 780};
    engine::Vector2 _tabletResolution{1280, 800};
};

}  // namespace atlas
