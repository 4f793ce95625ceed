/*
 * Wraps the scene's time at the length of the beat and, on a software context, rounds it down to
 * thirtieths: 0.05 becomes 1/30.
 */
#include "engine/render/Pulse.h"

#include <cmath>

#include "engine/app/Clock.h"
#include "engine/render/Screen.h"
#include "engine/render/gpu/GpuObject.h"

namespace engine {

float TimeWithinBeat(float seconds) {
    constexpr float StepsPerSecond = 30;
    const float time = std::fmod(Clock::TimeSinceSceneLoad(), seconds);
    if (!Graphics::IsAvailable() || !GpuContext::IsSoftware()) return time;
    return std::floor(time * StepsPerSecond) / StepsPerSecond;
}

}  // namespace engine
