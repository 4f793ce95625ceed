/*
 * Keeps the touches and the state of one gesture and turns the movement of its fingers into a
 * middle, a movement and a scale factor. GestureRunner drives it through Receive(),
 * FollowTouches(), Release() and Pinch(); these bring the shared numbers up to date and then call
 * the hooks of the derived class, which decides on the state. Whenever the set of fingers changes,
 * Rebase() measures afresh from the fingers that are down.
 */
#include "engine/input/Gesture.h"

#include "engine/app/Device.h"
#include "engine/input/GestureRunner.h"

namespace engine {

namespace {

// There must be at least one touch, since the sum is divided by their count.
Vector2 Middle(const std::vector<std::shared_ptr<GestureTouch>>& touches) {
    Vector2 sum(0);
    for (const auto& touch : touches) sum += touch->position;
    return sum / static_cast<float>(touches.size());
}

}  // namespace

float CentimetresToPixels(float centimetres) {
    constexpr float UsualDotsPerInch = 96;
    const float dotsPerInch = Device::Facts().dotsPerInch;
    // At 96 dots per inch, 1 centimetre gives 1 / 2.54 * 96, about 37.8 pixels. A display that
    // reports no density counts as 96.
    return centimetres / 2.54f * (dotsPerInch > 0 ? dotsPerInch : UsualDotsPerInch);
}

void Gesture::AddFriend(Gesture* gesture) {
    if (gesture && !IsFriendOf(*gesture)) _friends.push_back(gesture);
}

bool Gesture::IsFriendOf(const Gesture& other) const {
    const auto names = [](const Gesture& one, const Gesture& two) {
        return std::any_of(one._friends.begin(), one._friends.end(), [&](const auto& ref) { return ref == &two; });
    };
    // One side's list is enough: friendship holds both ways.
    return names(*this, other) || names(other, *this);
}

void Gesture::OnEnabled() {
    _state = _previousState = GestureState::Possible;
    GestureRunner::Add(this);
}

void Gesture::OnDisabled() {
    GestureRunner::Remove(this);
    // The touches are dropped first, so handlers of the cancellation find no fingers left.
    _touches.clear();
    if (IsRunning()) SetState(GestureState::Cancelled);
}

bool Gesture::FingersFit() const {
    const int count = static_cast<int>(_touches.size());
    return count >= _minFingers && count <= _maxFingers;
}

bool Gesture::TryBegin() {
    if (GestureRunner::MayBegin(*this)) return true;
    Fail();
    return false;
}

void Gesture::SetState(GestureState state) {
    // The state is changed before the events are raised, so handlers read the new one. Setting the
    // same state again raises nothing, though PreviousState() then equals it.
    _previousState = std::exchange(_state, state);
    if (_previousState == state) return;
    OnStateChanged.Raise(*this);
    if (state == GestureState::Cancelled) OnCancelled.Raise(*this);
}

// Raises no event, unlike SetState().
void Gesture::StartOver() { _previousState = std::exchange(_state, GestureState::Possible); }

float Gesture::Spread() const {
    float sum = 0;
    for (const auto& touch : _touches) sum += glm::distance(touch->position, _position);
    return sum / static_cast<float>(_touches.size());
}

float Gesture::SpreadChange() const { return std::abs(_spread - _startSpread); }

// A finger that joins or leaves moves the middle, which is no movement of the hand.
void Gesture::Rebase() {
    _touchCount = static_cast<int>(_touches.size());
    // The middle must be set before Spread(), which measures the distances from it.
    _position = _start = Middle(_touches);
    _spread = _startSpread = Spread();
    _movement = _frameMovement = _lastFrameMovement = Vector2(0);
    _scaleFactor = 1;
}

void Gesture::Receive(const std::shared_ptr<GestureTouch>& touch) {
    if (_touches.empty()) {
        _sequence.clear();
        StartOver();
    }
    _touches.push_back(touch);
    _sequence.push_back(touch);
    Rebase();
    Touched();
}

void Gesture::FollowTouches() {
    if (_touches.empty()) return;
    const Vector2 position = Middle(_touches);
    // This also stores the new middle, on which the call of Spread() below relies.
    _movement = position - std::exchange(_position, position);
    const float spread = Spread();
    // Fingers that touch each other say nothing about a scale.
    _scaleFactor = _spread > 1 && spread > 1 ? spread / _spread : 1;
    if (_movement == Vector2(0) && spread == _spread) return;
    _spread = spread;
    _frameMovement += _movement;
    Moved();
}

void Gesture::Release(const std::shared_ptr<GestureTouch>& touch, bool isCancelled) {
    if (std::erase(_touches, touch) == 0) return;
    isCancelled ? Cancel() : Lifted();
    if (!_touches.empty()) Rebase();
}

void Gesture::Pinch(Vector2 position, float factor) {
    // A pinch stands for two fingers, so gestures that do not accept exactly that many ignore it.
    if (_minFingers > 2 || _maxFingers < 2) return;
    if (_touches.empty()) {
        _sequence.clear();
        StartOver();
    }
    _position = position;
    _touchCount = 2;
    _movement = Vector2(0);
    // Movement left from an earlier stroke must not come back through ShowLastMovement().
    if (!IsRunning()) _frameMovement = _lastFrameMovement = Vector2(0);
    _scaleFactor = factor;
    Pinched();
    // Puts the position back to the fingers' middle; otherwise the next FollowTouches() would take
    // the way from the wheel's position for a movement.
    if (!_touches.empty()) Rebase();
}

void Gesture::EndFrame() { _lastFrameMovement = std::exchange(_frameMovement, Vector2(0)); }

void Gesture::ShowLastMovement() {
    // A finger may lift before it has moved in the present frame; then the frame before tells how
    // it was moving.
    _movement = _frameMovement != Vector2(0) ? _frameMovement : _lastFrameMovement;
    _scaleFactor = 1;
}

void Gesture::Cancel() {
    if (IsRunning())
        SetState(GestureState::Cancelled);
    else if (_state == GestureState::Possible)
        Fail();
}

bool Gesture::SharesTouchesWith(const Gesture& other) const {
    // Touches are compared by identity, as GestureRunner hands one object to all gestures that
    // receive it. Lifted ones count too, until a new sequence begins.
    return std::any_of(_sequence.begin(), _sequence.end(), [&](const auto& touch) {
        return std::find(other._sequence.begin(), other._sequence.end(), touch) != other._sequence.end();
    });
}

}  // namespace engine
