// Lies over a layout while an `InputBlock` is held.
#pragma once

#include "engine/input/Pointer.h"
#include "engine/scene/Component.h"

namespace atlas {

class InputBlocker final : public engine::Component, public engine::ICurtain {
public:
    engine::Node* ModelAt(engine::Vector2 position) const override;

    BOOST_DESCRIBE_CLASS(InputBlocker, (engine::Component), (), (), ())
};

}  // namespace atlas
