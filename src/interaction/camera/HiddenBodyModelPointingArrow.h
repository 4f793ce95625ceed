// Points from the edge of the canvas to the body, or to what is left to see of it, when that has left the picture. A
// click brings it back.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Button.h"
#include "state/ModelObjects.h"

namespace atlas {

class HiddenBodyModelPointingArrow : public engine::Component {
public:
    engine::Ref<engine::Button> button;

    void OnButtonPress();
    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(HiddenBodyModelPointingArrow, (engine::Component), (button, OnButtonPress), (), ())

private:
    bool IsBodySeen();

    engine::Ref<ModelObject> _seen;
};

}  // namespace atlas
