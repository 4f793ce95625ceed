// Makes the buttons of a menu from a template.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Button.h"

namespace atlas {

class FlyMenuButton : public engine::Component {
public:
    engine::Ref<engine::Button> button;
    BOOST_DESCRIBE_CLASS(FlyMenuButton, (engine::Component), (button), (), ())
};

class FlyMenu : public engine::Component {
public:
    engine::Ref<engine::Node> templateButton;  // with a FlyMenuButton

    engine::Node* CreateButton() { return engine::Node::Copy(templateButton, GetNode()); }

    BOOST_DESCRIBE_CLASS(FlyMenu, (engine::Component), (templateButton), (), ())
};

}  // namespace atlas
