/*
 * Recognises a tap by ruling out all else while fingers are down. Touched starts the clock and
 * counts fingers, Moved fails it at the drag threshold, and Lifted decides once the last finger is
 * up.
 */
#include "engine/input/TapGesture.h"

#include "engine/app/Clock.h"
#include "engine/input/PointerRouter.h"

namespace engine {

REGISTER_CLASS(TapGesture);

void TapGesture::Touched() {
    if (GetState() != GestureState::Possible) return;
    const auto& touches = GetTouches();
    if (touches.size() == 1) {
        _startTime = Clock::RealTime();
        _fingers = 0;
    }
    // Keeps the peak, because by the time Lifted decides no finger is left to count.
    _fingers = std::max(_fingers, static_cast<int>(touches.size()));
    if (HasTooManyFingers() || !touches.back()->canTap) Fail();
}

void TapGesture::Moved() {
    if (GetState() != GestureState::Possible) return;
    const float threshold = PointerRouter::DragThreshold();
    if (glm::distance(Position(), Start()) >= threshold || SpreadChange() >= threshold) Fail();
}

void TapGesture::Lifted() {
    if (GetState() != GestureState::Possible || !GetTouches().empty()) return;
    const bool isTooLong = _maxSeconds > 0 && Clock::RealTime() - _startTime > _maxSeconds;
    if (isTooLong || _fingers < MinFingers()) return Fail();
    if (!TryBegin()) return;
    SetState(GestureState::Ended);
    OnTapped.Raise(*this);
}

}  // namespace engine
