// How a move speeds up and slows down: from a start to an end value, as time goes from 0 to 1. Some overshoot.
#pragma once

#include <boost/describe.hpp>

namespace atlas {

// Each kind comes in three forms, in this order.
enum class EasingEquations {
    Linear,
    Spring,
    EaseInQuad,
    EaseOutQuad,
    EaseInOutQuad,
    EaseInCubic,
    EaseOutCubic,
    EaseInOutCubic,
    EaseInQuart,
    EaseOutQuart,
    EaseInOutQuart,
    EaseInQuint,
    EaseOutQuint,
    EaseInOutQuint,
    EaseInSine,
    EaseOutSine,
    EaseInOutSine,
    EaseInExpo,
    EaseOutExpo,
    EaseInOutExpo,
    EaseInCirc,
    EaseOutCirc,
    EaseInOutCirc,
    EaseInBounce,
    EaseOutBounce,
    EaseInOutBounce,
    EaseInBack,
    EaseOutBack,
    EaseInOutBack,
    EaseInElastic,
    EaseOutElastic,
    EaseInOutElastic,
};
BOOST_DESCRIBE_ENUM(EasingEquations, Linear, Spring, EaseInQuad, EaseOutQuad, EaseInOutQuad, EaseInCubic, EaseOutCubic,
                    EaseInOutCubic, EaseInQuart, EaseOutQuart, EaseInOutQuart, EaseInQuint, EaseOutQuint,
                    EaseInOutQuint, EaseInSine, EaseOutSine, EaseInOutSine, EaseInExpo, EaseOutExpo, EaseInOutExpo,
                    EaseInCirc, EaseOutCirc, EaseInOutCirc, EaseInBounce, EaseOutBounce, EaseInOutBounce, EaseInBack,
                    EaseOutBack, EaseInOutBack, EaseInElastic, EaseOutElastic, EaseInOutElastic)

float Ease(EasingEquations equation, float start, float end, float time);
// Swings about 0, less and less.
float Punch(float amplitude, float time);

}  // namespace atlas
