#pragma once

#include <array>

namespace sample {

// What each of four neighbours in a row has of the place `t` between the middle two, so that not even the curvature
// breaks from one to the next: edges that light would show.
inline std::array<float, 4> SplineWeights(float t) {
    const float s = 1 - t, t2 = t * t, s2 = s * s;
    return {s2 * s / 6, (3 * t - 6) * t2 / 6 + 2 / 3.f, (3 * s - 6) * s2 / 6 + 2 / 3.f, t2 * t / 6};
}

}  // namespace sample
