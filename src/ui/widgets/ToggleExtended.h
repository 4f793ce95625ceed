// Shows other nodes while a toggle is on than while it is off, and hears the clicks on its node.
#pragma once

#include <vector>

#include "engine/input/Pointer.h"
#include "engine/scene/Component.h"

namespace engine {
class Toggle;
}

namespace atlas {

class ToggleExtended : public engine::Component, public engine::IPointerClick {
public:
    engine::Event<> OnClick;

    void OnStart() override;
    void OnPointerClick(const engine::PointerData&) override { OnClick.Raise(); }

    BOOST_DESCRIBE_CLASS(ToggleExtended, (engine::Component), (OnClick), (), (_toggle, _offGraphics, _onGraphics))

private:
    void Show(bool isOn);

    engine::Ref<engine::Toggle> _toggle;
    std::vector<engine::Ref<engine::Node>> _offGraphics;
    std::vector<engine::Ref<engine::Node>> _onGraphics;
};

}  // namespace atlas
