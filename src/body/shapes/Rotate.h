// Spins its node evenly.
#pragma once

#include "engine/scene/Component.h"

namespace atlas {

enum class Space { World = 0, Self = 1 };
BOOST_DESCRIBE_ENUM(Space, World, Self)

class Rotate : public engine::Component {
public:
    float Speed = 45;  // degrees in a second
    engine::Vector3 Axis = engine::Up;
    Space RelativeTo = Space::World;

    void OnEnabled() override;
    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(Rotate, (engine::Component), (Speed, Axis, RelativeTo), (), ())
};

}  // namespace atlas
