// A call that waits for its time, counted in scaled seconds. Made by Component::Delay.
#pragma once

#include <functional>
#include <memory>

#include "engine/scene/Object.h"

namespace engine {

class DelayedCall {
public:
    void Cancel();
    bool IsWaiting() const;

    // For the frame loop: makes the calls that are due, the earliest first.
    static void RunDue();
    static void CancelEverything();

    struct Record;

private:
    friend class Component;
    static DelayedCall Start(const Object* owner, float seconds, std::function<void()> call);

    std::shared_ptr<Record> _record;
};

}  // namespace engine
