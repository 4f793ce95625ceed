// Marks the buttons of the menus in a scene.
#pragma once

#include "engine/scene/Component.h"

namespace atlas {

class MenuButtonDecorator : public engine::Component {
public:
    BOOST_DESCRIBE_CLASS(MenuButtonDecorator, (engine::Component), (), (), ())
};

}  // namespace atlas
