/*
 * Each enabling starts a routine that shows label and background in full, waits, and then fades
 * both evenly to their end values.
 */
#include "ui/motion/PhoneVisibilityButtonAnimation.h"

#include "engine/app/Clock.h"
#include "engine/ui/CanvasGroup.h"
#include "ui/theme/ImageBackgroundColor.h"

namespace atlas {

REGISTER_CLASS(PhoneVisibilityButtonAnimation);

void PhoneVisibilityButtonAnimation::OnEnabled() { StartRoutine(Animate()); }

void PhoneVisibilityButtonAnimation::Show(float textAlpha, float backgroundAlpha) {
    // A part whose animation is switched off is put at full opacity, not left as it was.
    if (_textCanvasGroup) _textCanvasGroup->SetAlpha(_animateText ? textAlpha : 1);
    if (_backgroundColor) _backgroundColor->SetOpacity(_animateBackground ? backgroundAlpha : 1);
}

engine::Routine PhoneVisibilityButtonAnimation::Animate() {
    Show(1, 1);
    co_await engine::Seconds(_waitBeforeAnimation);
    for (float time = 0; time < _animationDuration; time += engine::Clock::FrameTime()) {
        const float part = time / _animationDuration;
        Show(1 - part, engine::Lerp(1, _targetAlpha, part));
        co_await engine::NextFrame();
    }
    // The loop ends before part reaches 1, so the end values are set here.
    Show(0, _targetAlpha);
}

}  // namespace atlas
