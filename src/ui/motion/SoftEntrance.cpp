/*
 * Each enabling runs Enter, which eases the alpha from 0 and the scale from _startScale up to 1
 * together.
 */
#include "ui/motion/SoftEntrance.h"

#include "engine/app/Clock.h"
#include "engine/ui/CanvasGroup.h"
#include "ui/motion/EasingEquations.h"

namespace atlas {

REGISTER_CLASS(SoftEntrance);

engine::Routine SoftEntrance::Enter() {
    auto* group = GetNode()->GetOrAdd<engine::CanvasGroup>();
    for (float time = 0; time < _duration; time += engine::Clock::SmoothFrameTime()) {
        const float part = Ease(EasingEquations::EaseOutCubic, 0, 1, time / _duration);
        group->SetAlpha(part);
        GetNode()->SetLocalScale(engine::Vector3(engine::Lerp(_startScale, 1, part)));
        co_await engine::NextFrame();
    }
    // The loop stops short of the end, and a _duration of 0 skips it.
    group->SetAlpha(1);
    GetNode()->SetLocalScale(engine::Vector3(1));
}

}  // namespace atlas
