/*
 * Opens a panel at one of two positions and remembers in _lastState which one was asked for, so
 * that a repeated request is refused while the node is active.
 */
#include "ui/panels/MultipleStatesPanelController.h"

#include "engine/base/Log.h"

namespace atlas {

REGISTER_CLASS(MultipleStatesPanelController);

bool MultipleStatesPanelController::ShowPanel(UIAnimationState openState, Callback onFinish) {
    if (openState == _lastState && GetNode()->ActiveSelf()) return false;
    _lastState = openState;
    engine::LogInfo([this] { return "ShowPanel : " + GetNode()->Name(); });
    BeginMove(Transit::Showing, onFinish);
    OnBeginShow(onFinish);
    return true;
}

void MultipleStatesPanelController::OnBeginShow(const Callback& onComplete) {
    GetNode()->SetActive(true);
    auto* animator = GetNode()->Get<MultipleStatesUIAnimator>();
    if (!animator) {
        engine::LogError("multipleStatesPanelController in " + GetNode()->Name() +
                         "requires an UIMultipleStatesAnimator");
        return PanelController::OnBeginShow(onComplete);
    }
    // A show that names no open position, such as the first one or one after a close, goes to
    // openState1.
    if (_lastState == UIAnimationState::none || _lastState == UIAnimationState::closed)
        _lastState = UIAnimationState::openState1;
    animator->Show(_lastState, EndOfMove());
}

void MultipleStatesPanelController::OnClosePanel(const Callback& onFinished) {
    // Without this, ShowPanel would refuse the same open state while the node is still active.
    _lastState = UIAnimationState::closed;
    PanelController::OnClosePanel(onFinished);
}

}  // namespace atlas
