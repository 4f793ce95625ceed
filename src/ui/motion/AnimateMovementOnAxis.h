// Moves a hint back and forth for a while, to draw the eye to it.
#pragma once

#include "engine/base/Curve.h"
#include "engine/scene/Component.h"

namespace engine {
class RectTransform;
}

namespace atlas {

class AnimateMovementOnAxis : public engine::Component {
public:
    engine::Curve MovementCurve;  // over one loop, 0 to 1; the hint rests where it ends
    engine::Vector3 MovementAxis{0, 1, 0};
    float MovementModifier = 1;
    int LoopsInARun = 3;
    float BreakBetweenRuns = 10;  // seconds
    float RunDuration = 3;        // seconds, for all loops
    bool RepeatRun = false;

    void OnEnabled() override;

    BOOST_DESCRIBE_CLASS(AnimateMovementOnAxis, (engine::Component),
                         (MovementCurve, MovementAxis, MovementModifier, LoopsInARun, BreakBetweenRuns, RunDuration,
                          RepeatRun),
                         (), (_animationTarget))

private:
    engine::Routine Animate();
    void MoveTo(float part);

    engine::Ref<engine::RectTransform> _animationTarget;  // without one, the own rect
};

}  // namespace atlas
