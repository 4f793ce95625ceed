/*
 * Keeps the alpha of the label's box in step with that of its line: the line's graphic is told
 * once to fade, while OnUpdate moves the canvas group a little each frame.
 */
#include "annotation/labels/LabelFadeAnimator.h"

#include "engine/app/Clock.h"
#include "engine/scene/Node.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"

namespace atlas {

REGISTER_CLASS(LabelFadeAnimator);

void LabelFadeAnimator::Init(engine::Graphic* line) {
    _canvasGroup = GetNode()->GetOrAdd<engine::CanvasGroup>();
    _line = line;
}

void LabelFadeAnimator::Fade(bool isHidden) {
    // Only a real change goes on, so repeated calls do not start the line's fade anew.
    if (std::exchange(_isHidden, isHidden) == isHidden) return;
    if (_canvasGroup) _canvasGroup->SetBlocksPointers(!isHidden);  // what is not seen must not cover the body
    if (_line) _line->CrossFadeAlpha(TargetAlpha(), FadeDuration);
}

void LabelFadeAnimator::Finish() {
    if (_canvasGroup) _canvasGroup->SetAlpha(TargetAlpha());
    if (_line) _line->CrossFadeAlpha(TargetAlpha(), 0);
}

void LabelFadeAnimator::OnUpdate() {
    if (!_canvasGroup || _canvasGroup->Alpha() == TargetAlpha()) return;
    // A whole fade takes FadeDuration seconds: at 0.5, a frame of 0.05 seconds moves the alpha by
    // 0.1.
    const float step = engine::Clock::FrameTime() / FadeDuration;
    _canvasGroup->SetAlpha(engine::MoveTowards(_canvasGroup->Alpha(), TargetAlpha(), step));
}

}  // namespace atlas
