// Slides a panel in and out by the panel's own Animator.
#pragma once

#include "engine/scene/Component.h"

namespace atlas {

class SquareMenuButton : public engine::Component {
public:
    void OnClick();

    engine::Ref<engine::Node> panelToAnimate;

    BOOST_DESCRIBE_CLASS(SquareMenuButton, (engine::Component), (panelToAnimate, OnClick), (), ())
};

}  // namespace atlas
