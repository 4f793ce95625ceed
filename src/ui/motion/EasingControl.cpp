/*
 * Moves a time between 0 and 1 in a routine and turns it into a value by easing. SetPlayState
 * starts and stops that routine; Tick advances the time, tells the listeners, and lets EndPass
 * loop or finish. When the node is disabled, the direction is kept as the previous state, and
 * Resume takes it up again.
 */
#include "ui/motion/EasingControl.h"

#include "engine/app/Clock.h"

namespace atlas {

REGISTER_CLASS(EasingControl);

void EasingControl::SetPlayState(PlayState target) {
    if (!IsActiveAndEnabled()) {
        _playState = PlayState::Paused;
        // Kept as the previous state, so that Resume in OnEnabled starts it.
        _previousPlayState = target;
        return;
    }
    if (target == _playState) return;
    _previousPlayState = std::exchange(_playState, target);
    OnStateChange();
    _ticker.Stop();
    if (IsPlaying()) _ticker = StartRoutine(Ticker());
}

void EasingControl::Pause() {
    if (IsPlaying()) SetPlayState(PlayState::Paused);
}

void EasingControl::Resume() {
    if (_playState == PlayState::Paused) SetPlayState(_previousPlayState);
}

void EasingControl::Stop() {
    SetPlayState(PlayState::Stopped);
    _previousPlayState = PlayState::Stopped;
    _loops = 0;
    if (endBehaviour == EndBehaviour::Reset) SeekToBeginning();
}

void EasingControl::OnEnabled() { Resume(); }

// Not by SetPlayState, which on an inactive node would remember Paused in place of the direction.
// No state change is raised here.
void EasingControl::OnDisabled() {
    if (!IsPlaying()) return;
    _previousPlayState = std::exchange(_playState, PlayState::Paused);
    _ticker.Stop();
}

engine::Routine EasingControl::Ticker() {
    while (true) {
        co_await (timeType == TimeType::Fixed ? engine::FixedStep() : engine::EndOfFrame());
        switch (timeType) {
            case TimeType::Normal:
                Tick(engine::Clock::FrameTime());
                break;
            case TimeType::Real:
                Tick(engine::Clock::RealFrameTime());
                break;
            case TimeType::Fixed:
                Tick(engine::Clock::FixedStep());
                break;
        }
    }
}

void EasingControl::SetValue(float value) {
    _currentOffset = value - _currentValue;
    _currentValue = value;
    OnUpdated();
}

void EasingControl::Tick(float seconds) {
    // With a duration of 2, a frame of 0.5 seconds moves the time by 0.25.
    const float step = duration > 0 ? seconds / duration : 1;
    const float target = _playState == PlayState::Reversing ? 0.0f : 1.0f;
    _currentTime = engine::MoveTowards(_currentTime, target, step);
    SetValue(engine::LerpUnclamped(startValue, endValue, Ease(equation, 0, 1, _currentTime)));
    // Asked again, since a listener of the update may have paused or stopped it.
    if (IsPlaying() && engine::Approximately(_currentTime, target)) EndPass();
}

void EasingControl::EndPass() {
    ++_loops;
    // With loopCount 2 the third pass completes. In PingPong, the way there and the way back count
    // as one pass each.
    if (loopCount >= 0 && _loops > loopCount) {
        // Before Stop, so that listeners still see the state and the number of loops.
        OnComplete();
        return Stop();
    }
    if (loopType == LoopType::PingPong)
        SetPlayState(_playState == PlayState::Playing ? PlayState::Reversing : PlayState::Playing);
    else
        SeekToBeginning();
    OnLoop();
}

void EasingControl::SeekToTime(float time) {
    _currentTime = duration > 0 ? engine::Clamp01(time / duration) : engine::Clamp01(time);
    SetValue(engine::LerpUnclamped(startValue, endValue, _currentTime));
}

}  // namespace atlas
