// Keeps spacers active that belong to a portrait or to a landscape screen.
#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace atlas {

class PortraitUILayoutChanger : public engine::Component {
public:
    void Initialize();  // follows the screen from now on
    void CheckIfPortraitMode();

    BOOST_DESCRIBE_CLASS(PortraitUILayoutChanger, (engine::Component), (Initialize, CheckIfPortraitMode), (),
                         (_portraitModeSpacers, _landscapeModeSpacers))

private:
    std::vector<engine::Ref<engine::Node>> _portraitModeSpacers;
    std::vector<engine::Ref<engine::Node>> _landscapeModeSpacers;
};

}  // namespace atlas
