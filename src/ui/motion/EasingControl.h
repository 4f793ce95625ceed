// Plays a value from a start to an end and back, frame by frame: with easing, loops, pauses and seeking.
#pragma once

#include "engine/scene/Component.h"
#include "ui/motion/EasingEquations.h"

namespace atlas {

class EasingControl : public engine::Component {
public:
    enum class TimeType { Normal, Real, Fixed };  // the clock: scaled, unscaled, fixed steps
    enum class PlayState { Stopped, Paused, Playing, Reversing };
    enum class EndBehaviour { Constant, Reset };  // Reset: back at the start when it is stopped
    enum class LoopType { Repeat, PingPong };
    BOOST_DESCRIBE_NESTED_ENUM(TimeType, Normal, Real, Fixed)
    BOOST_DESCRIBE_NESTED_ENUM(PlayState, Stopped, Paused, Playing, Reversing)
    BOOST_DESCRIBE_NESTED_ENUM(EndBehaviour, Constant, Reset)
    BOOST_DESCRIBE_NESTED_ENUM(LoopType, Repeat, PingPong)

    engine::Event<EasingControl&> updateEvent;
    engine::Event<EasingControl&> stateChangeEvent;
    engine::Event<EasingControl&> completedEvent;
    engine::Event<EasingControl&> loopedEvent;

    TimeType timeType = TimeType::Normal;
    EndBehaviour endBehaviour = EndBehaviour::Constant;
    LoopType loopType = LoopType::Repeat;
    float startValue = 0;
    float endValue = 1;
    float duration = 1;  // seconds for one pass; 0 ends it with its first tick
    int loopCount = 0;   // passes after the first; negative: endless
    EasingEquations equation = EasingEquations::Linear;

    PlayState playState() const { return _playState; }
    PlayState previousPlayState() const { return _previousPlayState; }
    bool IsPlaying() const { return _playState == PlayState::Playing || _playState == PlayState::Reversing; }
    float currentTime() const { return _currentTime; }  // 0 to 1
    float currentValue() const { return _currentValue; }
    float currentOffset() const { return _currentOffset; }  // the last change of the value
    int loops() const { return _loops; }                    // passes since the last stop

    // On an inactive node it waits, paused, until the node is activated.
    void Play() { SetPlayState(PlayState::Playing); }
    void Reverse() { SetPlayState(PlayState::Reversing); }
    void Pause();
    void Resume();
    void Stop();
    // Straight there, without the easing.
    void SeekToTime(float time);
    void SeekToBeginning() { SeekToTime(0); }
    void SeekToEnd() { SeekToTime(duration); }

    void OnEnabled() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(EasingControl, (engine::Component),
                         (updateEvent, stateChangeEvent, completedEvent, loopedEvent, timeType, endBehaviour, loopType,
                          startValue, endValue, duration, loopCount, equation, Play, Reverse, Pause, Resume, Stop),
                         (), ())

protected:
    virtual void OnUpdated() { updateEvent.Raise(*this); }
    virtual void OnLoop() { loopedEvent.Raise(*this); }
    virtual void OnComplete() { completedEvent.Raise(*this); }
    virtual void OnStateChange() { stateChangeEvent.Raise(*this); }

private:
    void SetPlayState(PlayState target);
    engine::Routine Ticker();
    void Tick(float seconds);
    void SetValue(float value);
    void EndPass();

    PlayState _playState = PlayState::Stopped;
    PlayState _previousPlayState = PlayState::Stopped;
    float _currentTime = 0;
    float _currentValue = 0;
    float _currentOffset = 0;
    int _loops = 0;
    engine::RoutineHandle _ticker;
};

}  // namespace atlas
