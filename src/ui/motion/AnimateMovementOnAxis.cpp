/*
 * Sets a rect's anchored position from a curve, frame by frame, in runs of several loops with a
 * break between them. Enabling the component starts the routine from the beginning.
 */
#include "ui/motion/AnimateMovementOnAxis.h"

#include "engine/app/Clock.h"
#include "engine/ui/RectTransform.h"

namespace atlas {

REGISTER_CLASS(AnimateMovementOnAxis);

void AnimateMovementOnAxis::OnEnabled() {
    // Otherwise a second enabling could leave two routines moving the same rect.
    StopAllRoutines();
    StartRoutine(Animate());
}

void AnimateMovementOnAxis::MoveTo(float part) {
    engine::RectTransform* target = _animationTarget ? _animationTarget.Get() : GetNode()->Rect();
    const float distance = MovementCurve.Evaluate(part) * MovementModifier;
    if (target) target->SetAnchoredPosition(distance * engine::Vector2(MovementAxis));
}

engine::Routine AnimateMovementOnAxis::Animate() {
    while (true) {
        // With 3 seconds and 3 loops, one loop takes 1 second; max keeps the divisor above 0.
        const float duration = RunDuration / static_cast<float>(std::max(1, LoopsInARun));
        for (int loop = 0; loop < LoopsInARun; ++loop) {
            const float start = engine::Clock::TimeSinceSceneLoad();
            for (float time = 0; time < duration; time = engine::Clock::TimeSinceSceneLoad() - start) {
                MoveTo(time / duration);
                co_await engine::NextFrame();
            }
        }
        // The loops end before part reaches 1, so the resting place is set here.
        MoveTo(1);
        if (!RepeatRun) co_return;
        co_await engine::Seconds(BreakBetweenRuns);
    }
}

}  // namespace atlas
