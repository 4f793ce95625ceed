/*
 * Carries this node along with another panel's slide. OnEnabled subscribes to the opening and
 * closing events of the other animator, and OnDisabled takes both off again. Each movement goes
 * through Move, which keeps the sum in _pushed; PullBack needs it to know how far back it may go.
 */
#include "ui/motion/PushUIAnimator.h"

#include "engine/base/Log.h"
#include "engine/ui/RectTransform.h"
#include "ui/motion/UIAnimator.h"
#include "ui/panels/PanelController.h"

namespace atlas {

using engine::Vector2;

REGISTER_CLASS(PushUIAnimator);

void PushUIAnimator::OnEnabled() {
    if (!_pushingAnimator)
        return engine::LogError("PushUIAnimator needs to have a UIAnimator assigned " + GetNode()->Name());
    _pushingAnimator->OnAnimatingOpening.Add(this, &PushUIAnimator::Push);
    _pushingAnimator->OnAnimatingClosing.Add(this, &PushUIAnimator::PullBack);
}

void PushUIAnimator::OnDisabled() {
    if (Get<UIAnimator>()) _pushed = Vector2(0);  // which brings it to its place the next time
    if (!_pushingAnimator) return;
    _pushingAnimator->OnAnimatingOpening.RemoveAllOf(this);
    _pushingAnimator->OnAnimatingClosing.RemoveAllOf(this);
}

bool PushUIAnimator::IsShown() const {
    const auto* panel = Get<PanelController>();
    return panel && panel->IsShown();
}

void PushUIAnimator::Push(Vector2 movement) {
    if (IsShown()) Move(movement);
}

// Not beyond its place: it may have opened when the other one was there already.
void PushUIAnimator::PullBack(Vector2 movement) {
    if (!IsShown()) return;
    // With _pushed at 100, a movement of -150 gives -50, clamped to 0, so it moves by -100. With
    // _pushed at 0 both bounds are 0 and it stays.
    const Vector2 rest = glm::clamp(_pushed + movement, glm::min(_pushed, 0.0f), glm::max(_pushed, 0.0f));
    Move(rest - _pushed);
}

void PushUIAnimator::Move(Vector2 movement) {
    _pushed += movement;
    engine::RectTransform* rect = GetNode()->Rect();
    rect->SetAnchoredPosition(rect->AnchoredPosition() + movement);
}

}  // namespace atlas
