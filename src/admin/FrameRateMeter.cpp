/*
 * Adds each frame's rate to a short sample and to a running total; a completed sample updates the
 * extremes and is returned.
 */
#include "admin/FrameRateMeter.h"

namespace atlas {

std::optional<float> FrameRateMeter::AddFrame(float frameTime, float timeScale) {
    // Such a frame has no rate, as it would divide by zero.
    if (frameTime <= 0) return std::nullopt;
    for (Rates* rates : {&_sample, &_total}) {
        rates->accum += timeScale / frameTime;
        ++rates->frames;
    }
    _timeleft -= frameTime;
    if (_timeleft > 0) return std::nullopt;

    // Takes the mean and empties the sample in one step.
    const float fps = std::exchange(_sample, {}).Mean();
    _timeleft = _updateInterval;
    _minFps = std::min(_minFps, fps);
    _maxFps = std::max(_maxFps, fps);
    return fps;
}

engine::Color FrameRateMeter::ColorOf(float fps) {
    constexpr engine::Color Red{1, 0, 0, 1}, Green{0, 1, 0, 1};
    return fps < 10 ? Red : fps < 30 ? engine::White : Green;
}

}  // namespace atlas
