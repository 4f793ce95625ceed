// Slides the knob of a switch to the side that its toggle stands on.
#pragma once

#include "engine/scene/Component.h"

namespace engine {
class RectTransform;
class Toggle;
}  // namespace engine

namespace atlas {

class Tweener;

class ToggleKnob : public engine::Component {
public:
    void OnEnabled() override;
    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(ToggleKnob, (engine::Component), (), (), (_toggle, _margin))

private:
    engine::Vector2 Place() const;

    engine::Ref<engine::Toggle> _toggle;
    float _margin = 3;  // between the knob and the ends of its parent

    bool _isOn = false;
    engine::Ref<Tweener> _move;
};

}  // namespace atlas
