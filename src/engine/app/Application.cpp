/*
 * Drives the program frame by frame through phases, to which other parts add their steps. Start
 * runs the startup steps, Run repeats Step until somebody quits, and Shutdown takes everything
 * down; all of them share one State. A request to quit only sets a flag, so the frame in progress
 * is completed before Run leaves its loop. A step that throws is logged and does not keep the
 * steps after it from running.
 */
#include "engine/app/Application.h"

#include <chrono>
#include <thread>

#include "engine/app/Clock.h"
#include "engine/app/Device.h"
#include "engine/base/Async.h"
#include "engine/base/Single.h"
#include "engine/io/Files.h"
#include "engine/io/Resources.h"
#include "engine/io/Settings.h"
#include "engine/scene/DelayedCall.h"
#include "engine/scene/Failure.h"
#include "engine/scene/NodeLife.h"
#include "engine/scene/Routine.h"
#include "engine/scene/Scene.h"

namespace engine {

namespace {

struct State {
    ApplicationOptions options;
    bool isRunning = false;  // between Start and Shutdown
    bool isQuitting = false;
    int exitCode = 0;
    bool isPaused = false;
    double fixedTime = 0;     // not yet covered by fixed steps
    double nextSettings = 0;  // when they are written again after a failure
};

State& TheState() {
    static State state;
    return state;
}

using Steps = std::vector<std::function<void()>>;

// Made on first use, because a PhaseHook may add steps while static objects elsewhere are still
// being constructed. A step must not add to the phase that is running, since growth would
// invalidate the loop in Run.
Steps& StepsOf(FramePhase phase) {
    static std::map<FramePhase, Steps> steps;
    return steps[phase];
}

void Run(FramePhase phase) {
    for (const std::function<void()>& step : StepsOf(phase)) {
        try {
            step();
        } catch (...) {
            LogFailure(nullptr, "A step of the frame");
        }
    }
}

// After a long stop the steps that were missed are not all made up for.
void RunFixedSteps() {
    constexpr int MostInAFrame = 100;
    double& time = TheState().fixedTime;
    // A frame of 0.05 s gives two steps of 0.02 s and leaves 0.01 s for the next frame. At most 2
    // s are kept, so a frame of 5 s gives 100 steps and the rest is dropped.
    time = std::min(time + Clock::FrameTime(), static_cast<double>(Clock::FixedStep()) * MostInAFrame);
    // The small tolerance keeps rounding from pushing a due step into the next frame; the
    // remainder may thus fall slightly below zero.
    while (time + 1e-5 >= Clock::FixedStep()) {
        time -= Clock::FixedStep();
        NodeLife::RunFixedUpdates();
        RoutineRunner::RunFixedWaits();
        Run(FramePhase::Fixed);
    }
}

// Where no display sets the pace, the loop must not eat a whole processor.
int FrameLimit() {
    constexpr int Unseen = 30;
    const State& state = TheState();
    const bool isUnseen = state.isPaused || state.options.hidden || !state.options.withGraphics;
    return isUnseen ? Unseen : Device::TargetFrameRate();
}

void WaitForNextFrame(double frameBegan) {
    const int limit = FrameLimit();
    if (limit <= 0) return;
    // Counts from the start of the frame: at a limit of 30, a frame that took 10 ms sleeps for
    // about 23 ms.
    const double rest = frameBegan + 1.0 / limit - Clock::Stopwatch();
    if (rest > 0) std::this_thread::sleep_for(std::chrono::duration<double>(rest));
}

void SaveSettings() {
    constexpr double PauseAfterFailure = 10;
    State& state = TheState();
    // After a failure, saving rests for 10 s of real time instead of being tried again each frame;
    // quitting overrides that rest.
    if (Clock::RealTime() < state.nextSettings && !state.isQuitting) return;
    state.nextSettings = Settings::Save() ? 0 : Clock::RealTime() + PauseAfterFailure;
}

void CleanUp() {
    NodeLife::FreeDestroyed();
    Run(FramePhase::Cleanup);
    SaveSettings();
}

}  // namespace

void Application::AddPhase(FramePhase phase, std::function<void()> step) { StepsOf(phase).push_back(std::move(step)); }

void Application::Start(const ApplicationOptions& options) {
    State& state = TheState();
    state.options = options;
    state.isRunning = true;
    state.isQuitting = false;
    state.exitCode = 0;
    // Before all others, because these may look into settings and assets.
    if (!options.dataFolder.empty()) Files::SetDataFolder(options.dataFolder);
    if (!options.assetsFolder.empty()) Resources::SetFolders({options.assetsFolder});
    // Qualified, since within the class the plain name means Application::Run.
    engine::Run(FramePhase::Startup);
}

const ApplicationOptions& Application::Options() { return TheState().options; }

int Application::Run() {
    // After a long stop, such as a scene that begins, moves and fades go on where they were.
    constexpr double LongestFrame = 1;
    double last = Clock::Stopwatch();
    while (!IsQuitting()) {
        const double now = Clock::Stopwatch();
        // The length runs from the start of the previous frame to the start of this one, the wait
        // included; 4 s of loading reach Step as 1 s.
        Step(static_cast<float>(std::min(now - std::exchange(last, now), LongestFrame)));
        WaitForNextFrame(now);
    }
    Shutdown();
    return TheState().exitCode;
}

void Application::Step(float seconds) {
    // Comes first because RunFixedSteps reads the frame time that it sets.
    Clock::BeginFrame(seconds);
    engine::Run(FramePhase::Window);
    engine::Run(FramePhase::Input);
    Background::Deliver();
    SceneManager::ContinueLoads();
    engine::Run(FramePhase::Background);
    RunFixedSteps();
    NodeLife::RunStarts();
    engine::Run(FramePhase::Start);
    NodeLife::RunUpdates();
    engine::Run(FramePhase::Update);
    DelayedCall::RunDue();
    RoutineRunner::RunFrameWaits();
    engine::Run(FramePhase::Routines);
    NodeLife::RunLateUpdates();
    engine::Run(FramePhase::LateUpdate);
    engine::Run(FramePhase::Scroll);
    engine::Run(FramePhase::Layout);
    engine::Run(FramePhase::Draw);
    RoutineRunner::RunEndOfFrameWaits();
    engine::Run(FramePhase::EndOfFrame);
    engine::Run(FramePhase::Present);
    CleanUp();
}

void Application::Quit(int exitCode) {
    TheState().isQuitting = true;
    TheState().exitCode = exitCode;
}

bool Application::IsQuitting() { return TheState().isQuitting; }

Event<bool&>& Application::OnClosing() {
    static Event<bool&> closing;
    return closing;
}

void Application::Close() {
    bool isHeldUp = false;
    OnClosing().Raise(isHeldUp);
    if (!isHeldUp) Quit();
}

void Application::Shutdown() {
    State& state = TheState();
    // Makes a second call, or one without Start, do nothing.
    if (!std::exchange(state.isRunning, false)) return;
    // Also lets the SaveSettings in CleanUp ignore its rest after a failure.
    state.isQuitting = true;
    Background::FinishAll();  // while the scenes and services live to which it speaks
    NodeLife::SendQuitting();
    SceneManager::UnloadEverything();
    RoutineRunner::StopEverything();
    DelayedCall::CancelEverything();
    Background::FinishAll();  // what the end of the scenes has begun
    ResetSingles();
    SceneManager::UnloadEverything();  // what the last services have made
    ResetSingles();
    CleanUp();
    engine::Run(FramePhase::Shutdown);
    // The exit code stays, as Run returns it after this call; Start resets it.
    state.isPaused = false;
    state.fixedTime = state.nextSettings = 0;
}

void Application::SetPaused(bool paused) {
    // Asking for the state that already holds sends nothing.
    if (std::exchange(TheState().isPaused, paused) == paused) return;
    if (paused)
        NodeLife::SendPaused();
    else
        NodeLife::SendResumed();
}

}  // namespace engine
