#include "engine/input/FlickGesture.h"

#include "engine/app/Clock.h"

namespace engine {

REGISTER_CLASS(FlickGesture);

// The path begins at the last place before the time that counts, so that a stroke within one slow frame is seen too.
void FlickGesture::Remember() {
    const double now = Clock::RealTime();
    _path.push_back({now, Position()});
    while (_path.size() > 2 && _path[1].time < now - static_cast<double>(_seconds)) _path.pop_front();
}

void FlickGesture::Touched() {
    _path.clear();
    Remember();
    if (HasTooManyFingers()) Fail();
}

void FlickGesture::Moved() { Remember(); }

void FlickGesture::Lifted() {
    if (GetState() != GestureState::Possible || !GetTouches().empty()) return;
    Remember();
    _vector = _path.back().position - _path.front().position;
    if (glm::length(_vector) < CentimetresToPixels(_minDistance)) return Fail();
    if (!TryBegin()) return;
    SetState(GestureState::Ended);
    OnFlicked.Raise(*this);
}

}  // namespace engine
