// Work that spans frames, written as a coroutine:
//
//     Routine Fader::FadeOut() {
//         while (_alpha > 0) {
//             _alpha -= Clock::FrameTime();
//             co_await NextFrame();
//         }
//         co_await Seconds(0.5f);
//     }
//     ... StartRoutine(FadeOut());
//
// The first step runs inside the call that starts it. Every wait ends in a later frame, also one of 0 seconds, except
// the end of the frame (this one's) and fixed steps. Arguments are copied into the coroutine: pass values, not
// references, and never start a lambda with captures as a coroutine (its captures die with the lambda).
#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>

#include "engine/base/Async.h"
#include "engine/scene/Object.h"

namespace engine {

struct RoutineState;

// Names a started routine.
class RoutineHandle {
public:
    RoutineHandle() = default;
    bool IsRunning() const;
    // Safe from inside: the running step goes on to its next wait, then its locals are destroyed.
    void Stop();
    explicit operator bool() const { return _state != nullptr; }

private:
    friend class Component;
    friend class Routine;
    friend class RoutineRunner;
    explicit RoutineHandle(std::shared_ptr<RoutineState> state) : _state(std::move(state)) {}
    std::shared_ptr<RoutineState> _state;
};

// What a coroutine waits for. Made by the functions below.
struct RoutineWait {
    enum class Kind { NextFrame, EndOfFrame, Seconds, RealSeconds, FixedStep, Until, Routine, Operation };
    Kind kind = Kind::NextFrame;
    float seconds = 0;
    std::function<bool()> condition;
    std::shared_ptr<RoutineState> routine;
    std::shared_ptr<AsyncOperation> operation;
};

inline RoutineWait NextFrame() { return {}; }
inline RoutineWait EndOfFrame() { return {.kind = RoutineWait::Kind::EndOfFrame}; }
inline RoutineWait Seconds(float seconds) { return {.kind = RoutineWait::Kind::Seconds, .seconds = seconds}; }
inline RoutineWait RealSeconds(float seconds) { return {.kind = RoutineWait::Kind::RealSeconds, .seconds = seconds}; }
inline RoutineWait FixedStep() { return {.kind = RoutineWait::Kind::FixedStep}; }
inline RoutineWait Until(std::function<bool()> condition) {
    return {.kind = RoutineWait::Kind::Until, .condition = std::move(condition)};
}

// A coroutine that has not been started. `co_await` on another Routine runs it inside this one: it stops with this one,
// and its exception arrives here. Also `co_await` a RoutineHandle (its exception arrives here too) or a shared pointer
// to an AsyncOperation (which has its error text).
class Routine {
public:
    struct promise_type;
    using Coroutine = std::coroutine_handle<promise_type>;

    Routine(Routine&& other) noexcept : _coroutine(std::exchange(other._coroutine, {})) {}
    Routine& operator=(Routine&&) = delete;
    ~Routine();

private:
    friend class RoutineRunner;
    friend struct promise_type;
    explicit Routine(Coroutine coroutine) : _coroutine(coroutine) {}
    Coroutine _coroutine;
};

// Runs routines frame by frame, in the order in which they were started. Components start theirs by StartRoutine; those
// of the persistent runner belong to nobody and outlive all scenes.
class RoutineRunner {
public:
    static RoutineHandle StartPersistent(Routine routine);
    // Ends with the owner.
    static RoutineHandle Start(Routine routine, const Object* owner);
    static void StopAllOf(const Object* owner);
    // Only those that were started up to this one.
    static void StopAllOf(const Object* owner, std::uint64_t lastNumber);
    static std::uint64_t LastNumber();

    // For the frame loop.
    static void RunFrameWaits();
    static void RunFixedWaits();
    static void RunEndOfFrameWaits();
    static void StopEverything();
};

}  // namespace engine

#include "engine/scene/RoutinePromise.h"
