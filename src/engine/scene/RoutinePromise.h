// The machinery behind Routine; included by Routine.h.
#pragma once

#include "engine/scene/Routine.h"

namespace engine {

struct Routine::promise_type {
    RoutineState* state = nullptr;  // which owns this coroutine; set when it is started
    std::exception_ptr exception;

    struct Waiter {
        RoutineWait wait;
        promise_type* promise = nullptr;
        Coroutine nested;  // to be run first
        bool await_ready() const noexcept { return false; }
        void await_suspend(Coroutine coroutine);
        void await_resume();  // throws what the awaited routine threw
    };

    Routine get_return_object() { return Routine(Coroutine::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { exception = std::current_exception(); }

    Waiter await_transform(RoutineWait wait) { return {std::move(wait), this, {}}; }
    Waiter await_transform(const RoutineHandle& routine) {
        return {{.kind = RoutineWait::Kind::Routine, .routine = routine._state}, this, {}};
    }
    Waiter await_transform(Routine nested) { return {{}, this, std::exchange(nested._coroutine, {})}; }
    template <class Operation>
        requires std::is_base_of_v<AsyncOperation, Operation>
    Waiter await_transform(const std::shared_ptr<Operation>& operation) {
        return {{.kind = RoutineWait::Kind::Operation, .operation = operation}, this, {}};
    }
};

}  // namespace engine
