/*
 * Keeps the program's time in one shared state that BeginFrame advances, so that between two calls
 * of it all readers see the same frame times. Stopwatch and UtcNow read the system's clocks
 * instead, unless a value has been set for them to return. Reset puts everything back, the time
 * scale and those set values included.
 */
#include "engine/app/Clock.h"

#include <chrono>

namespace engine {

namespace {

struct State {
    std::int64_t frame = 0;
    float frameTime = 0;
    float realFrameTime = 0;
    double time = 0;
    double realTime = 0;
    float timeScale = 1;
    std::array<float, 8> lastFrames{};  // scaled
    std::size_t lastFrameCount = 0;
    std::optional<double> sceneLoadedAt;
    std::optional<DateTime> date;
    std::optional<double> heldStopwatch;
};
State state;

}  // namespace

std::int64_t Clock::FrameNumber() { return state.frame; }
float Clock::FrameTime() { return state.frameTime; }
float Clock::RealFrameTime() { return state.realFrameTime; }
float Clock::FixedStep() { return 0.02f; }
float Clock::Time() { return static_cast<float>(state.time); }
double Clock::PreciseTime() { return state.time; }
double Clock::RealTime() { return state.realTime; }
float Clock::TimeScale() { return state.timeScale; }
// A negative scale becomes 0, which stops scaled time while real time goes on; a change takes
// effect at the next BeginFrame.
void Clock::SetTimeScale(float scale) { state.timeScale = std::max(scale, 0.0f); }

// The mean of the last frames; summed in double, it is exact for equal ones.
float Clock::SmoothFrameTime() {
    // After three frames only three slots are filled, so the sum is divided by 3 and not by 8.
    const std::size_t count = std::min(state.lastFrameCount, state.lastFrames.size());
    double sum = 0;
    for (std::size_t i = 0; i < count; ++i) sum += state.lastFrames[i];
    return count == 0 ? 0.0f : static_cast<float>(sum / static_cast<double>(count));
}

float Clock::TimeSinceSceneLoad() {
    return state.sceneLoadedAt ? static_cast<float>(state.time - *state.sceneLoadedAt) : 0.0f;
}

void Clock::BeginFrame(float realSeconds) {
    ++state.frame;
    state.realFrameTime = std::max(realSeconds, 0.0f);
    state.frameTime = state.realFrameTime * state.timeScale;
    state.realTime += state.realFrameTime;
    state.time += state.frameTime;
    // The slots form a ring: the ninth frame, with the count at 8, overwrites slot 0.
    state.lastFrames[state.lastFrameCount++ % state.lastFrames.size()] = state.frameTime;
}

void Clock::MarkSceneLoaded() {
    // Only the first call counts until Reset.
    if (!state.sceneLoadedAt) state.sceneLoadedAt = state.time;
}

double Clock::Stopwatch() {
    if (state.heldStopwatch) return *state.heldStopwatch;
    // The zero point of the steady clock is arbitrary, so only differences between two readings
    // mean something.
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

DateTime Clock::UtcNow() {
    if (state.date) return *state.date;
    using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, DateTime::TicksPerSecond>>;
    const auto sinceEpoch = std::chrono::system_clock::now().time_since_epoch();
    return {DateTime::UnixEpoch + std::chrono::duration_cast<Ticks>(sinceEpoch).count(), DateTimeKind::Utc};
}

DateTime Clock::Now() { return UtcNow().ToLocal(); }

void Clock::SetDate(std::optional<DateTime> utc) { state.date = utc; }
// Holding again while held keeps the same value, as Stopwatch then returns the held one.
void Clock::HoldStopwatch(bool isHeld) { state.heldStopwatch = isHeld ? std::optional(Stopwatch()) : std::nullopt; }
void Clock::Reset() { state = {}; }

}  // namespace engine
