/*
 * Adds each movement that the other animator reports, opening or closing, to this node's own
 * anchored position. It listens only from OnEnabled to OnDisabled.
 */
#include "ui/PushUIAnimator.h"

#include "engine/base/Log.h"
#include "engine/ui/RectTransform.h"
#include "ui/PanelController.h"
#include "ui/UIAnimator.h"

namespace atlas {

REGISTER_CLASS(PushUIAnimator);

void PushUIAnimator::OnEnabled() {
    if (!_pushingAnimator)
        return engine::LogError("PushUIAnimator needs to have a UIAnimator assigned " + GetNode()->Name());
    _pushingAnimator->OnAnimatingOpening.Add(this, &PushUIAnimator::Follow);
    _pushingAnimator->OnAnimatingClosing.Add(this, &PushUIAnimator::Follow);
}

void PushUIAnimator::OnDisabled() {
    if (!_pushingAnimator) return;
    _pushingAnimator->OnAnimatingOpening.RemoveAllOf(this);
    _pushingAnimator->OnAnimatingClosing.RemoveAllOf(this);
}

void PushUIAnimator::Follow(engine::Vector2 movement) {
    const auto* panel = Get<PanelController>();
    // A movement is a step, not a target: those that come while the panel is hidden are dropped
    // and not made up for.
    if (!panel || !panel->IsShown()) return;
    engine::RectTransform* rect = GetNode()->Rect();
    rect->SetAnchoredPosition(rect->AnchoredPosition() + movement);
}

}  // namespace atlas
