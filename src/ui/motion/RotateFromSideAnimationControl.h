// Tells in the log that a panel has turned away: the clip of its Animator calls it at its end.
#pragma once

#include "engine/base/Log.h"
#include "engine/scene/Component.h"

namespace atlas {

class RotateFromSideAnimationControl : public engine::Component {
public:
    void OnStateExit() { engine::LogInfo("animation hide finished"); }

    BOOST_DESCRIBE_CLASS(RotateFromSideAnimationControl, (engine::Component), (OnStateExit), (), ())
};

}  // namespace atlas
