// A value over time through authored keys with tangents. Outside the keys the end values hold; between them it may
// overshoot.
#pragma once

#include <vector>

namespace engine {

struct CurveKey {
    float time = 0;
    float value = 0;
    float inTangent = 0;
    float outTangent = 0;
    bool operator==(const CurveKey&) const = default;
};

class Curve {
public:
    Curve() = default;
    explicit Curve(std::vector<CurveKey> keys);

    static Curve Linear(float fromTime, float fromValue, float toTime, float toValue);
    static Curve EaseInOut(float fromTime, float fromValue, float toTime, float toValue);

    float Evaluate(float time) const;
    const std::vector<CurveKey>& Keys() const { return _keys; }
    bool operator==(const Curve&) const = default;

private:
    std::vector<CurveKey> _keys;  // by time
};

}  // namespace engine
