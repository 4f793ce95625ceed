/*
 * Maps a time from 0 to 1 to a progress, by which Ease blends start and end without clamping, so
 * that overshoot gets through. Progress finds the curve by arithmetic on the enum's value: the
 * kind picks an "in" shape from the table, the form tells how to turn it. Linear, Spring and Punch
 * have formulas of their own.
 */
#include "ui/motion/EasingEquations.h"

#include <cmath>
#include <numbers>

#include "engine/base/Maths.h"

namespace atlas {

namespace {

constexpr float Pi = std::numbers::pi_v<float>;
constexpr float Swing = 2 * Pi / 0.3f;  // of Punch and the elastic ones, in radians for a time of 1

// Starts at 0, where the sine is 0, and ends at 1, where both factors of 1 - t vanish.
float Spring(float t) {
    t = engine::Clamp01(t);
    const float swing = std::sin(t * Pi * (0.2f + 2.5f * t * t * t));
    return (swing * std::pow(1 - t, 2.2f) + t) * (1 + 1.2f * (1 - t));
}

// Four parabolas of the same steepness, which meet at a height of 1. For t = 0.5 the second one
// applies: 7.5625 * 0.04545² + 0.75 is about 0.766.
float BounceOut(float t) {
    constexpr float Steepness = 7.5625f, Unit = 1 / 2.75f;
    struct Arc {
        float end, middle, height;
    };
    constexpr Arc arcs[] = {{Unit, 0, 0}, {2 * Unit, 1.5f * Unit, 0.75f}, {2.5f * Unit, 2.25f * Unit, 0.9375f}};
    for (const Arc& arc : arcs)
        if (t < arc.end) return Steepness * (t - arc.middle) * (t - arc.middle) + arc.height;
    const float last = t - 2.625f * Unit;
    return Steepness * last * last + 0.984375f;
}

float ElasticIn(float t) {
    // At 0 the formula would give about -0.0005 rather than 0.
    if (t == 0 || t == 1) return t;
    return -std::exp2(10 * (t - 1)) * std::sin((t - 1 - 0.075f) * Swing);
}

// Below 0 until t = overshoot / (overshoot + 1), about 0.63 for Overshoot.
float BackIn(float t, float overshoot) { return t * t * ((overshoot + 1) * t - overshoot); }

// The "in" form of each kind. The others are this one turned round, and both halves one after the other.
constexpr float Overshoot = 1.70158f;
using Shape = float (*)(float);
// In the order of the enum's kinds, because Progress uses number / 3 as the index. EaseOutCubic
// has number 4: shape 1, form 1, so t = 0.5 gives 1 - 0.5³ = 0.875.
constexpr Shape shapes[] = {
    [](float t) { return t * t; },
    [](float t) { return t * t * t; },
    [](float t) { return t * t * t * t; },
    [](float t) { return t * t * t * t * t; },
    [](float t) { return 1 - std::cos(t * Pi / 2); },
    [](float t) { return std::exp2(10 * (t - 1)); },
    [](float t) { return 1 - std::sqrt(1 - t * t); },
    [](float t) { return 1 - BounceOut(1 - t); },
    [](float t) { return BackIn(t, Overshoot); },
    ElasticIn,
};
// InOut halves the height of its shape. This one dips to about -0.2, which leaves -0.1, as deep as
// EaseInBack.
constexpr Shape backInBothWays = [](float t) { return BackIn(t, Overshoot * 1.525f); };

float Progress(EasingEquations equation, float t) {
    if (equation == EasingEquations::Linear) return t;
    if (equation == EasingEquations::Spring) return Spring(t);
    const int number = static_cast<int>(equation) - static_cast<int>(EasingEquations::EaseInQuad);
    const Shape shape = equation == EasingEquations::EaseInOutBack ? backInBothWays : shapes[number / 3];
    enum { In, Out, InOut };
    switch (number % 3) {
        case In:
            return shape(t);
        case Out:
            return 1 - shape(1 - t);
        default:
            return t < 0.5f ? shape(2 * t) / 2 : 1 - shape(2 - 2 * t) / 2;
    }
}

}  // namespace

float Ease(EasingEquations equation, float start, float end, float time) {
    return engine::LerpUnclamped(start, end, Progress(equation, time));
}

float Punch(float amplitude, float time) {
    // At 1 the swing would still be off by almost a thousandth of the amplitude.
    if (time == 0 || time == 1) return 0;
    return amplitude * std::exp2(-10 * time) * std::sin(time * Swing);
}

}  // namespace atlas
