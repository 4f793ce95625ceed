// Frame rates over a stretch of frames: short samples to show, their extremes, and the mean of the single frames'
// rates.
#pragma once

#include <limits>
#include <optional>

#include "engine/base/Color.h"

namespace atlas {

class FrameRateMeter {
public:
    explicit FrameRateMeter(float updateInterval = 0.05f)
        : _updateInterval(updateInterval), _timeleft(updateInterval) {}

    // Gives the rate of the sample that this frame completes, if it does.
    std::optional<float> AddFrame(float frameTime, float timeScale);

    float MinFps() const { return _minFps; }
    float MaxFps() const { return _maxFps; }
    // Not frames over time: a quick frame counts as much as a slow one.
    float AvgFps() const { return _total.Mean(); }

    static engine::Color ColorOf(float fps);

private:
    struct Rates {
        float accum = 0;
        int frames = 0;
        float Mean() const { return frames > 0 ? accum / static_cast<float>(frames) : 0; }
    };

    float _updateInterval;
    float _timeleft;
    Rates _sample;
    Rates _total;
    float _minFps = std::numeric_limits<float>::max();
    float _maxFps = std::numeric_limits<float>::lowest();
};

}  // namespace atlas
