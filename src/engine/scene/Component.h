// What gives a node looks and behaviour. Callbacks come in this order: created (once) → enabled → start (once) → each
// frame update and late update → disabled → destroyed. A class costs time only for the callbacks that it overrides.
// Ordinary methods may be called before any callback has run.
#pragma once

#include <functional>
#include <string_view>

#include "engine/fields/TypeInfo.h"
#include "engine/scene/DelayedCall.h"
#include "engine/scene/Event.h"
#include "engine/scene/Object.h"
#include "engine/scene/Routine.h"

namespace engine {

class Camera;
class Node;

// The callbacks that cost time or are sent to many; a bit each in TypeInfo::Callbacks.
enum class Callback : unsigned {
    Update = 1,
    LateUpdate = 2,
    FixedUpdate = 4,
    Start = 8,
    RectSizeChanged = 16,
    BeforeCamera = 32,
    AfterCamera = 64,
};

class Component : public Object {
public:
    // Runs disabled and destroyed inside the call; the memory stays until the end of the frame. A second call does
    // nothing.
    void Destroy();

    Node* GetNode() const { return _node; }
    const TypeInfo& Type() const { return *_type; }
    template <class T>
    T* Get() const;  // a component of the same node

    bool Enabled() const { return _enabled; }
    void SetEnabled(bool enabled);
    bool IsActiveAndEnabled() const;
    // Runs created now when it has not run yet, also on an inactive node.
    void EnsureCreated();

    // --- work over several frames ---
    // The first step runs inside the call. Ends for good when the node is deactivated or the component destroyed. On an
    // inactive node nothing starts: a log line and an empty handle.
    RoutineHandle StartRoutine(Routine routine);
    void StopAllRoutines();
    // After scaled seconds, in a later frame, also while the component is inactive.
    DelayedCall Delay(float seconds, std::function<void()> call);

    // --- callbacks ---
    virtual void OnCreated() {}
    virtual void OnEnabled() {}
    virtual void OnStart() {}  // once, before the first update
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}
    virtual void OnFixedUpdate() {}
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {}        // only after created
    virtual void OnParentChanged() {}    // only after created; also while inactive
    virtual void OnRectSizeChanged() {}  // also while inactive, and before created
    virtual void OnBeforeCamera(Camera&) {}
    virtual void OnAfterCamera(Camera&) {}
    virtual void OnPaused() {}
    virtual void OnResumed() {}   // never at start-up
    virtual void OnQuitting() {}  // also while inactive, when it was ever created

    // For scene files: fills fields that the file leaves out from the surroundings, before any callback.
    virtual void FillAbsentFields() {}

    // One bit for each callback that T overrides; overriding functions must be public.
    template <class T>
    static constexpr unsigned CallbacksOf();

    // Components with a lower number start earlier in the frame in which they are enabled.
    virtual int StartOrder() const { return 0; }

protected:
    Component() = default;
    ~Component() override = default;

private:
    friend class Node;
    friend class NodeCopier;
    friend class NodeLife;
    friend class SceneBuilder;

    Node* _node = nullptr;
    const TypeInfo* _type = nullptr;
    std::uint64_t _startTicket = 0;  // its place among those that wait for start
    unsigned _listed = 0;            // the per-frame callbacks in whose lists it stands
    bool _enabled = true;
    bool _isCreated = false;
    bool _isLive = false;  // between enabled and disabled
    bool _hasStarted = false;
    bool _isEnding = false;  // being destroyed
    bool _hasRoutines = false;
};

template <class T>
constexpr unsigned Component::CallbacksOf() {
    const auto bit = [](bool overridden, Callback callback) {
        return overridden ? static_cast<unsigned>(callback) : 0u;
    };
    using Plain = void (Component::*)();
    using WithCamera = void (Component::*)(Camera&);
    return bit(!std::is_same_v<decltype(&T::OnUpdate), Plain>, Callback::Update) |
           bit(!std::is_same_v<decltype(&T::OnLateUpdate), Plain>, Callback::LateUpdate) |
           bit(!std::is_same_v<decltype(&T::OnFixedUpdate), Plain>, Callback::FixedUpdate) |
           bit(!std::is_same_v<decltype(&T::OnStart), Plain>, Callback::Start) |
           bit(!std::is_same_v<decltype(&T::OnRectSizeChanged), Plain>, Callback::RectSizeChanged) |
           bit(!std::is_same_v<decltype(&T::OnBeforeCamera), WithCamera>, Callback::BeforeCamera) |
           bit(!std::is_same_v<decltype(&T::OnAfterCamera), WithCamera>, Callback::AfterCamera);
}

}  // namespace engine

#include "engine/scene/Node.h"
