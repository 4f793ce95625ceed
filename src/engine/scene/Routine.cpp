/*
 * Runs coroutines in slices across frames. Begin puts a shared state into routines and runs it at
 * once up to its first wait. A co_await either adds a nested coroutine as a level or records a
 * wait; the Run functions walk the list, and Continue resumes the innermost level of each routine
 * whose wait is over. When the last level is gone, the waiters are told. An exception climbs from
 * level to level and on to the waiters, or is logged if there are none.
 */
#include "engine/scene/Routine.h"

#include "engine/app/Clock.h"
#include "engine/scene/Failure.h"

namespace engine {

// A started routine with those that it awaits: each level is one coroutine, the innermost last.
struct RoutineState : std::enable_shared_from_this<RoutineState> {
    struct Level {
        Routine::Coroutine coroutine;
        std::int64_t enteredInFrame;
    };
    // Empty means that the routine has ended, in whatever way.
    std::vector<Level> levels;
    std::uint64_t number = 0;  // in the order of their start
    Ref<const Object> owner;
    bool isPersistent = false;

    RoutineWait wait;
    std::int64_t waitsSince = 0;  // the frame, fixed step or end of frame in which the wait began
    double due = 0;

    bool isRunning = false;     // a step or its wait condition is on the stack
    bool goesOnAtOnce = false;  // after entering or leaving a level
    bool isStopped = false;
    std::exception_ptr arriving;  // thrown into the routine when it goes on
    std::exception_ptr failure;   // what ended it
    // Weak, so that being registered here does not keep a waiter in memory.
    std::vector<std::weak_ptr<RoutineState>> waiters;
};

namespace {

using StatePointer = std::shared_ptr<RoutineState>;
using Kind = RoutineWait::Kind;

std::vector<StatePointer> routines;  // in the order of their start
std::uint64_t lastNumber = 0;
std::int64_t fixedSteps = 0;
std::int64_t frameEnds = 0;

std::int64_t CountFor(Kind kind) {
    if (kind == Kind::FixedStep) return fixedSteps;
    if (kind == Kind::EndOfFrame) return frameEnds;
    return Clock::FrameNumber();
}

void BeginWait(RoutineState& state, RoutineWait wait) {
    state.waitsSince = CountFor(wait.kind);
    if (wait.routine) wait.routine->waiters.push_back(state.weak_from_this());
    if (wait.kind == Kind::Seconds) state.due = Clock::PreciseTime() + wait.seconds;
    if (wait.kind == Kind::RealSeconds) state.due = Clock::RealTime() + wait.seconds;
    state.wait = std::move(wait);
}

bool ConditionHolds(RoutineState& state) {
    state.isRunning = true;  // a stop from inside waits until the condition has returned
    // Stays true when the condition throws, so that the routine goes on and meets the exception at
    // its co_await.
    bool holds = true;
    try {
        holds = state.wait.condition();
    } catch (...) {
        state.arriving = std::current_exception();
    }
    state.isRunning = false;
    return holds;
}

bool WaitIsOver(RoutineState& state) {
    // The counter of its kind has to move on at least once: a wait of 0 seconds begun in frame 10
    // is not over before frame 11.
    if (CountFor(state.wait.kind) <= state.waitsSince) return false;
    switch (state.wait.kind) {
        case Kind::Seconds:
            return Clock::HasReached(state.due);
        case Kind::RealSeconds:
            return Clock::RealTime() + 1e-5 >= state.due;
        case Kind::Until:
            return ConditionHolds(state);
        case Kind::Routine:
            return !state.wait.routine || state.wait.routine->levels.empty();
        case Kind::Operation:
            return !state.wait.operation || state.wait.operation->IsDone();
        default:
            return true;
    }
}

void DestroyLevels(RoutineState& state) {
    while (!state.levels.empty()) {
        // The innermost goes first. It leaves the list before it is destroyed, so that destructors
        // of its locals do not find a dying coroutine there.
        const Routine::Coroutine coroutine = state.levels.back().coroutine;
        state.levels.pop_back();
        coroutine.destroy();
    }
}

void LeaveLevel(RoutineState& state) {
    const RoutineState::Level level = state.levels.back();
    state.levels.pop_back();
    // Copied out first, as the promise is destroyed with its coroutine.
    const std::exception_ptr exception = level.coroutine.promise().exception;
    level.coroutine.destroy();
    if (state.levels.empty()) {
        state.failure = exception;
        return;
    }
    state.arriving = exception;
    // Entered in frame 10 and left in 12, the outer level goes on at once; left in 10, it waits
    // for frame 11. Without that wait, an endless loop around a routine that ends at once would
    // never give the frame back.
    if (Clock::FrameNumber() > level.enteredInFrame)
        state.goesOnAtOnce = true;
    else
        BeginWait(state, NextFrame());
}

void Continue(const StatePointer& state);

bool HasLostOwner(const RoutineState& state) { return !state.isPersistent && !state.owner; }

// Entries stay in waiters when a wait is broken off, so a waiter may have ended or be waiting for
// something else by now.
bool IsAwaitedBy(const StatePointer& state, const StatePointer& waiter) {
    return waiter && !waiter->levels.empty() && waiter->wait.kind == Kind::Routine && waiter->wait.routine == state;
}

void TellWaiters(const StatePointer& state) {
    bool isAwaited = false;
    for (const std::weak_ptr<RoutineState>& weak : std::exchange(state->waiters, {})) {
        const StatePointer waiter = weak.lock();
        if (!IsAwaitedBy(state, waiter)) continue;
        // Counts even if the waiter cannot go on yet: it picks up the failure when it does, so
        // nothing is logged here.
        isAwaited = true;
        if (!waiter->isRunning && !HasLostOwner(*waiter) && WaitIsOver(*waiter)) Continue(waiter);
    }
    if (!state->failure || isAwaited) return;
    try {
        std::rethrow_exception(state->failure);
    } catch (...) {
        LogFailure(state->owner.Get(), "A routine");
    }
}

void Continue(const StatePointer& state) {
    state->isRunning = true;
    // Read before the wait is cleared, and null if the awaited routine ended well.
    if (state->wait.routine) state->arriving = state->wait.routine->failure;
    state->wait = {};
    do {
        state->goesOnAtOnce = false;
        // A copy, since resuming may add a level and move the vector's memory. The next pass
        // resumes whichever level is innermost by then.
        const Routine::Coroutine coroutine = state->levels.back().coroutine;
        coroutine.resume();
        if (coroutine.done()) LeaveLevel(*state);
    } while (state->goesOnAtOnce && !state->isStopped);
    // A stop from inside was only noted; now that no step is on the stack, the levels can go. An
    // exception still on its way is kept as the failure.
    if (state->isStopped) {
        if (state->arriving) state->failure = state->arriving;
        DestroyLevels(*state);
    }
    state->isRunning = false;
    if (state->levels.empty()) TellWaiters(state);
}

// Destroying a running coroutine would pull away the frame it executes in, so Continue or
// ContinueAll finishes the job. Waiters are not told; they find the levels empty in a later round.
void Stop(RoutineState& state) {
    state.isStopped = true;
    if (state.isRunning) return;
    // Keeps a stop that comes from a destructor from entering DestroyLevels again.
    state.isRunning = true;
    DestroyLevels(state);
    state.isRunning = false;
}

// Those started meanwhile wait for the next round.
template <class Wanted>
void ContinueAll(Wanted isWanted) {
    for (std::size_t i = 0, count = routines.size(); i < count; ++i) {
        // A pointer of its own, because a routine that starts others may move the vector's memory.
        const StatePointer state = routines[i];
        if (state->levels.empty() || state->isRunning) continue;
        const bool goesOn = !HasLostOwner(*state) && isWanted(state->wait.kind) && WaitIsOver(*state);
        // Asked again, since the condition called by WaitIsOver may have stopped the routine or
        // destroyed its owner.
        if (HasLostOwner(*state) || state->isStopped)
            Stop(*state);
        else if (goesOn)
            Continue(state);
    }
}

StatePointer Begin(Routine::Coroutine coroutine, const Object* owner, bool isPersistent) {
    const auto state = std::make_shared<RoutineState>();
    state->number = ++lastNumber;
    state->owner = owner;
    state->isPersistent = isPersistent;
    coroutine.promise().state = state.get();
    state->levels.push_back({coroutine, Clock::FrameNumber()});
    // Listed before its first step, so that StopAllOf called from inside that step finds it.
    routines.push_back(state);
    Continue(state);
    return state;
}

}  // namespace

Routine::~Routine() {
    // Start takes the handle out, so a coroutine that was handed over is not destroyed here.
    if (_coroutine) _coroutine.destroy();
}

void Routine::promise_type::Waiter::await_suspend(Coroutine) {
    RoutineState& state = *promise->state;
    if (nested) {
        nested.promise().state = &state;
        state.levels.push_back({nested, Clock::FrameNumber()});
        // The loop in Continue resumes the nested coroutine after this one has been suspended, so
        // deep nesting does not pile up on the stack.
        state.goesOnAtOnce = true;
        return;
    }
    BeginWait(state, std::move(wait));
}

void Routine::promise_type::Waiter::await_resume() {
    // Taken out as it is thrown, or it would come again at the next co_await.
    if (const std::exception_ptr exception = std::exchange(promise->state->arriving, nullptr))
        std::rethrow_exception(exception);
}

bool RoutineHandle::IsRunning() const { return _state && !_state->levels.empty() && !_state->isStopped; }

void RoutineHandle::Stop() {
    if (_state) engine::Stop(*_state);
}

RoutineHandle RoutineRunner::Start(Routine routine, const Object* owner) {
    return RoutineHandle(Begin(std::exchange(routine._coroutine, {}), owner, false));
}

RoutineHandle RoutineRunner::StartPersistent(Routine routine) {
    return RoutineHandle(Begin(std::exchange(routine._coroutine, {}), nullptr, true));
}

void RoutineRunner::StopAllOf(const Object* owner) { StopAllOf(owner, lastNumber); }

void RoutineRunner::StopAllOf(const Object* owner, std::uint64_t lastStopped) {
    for (std::size_t i = 0; i < routines.size(); ++i) {
        const StatePointer state = routines[i];
        // Compared by number because the owner may already count as destroyed, when its ref gives
        // null. Routines without an owner have 0, which no object gets.
        if (state->owner.Number() == owner->Number() && state->number <= lastStopped) Stop(*state);
    }
}

std::uint64_t RoutineRunner::LastNumber() { return lastNumber; }

void RoutineRunner::RunFrameWaits() {
    ContinueAll([](Kind kind) { return kind != Kind::EndOfFrame && kind != Kind::FixedStep; });
    // Ended routines leave only after the walk, which goes by index.
    std::erase_if(routines, [](const StatePointer& state) { return state->levels.empty(); });
}

void RoutineRunner::RunFixedWaits() {
    // Counted before the walk: a wait begun at step 4 is over at step 5, and one begun during this
    // walk lasts until step 6.
    ++fixedSteps;
    ContinueAll([](Kind kind) { return kind == Kind::FixedStep; });
}

void RoutineRunner::RunEndOfFrameWaits() {
    ++frameEnds;
    ContinueAll([](Kind kind) { return kind == Kind::EndOfFrame; });
}

void RoutineRunner::StopEverything() {
    // Destructors may start new routines while these are stopped, so this goes on until none are
    // left.
    while (!routines.empty()) {
        const std::vector<StatePointer> ending = std::exchange(routines, {});
        for (const StatePointer& state : ending) Stop(*state);
    }
}

}  // namespace engine
