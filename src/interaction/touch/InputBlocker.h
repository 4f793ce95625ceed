// Lies over a layout while an `InputBlock` is held.
#pragma once

#include "engine/input/Input.h"
#include "engine/input/Pointer.h"
#include "engine/scene/Component.h"

namespace atlas {

class InputBlocker final : public engine::Component, public engine::ICurtain {
public:
    engine::Node* ModelAt(engine::Vector2 position) const override;
    void OnEnabled() override { engine::Input::SetCurtain(true); }
    void OnDisabled() override { engine::Input::SetCurtain(false); }

    BOOST_DESCRIBE_CLASS(InputBlocker, (engine::Component), (), (), ())
};

}  // namespace atlas
