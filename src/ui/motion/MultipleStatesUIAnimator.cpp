#include "ui/motion/MultipleStatesUIAnimator.h"

#include "engine/ui/RectTransform.h"

namespace atlas {

REGISTER_CLASS(MultipleStatesUIAnimator);

engine::Vector2 MultipleStatesUIAnimator::GetShowEndPosition() const {
    switch (_currentState) {
        case UIAnimationState::openState1:
        case UIAnimationState::closed:  // there it comes back
            return _open1AnchoredPosition;
        case UIAnimationState::openState2:
            return _open2AnchoredPosition;
        case UIAnimationState::none:
            break;
    }
    return engine::Vector2(0);
}

// The positions may depend on the size of the screen.
void MultipleStatesUIAnimator::Recalculate() {
    // One that is shown from the start was never asked for a position.
    if (IsShown() && _currentState == UIAnimationState::closed) _currentState = UIAnimationState::openState1;
    Rect().SetAnchoredPosition(IsShown() ? GetShowEndPosition() : GetHideEndPosition());
}

bool MultipleStatesUIAnimator::Show(UIAnimationState state, Callback onFinished) {
    _currentState = state;
    GetNode()->SetActive(true);
    Start(Move::Showing, AnimationTime(), std::move(onFinished));
    return true;
}

bool MultipleStatesUIAnimator::Hide(Callback onFinished) {
    const UIAnimationState before = std::exchange(_currentState, UIAnimationState::closed);
    if (UIAnimator::Hide(std::move(onFinished))) return true;
    _currentState = before;
    return false;
}

}  // namespace atlas
