/*
 * Reports movement of the right number of fingers. Moved waits for the drag threshold and for
 * TryBegin, then each further movement goes through Transform. A change in the number of fingers
 * ends the gesture or readies it for a new start.
 */
#include "engine/input/TransformGesture.h"

#include "engine/input/PointerRouter.h"

namespace engine {

REGISTER_CLASS(TransformGesture);

void TransformGesture::Touched() { FollowFingerCount(); }

void TransformGesture::Moved() {
    if (IsRunning()) return Transform();
    if (GetState() != GestureState::Possible || !FingersFit()) return;
    const float threshold = PointerRouter::DragThreshold();
    if (glm::distance(Position(), Start()) < threshold && SpreadChange() < threshold) return;
    if (TryBegin()) Transform();
}

void TransformGesture::Lifted() { FollowFingerCount(); }

// With one finger too many or too few it ends; with the right number again it may begin anew.
void TransformGesture::FollowFingerCount() {
    if (IsRunning() && !FingersFit()) End();
    if (GetState() == GestureState::Ended && FingersFit()) StartOver();
}

// Outside a running gesture a pinch is a whole one by itself: it begins, reports once and ends in
// this call.
void TransformGesture::Pinched() {
    if (IsRunning()) return Transform();
    if (GetState() != GestureState::Possible || !TryBegin()) return;
    Transform();
    End();
    if (FingersFit()) StartOver();
}

void TransformGesture::Transform() {
    // Must come before the event, so that listeners can tell the first report from later ones.
    SetState(IsRunning() ? GestureState::Changed : GestureState::Began);
    OnTransformed.Raise(*this);
}

void TransformGesture::End() {
    ShowLastMovement();
    SetState(GestureState::Ended);
}

}  // namespace engine
