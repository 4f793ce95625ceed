// A sheet at the foot of a phone that is pulled down goes, as by its closing button.
#pragma once

#include "engine/input/Pointer.h"
#include "engine/scene/Component.h"
#include "engine/ui/Button.h"

namespace atlas {

class PullToClose : public engine::Component, public engine::IEndDrag {
public:
    void OnEndDrag(const engine::PointerData& data) override;

    BOOST_DESCRIBE_CLASS(PullToClose, (engine::Component), (), (), (_button))

private:
    engine::Ref<engine::Button> _button;
};

}  // namespace atlas
