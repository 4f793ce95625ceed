// A button that shows one of two nodes, as its owner says.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Button.h"

namespace atlas {

class TwoStatesButton : public engine::Component {
public:
    engine::Ref<engine::Button> button;
    engine::Ref<engine::Node> onObject;
    engine::Ref<engine::Node> offObject;

    bool IsOn() const { return _isOn; }
    void Switch(bool isOn);
    void SwitchInteractable(bool isOn);

    BOOST_DESCRIBE_CLASS(TwoStatesButton, (engine::Component), (button, onObject, offObject, Switch), (), ())

private:
    bool _isOn = false;
};

}  // namespace atlas
