/*
 * Tells a shake by how far the present acceleration lies from its own slow average. The static
 * questions read the one held detector; Started and Ended compare its last two updates.
 */
#include "help/feedback/ShakeDetector.h"

#include "engine/app/Clock.h"
#include "engine/app/Device.h"
#include "engine/base/Single.h"

namespace atlas {

REGISTER_CLASS(ShakeDetector);

namespace {

constexpr float ShortestShake = 0.1f;

struct Held {
    engine::Ref<ShakeDetector> instance;
};
engine::Ref<ShakeDetector>& Detector() { return engine::Single<Held>::Instance().instance; }

engine::Vector3 Acceleration() { return engine::Device::Facts().acceleration.value_or(engine::Vector3(0)); }

}  // namespace

bool ShakeDetector::IsShaking() { return Detector() && Detector()->_isShaking; }
bool ShakeDetector::Started() { return IsShaking() && !Detector()->_previousShaking; }
// IsShaking is also false without a detector, so this asks for one first.
bool ShakeDetector::Ended() { return Detector() && !IsShaking() && Detector()->_previousShaking; }

void ShakeDetector::OnCreated() { Detector() = this; }

// From zero, the average would need time to reach the steady pull of gravity, which could pass for
// a shake.
void ShakeDetector::OnStart() { _lowPassValue = Acceleration(); }

void ShakeDetector::OnUpdate() {
    const engine::Vector3 acceleration = Acceleration();
    _lowPassValue =
        engine::Lerp(_lowPassValue, acceleration, _accelerometerUpdateInterval / _lowPassKernelWidthInSeconds);
    _previousShaking = _isShaking;
    // A new shake lasts at least 0.1 seconds: with frames of 0.04 the rest goes 0.1, 0.06, 0.02,
    // -0.02, and only then may it end.
    _isShaking = glm::length(acceleration - _lowPassValue) >= _shakeDetectionThreshold || _breakToShake > 0;
    if (_isShaking) _breakToShake = _previousShaking ? _breakToShake - engine::Clock::FrameTime() : ShortestShake;
}

}  // namespace atlas
