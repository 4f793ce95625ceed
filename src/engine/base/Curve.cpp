/*
 * Keeps keys in order of time and computes the value between two neighbours as a cubic Hermite
 * curve.
 */
#include "engine/base/Curve.h"

#include <algorithm>
#include <cmath>

namespace engine {

Curve::Curve(std::vector<CurveKey> keys) : _keys(std::move(keys)) {
    // Stable, so that keys with the same time keep their given order; the last of them counts from
    // that time on.
    std::stable_sort(_keys.begin(), _keys.end(), [](const CurveKey& a, const CurveKey& b) { return a.time < b.time; });
}

Curve Curve::Linear(float fromTime, float fromValue, float toTime, float toValue) {
    const float slope = fromTime == toTime ? 0 : (toValue - fromValue) / (toTime - fromTime);
    return Curve({{fromTime, fromValue, slope, slope}, {toTime, toValue, slope, slope}});
}

Curve Curve::EaseInOut(float fromTime, float fromValue, float toTime, float toValue) {
    // Tangents are zero by default, so the curve leaves and arrives flat and is halfway in value
    // at half the time.
    return Curve({{fromTime, fromValue}, {toTime, toValue}});
}

float Curve::Evaluate(float time) const {
    if (_keys.empty()) return 0;
    // The first key strictly later than the time, so the length below is never zero, even where
    // keys share a time.
    const auto next =
        std::upper_bound(_keys.begin(), _keys.end(), time, [](float t, const CurveKey& key) { return t < key.time; });
    if (next == _keys.begin()) return next->value;
    const CurveKey& from = *(next - 1);
    // An infinite tangent on either side makes a step: the value holds until the next key.
    if (next == _keys.end() || std::isinf(from.outTangent) || std::isinf(next->inTangent)) return from.value;
    // A cubic that meets both keys with their tangents.
    const float length = next->time - from.time;
    const float t = (time - from.time) / length;
    const float t2 = t * t;
    const float t3 = t2 * t;
    return (2 * t3 - 3 * t2 + 1) * from.value + (t3 - 2 * t2 + t) * from.outTangent * length +
           (3 * t2 - 2 * t3) * next->value + (t3 - t2) * next->inTangent * length;
}

}  // namespace engine
