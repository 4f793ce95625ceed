// The program's only source of time. Frame clocks hold still within a frame; tests set everything by hand.
#pragma once

#include <cstdint>
#include <optional>

#include "engine/base/DateTime.h"

namespace engine {

class Clock {
public:
    static std::int64_t FrameNumber();
    static float FrameTime();        // seconds since the last frame, times the time scale
    static float RealFrameTime();    // the same, unscaled
    static float SmoothFrameTime();  // scaled, without jitter; equal frames give exactly their time
    static float FixedStep();        // 0.02
    static float Time();             // scaled, since start
    static double PreciseTime();     // the same, for waits
    // Whether a moment of PreciseTime has come, give or take the rounding of frame times.
    static bool HasReached(double time) { return PreciseTime() + 1e-5 >= time; }
    static double RealTime();           // unscaled, since start
    static float TimeSinceSceneLoad();  // since the first scene was loaded; never jumps back
    static float TimeScale();
    static void SetTimeScale(float scale);

    // Runs on within a frame; for measuring.
    static double Stopwatch();
    static DateTime Now();  // local; see DateTime::SetUtcOffset
    static DateTime UtcNow();

    // For the frame loop and for tests.
    static void BeginFrame(float realSeconds);
    static void MarkSceneLoaded();
    static void SetDate(std::optional<DateTime> utc);  // holds the calendar at this date; none: the device's
    static void HoldStopwatch(bool isHeld);            // what is done in slices of time is then done in one piece
    static void Reset();
};

}  // namespace engine
