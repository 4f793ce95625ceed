// Watches the accelerometer, and tells frame by frame when a shake starts and ends. A shake lasts 0.1 seconds at least.
#pragma once

#include "engine/scene/Component.h"

namespace atlas {

class ShakeDetector : public engine::Component {
public:
    // All false without a detector. The last two hold for one frame.
    static bool IsShaking();
    static bool Started();
    static bool Ended();

    void OnCreated() override;
    void OnStart() override;
    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(ShakeDetector, (engine::Component), (), (),
                         (_accelerometerUpdateInterval, _lowPassKernelWidthInSeconds, _shakeDetectionThreshold))

private:
    float _accelerometerUpdateInterval = 1 / 60.0f;  // seconds
    float _lowPassKernelWidthInSeconds = 1;
    float _shakeDetectionThreshold = 2;  // times the gravity

    engine::Vector3 _lowPassValue{0};
    float _breakToShake = 0;  // what is left of the shortest shake
    bool _isShaking = false;
    bool _previousShaking = false;
};

}  // namespace atlas
