/*
 * Hands a component's life steps to NodeLife and its timed work to RoutineRunner and DelayedCall,
 * with flags that spare calls which would change nothing.
 */
#include "engine/scene/Component.h"

#include "engine/base/Log.h"
#include "engine/scene/NodeLife.h"

namespace engine {

void Component::Destroy() { NodeLife::Destroy(*this); }

void Component::SetEnabled(bool enabled) {
    if (_enabled == enabled) return;
    _enabled = enabled;
    _node->ComponentsChanged();
    if (enabled)
        NodeLife::Enable(*this);
    else
        NodeLife::Disable(*this);
}

bool Component::IsActiveAndEnabled() const { return _enabled && !_isEnding && _node && _node->ActiveInHierarchy(); }

void Component::EnsureCreated() { NodeLife::Create(*this); }

RoutineHandle Component::StartRoutine(Routine routine) {
    if (_isEnding || !_node->ActiveInHierarchy()) {
        LogWarning(_type->Name() + ": a routine was not started, because the node is inactive", _node);
        return {};
    }
    // Set before the start, because the first step runs inside it and may already call
    // StopAllRoutines, which does nothing without this flag.
    _hasRoutines = true;
    return RoutineRunner::Start(std::move(routine), this);
}

void Component::StopAllRoutines() {
    if (_hasRoutines) RoutineRunner::StopAllOf(this);
}

DelayedCall Component::Delay(float seconds, std::function<void()> call) {
    return DelayedCall::Start(this, seconds, std::move(call));
}

}  // namespace engine
