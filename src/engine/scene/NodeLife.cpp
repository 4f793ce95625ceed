/*
 * Takes components through their lives: created, enabled, started, called in each phase, disabled,
 * destroyed. Refresh compares what a node should be with what it is and switches everything below
 * it on or off. Enable enters a component in the lists and the start queue, which the phases then
 * walk; Disable only leaves a gap there. Destroying runs the last callbacks, then detaches, ends
 * the lives and queues the memory for FreeDestroyed. Since a callback may change anything, flags
 * are set before a call and looked at again after it.
 */
#include "engine/scene/NodeLife.h"

#include "engine/scene/Component.h"
#include "engine/scene/Failure.h"
#include "engine/scene/Scene.h"

namespace engine {

namespace {

constexpr unsigned Bit(Callback callback) { return static_cast<unsigned>(callback); }

// The live components that override a callback, in the order of enabling. One that is no longer live keeps its place
// until the end of the frame, so that nobody's turn is lost while a list is walked.
struct CallList {
    unsigned callback;
    std::vector<Component*> components;
};
// A component stands at most once in each list, which its _listed bits ensure.
CallList lists[] = {{Bit(Callback::Update), {}},
                    {Bit(Callback::LateUpdate), {}},
                    {Bit(Callback::FixedUpdate), {}},
                    {Bit(Callback::BeforeCamera), {}},
                    {Bit(Callback::AfterCamera), {}}};
// Set by Disable, so that CloseGaps need not search when nobody has left.
bool listsHaveGaps = false;

// The camera callbacks are not among these, so they may reach a component before its OnStart.
constexpr unsigned NeedsStart =
    Bit(Callback::Start) | Bit(Callback::Update) | Bit(Callback::LateUpdate) | Bit(Callback::FixedUpdate);

// By start order, then by the order of enabling.
using StartPlace = std::pair<int, std::uint64_t>;
// The ticket keeps equal start orders apart: (0, 7) runs before (0, 9), and (-5, 12) before both.
std::map<StartPlace, Component*> awaitingStart;
// The first ticket is 1, as 0 in a component means that it is not waiting.
std::uint64_t lastStartTicket = 0;

std::vector<Object*> destroyed;  // their memory waits for the end of the frame

}  // namespace

// An exception is logged and ends here, so one failing component does not cost the others their
// turn or break off a change halfway.
template <class Method, class... Args>
void NodeLife::Call(Component& component, const char* name, Method method, Args&... args) {
    try {
        (component.*method)(args...);
    } catch (...) {
        LogFailure(&component, name);
    }
}

// Those enabled meanwhile wait for the next time. Nothing is called before start.
template <class Method, class... Args>
void NodeLife::CallListed(unsigned callback, const char* name, Method method, Args&... args) {
    // The callback has to be one of those in lists, since the result of the search is used without
    // a test.
    std::vector<Component*>& components = std::find_if(std::begin(lists), std::end(lists), [&](const CallList& l) {
                                              return l.callback == callback;
                                          })->components;
    const bool afterStart = callback & NeedsStart;
    // By index and with a fixed count, because a callback may enable others, which appends to the
    // vector and may move its memory. With three listed and a fourth enabled in the second's turn,
    // the loop still ends after the third.
    for (std::size_t i = 0, count = components.size(); i < count; ++i) {
        Component& component = *components[i];
        if (component._isLive && (component._hasStarted || !afterStart)) Call(component, name, method, args...);
    }
}

// --- the frame ---

void NodeLife::RunStarts() {
    // Takes the first one anew each time, so a component enabled by an OnStart is started in this
    // same run, even ahead of those waiting if its order is lower.
    while (!awaitingStart.empty()) {
        Component& component = *awaitingStart.begin()->second;
        awaitingStart.erase(awaitingStart.begin());
        // Cleared before the call: a Disable from inside OnStart then finds nothing to take out of
        // the queue.
        component._startTicket = 0;
        component._hasStarted = true;
        Call(component, "OnStart", &Component::OnStart);
    }
}

void NodeLife::RunFixedUpdates() { CallListed(Bit(Callback::FixedUpdate), "OnFixedUpdate", &Component::OnFixedUpdate); }
void NodeLife::RunUpdates() { CallListed(Bit(Callback::Update), "OnUpdate", &Component::OnUpdate); }
void NodeLife::RunLateUpdates() { CallListed(Bit(Callback::LateUpdate), "OnLateUpdate", &Component::OnLateUpdate); }

// Moves the entries of the lists, so it must not run while one of them is walked.
void NodeLife::CloseGaps() {
    if (!std::exchange(listsHaveGaps, false)) return;
    for (CallList& list : lists)
        std::erase_if(list.components, [&](Component* component) {
            if (component->_isLive) return false;
            // Only from here on may Enable append it again. One switched off and on within a frame
            // keeps its bit and its old place, without a second entry.
            component->_listed &= ~list.callback;
            return true;
        });
}

// What is freed may destroy others on its way, and these have to leave the lists too.
void NodeLife::FreeDestroyed() {
    // The lists hold plain pointers, so the dead have to leave them before their memory goes.
    CloseGaps();
    while (!destroyed.empty()) {
        // Swapped out first, as a destructor may add to destroyed during this loop.
        for (const Object* object : std::exchange(destroyed, {})) delete object;
        CloseGaps();
    }
}

// --- sent by others ---

void NodeLife::SendBeforeCamera(Camera& camera) {
    CallListed(Bit(Callback::BeforeCamera), "OnBeforeCamera", &Component::OnBeforeCamera, camera);
}

void NodeLife::SendAfterCamera(Camera& camera) {
    CallListed(Bit(Callback::AfterCamera), "OnAfterCamera", &Component::OnAfterCamera, camera);
}

void NodeLife::SendPaused() {
    for (Component* component : FindAll<Component>())
        if (component->_isLive) Call(*component, "OnPaused", &Component::OnPaused);
}

void NodeLife::SendResumed() {
    for (Component* component : FindAll<Component>())
        if (component->_isLive) Call(*component, "OnResumed", &Component::OnResumed);
}

// Being inactive or disabled does not matter here; created and not yet ending is enough.
void NodeLife::SendQuitting() {
    for (Component* component : FindAll<Component>(true))
        if (component->_isCreated && !component->_isEnding) Call(*component, "OnQuitting", &Component::OnQuitting);
}

void NodeLife::SendRectSizeChanged(Node& node) {
    const auto listens = [](const Component* component) {
        return component->_type->Callbacks() & Bit(Callback::RectSizeChanged) && !component->_isEnding;
    };
    if (std::none_of(node._components.begin(), node._components.end(), listens)) return;
    // A copy, as a callback may add or remove components of this node. The pointers stay good
    // because memory is freed only in FreeDestroyed.
    const std::vector<Component*> components = node._components;
    for (Component* component : components)
        if (listens(component)) Call(*component, "OnRectSizeChanged", &Component::OnRectSizeChanged);
}

void NodeLife::ParentChanged(Node& node) {
    const std::vector<Component*> components = node._components;
    for (Component* component : components)
        if (component->_isCreated && !component->_isEnding)
            Call(*component, "OnParentChanged", &Component::OnParentChanged);
}

// --- active and inactive ---

void NodeLife::Refresh(Node& node) {
    // What is made below a node that is gone goes the same way.
    if (node._parent && node._parent->IsDestroyed() && !node.IsGone()) return Destroy(node);
    // A root follows its scene, so its components get no OnCreated before the scene is activated.
    const bool isAboveActive = node._parent ? node._parent->_activeInHierarchy : node._scene->_isActivated;
    const bool isActive = node._activeSelf && isAboveActive && !node.IsGone();
    // Switching on a node below an inactive one ends here: it was inactive and stays so until the
    // one above changes.
    if (isActive == node._activeInHierarchy) return;
    Node::TreeChanged();
    if (isActive)
        Activate({&node});
    else
        Deactivate(node);
}

// Sets the flags and collects the components, parents before children, without calling anything.
// Switching off takes along every child that is active; switching on passes over children that are
// off themselves or gone, with all below them.
void NodeLife::Mark(Node& node, bool active, std::vector<Component*>& components) {
    node._activeInHierarchy = active;
    components.insert(components.end(), node._components.begin(), node._components.end());
    for (Node* child : node._children)
        if (child->_activeInHierarchy != active && (!active || (child->_activeSelf && !child->IsGone())))
            Mark(*child, active, components);
}

// All nodes first, then created for all components, then enabled. A callback may change everything here, so each step
// looks at what holds by then.
void NodeLife::Activate(const std::vector<Node*>& nodes) {
    std::vector<Component*> components;
    for (Node* node : nodes) Mark(*node, true, components);
    // An earlier OnCreated may have switched this node off again. It is then left for a later
    // activation, and Enable passes over it because it is not created.
    for (Component* component : components)
        if (component->_node->_activeInHierarchy) Create(*component);
    for (Component* component : components) Enable(*component);
}

void NodeLife::Activate(Scene& scene) {
    Node::TreeChanged();
    // All roots go into one call, so that OnCreated has run across the scene before the first
    // OnEnabled.
    std::vector<Node*> active;
    for (Node* root : scene._roots)
        if (root->_activeSelf) active.push_back(root);
    Activate(active);
}

void NodeLife::Deactivate(Node& node) {
    std::vector<Component*> components;
    Mark(node, false, components);
    for (Component* component : components) {
        // An OnDisabled before this one may have switched the node on again; it is then left
        // alone.
        if (component->_node->_activeInHierarchy) continue;
        // Taken before OnDisabled, so that a routine started by that callback is spared: if the
        // last number is 12, the new one gets 13 and runs on.
        const std::uint64_t lastRoutine = RoutineRunner::LastNumber();
        Disable(*component);
        if (component->_hasRoutines) RoutineRunner::StopAllOf(component, lastRoutine);
    }
}

void NodeLife::Create(Component& component) {
    if (component._isCreated || component._isEnding) return;
    // Set before the call, so that OnCreated cannot bring about a second one by switching nodes.
    component._isCreated = true;
    Call(component, "OnCreated", &Component::OnCreated);
}

void NodeLife::Enable(Component& component) {
    if (component._isLive || !component._isCreated || !component.IsActiveAndEnabled()) return;
    // Set before OnEnabled, so that a component which disables itself there is found live and gets
    // its OnDisabled.
    component._isLive = true;
    const unsigned callbacks = component._type->Callbacks();
    for (CallList& list : lists) {
        // Passes if the callback is overridden and not yet listed. For example, with callbacks
        // 0110 and _listed 0010, a list of bit 0100 gives 0100 and takes the component; one of bit
        // 0010 gives 0.
        if (!(callbacks & ~component._listed & list.callback)) continue;
        component._listed |= list.callback;
        list.components.push_back(&component);
    }
    // One that was disabled before its start queues again with a new ticket, behind others of the
    // same order.
    if (!component._hasStarted && callbacks & NeedsStart) {
        component._startTicket = ++lastStartTicket;
        awaitingStart.emplace(StartPlace(component.StartOrder(), component._startTicket), &component);
    }
    Call(component, "OnEnabled", &Component::OnEnabled);
}

void NodeLife::Disable(Component& component) {
    if (!component._isLive) return;
    component._isLive = false;
    // Only noted, since erasing here would shift the places of a walk that may be under way.
    if (component._listed) listsHaveGaps = true;
    // Finds the entry only if StartOrder still gives the value that it gave in Enable.
    if (component._startTicket) awaitingStart.erase({component.StartOrder(), std::exchange(component._startTicket, 0)});
    Call(component, "OnDisabled", &Component::OnDisabled);
}

// --- the end ---

void NodeLife::Destroy(Node& node) {
    if (node.IsGone()) return;
    node._isEnding = true;
    // Everything below gets OnDisabled before the first OnDestroyed, with the node still in its
    // place in the tree.
    Refresh(node);
    Finish(node);
}

void NodeLife::Finish(Node& node) {
    EndComponents(node);
    if (node.IsDestroyed()) return;  // by one of the callbacks, together with a node above or the scene
    node.Detach();
    EndLives(node);
}

void NodeLife::Destroy(Scene& scene) {
    for (Node* root : scene.Roots())
        if (root->_scene == &scene) Destroy(*root);
    scene._isActivated = false;  // what callbacks have added since goes without any
    // A root may be there because this is called by one of its last callbacks.
    while (!scene._roots.empty()) {
        Node& root = *scene._roots.back();
        // A root that is already ending has its own Destroy further up the stack. Another Destroy
        // would return at once and this loop would not end, so the rest is done here, and the
        // outer Finish then finds the node destroyed.
        root._isEnding ? Finish(root) : Destroy(root);
    }
    FreeLater(scene);
}

void NodeLife::Destroy(Component& component) {
    if (component._isEnding) return;
    EndComponent(component);
    // OnDestroyed may have destroyed the whole node, and this component with it; going on would
    // queue its memory twice.
    if (component.IsDestroyed()) return;
    component._node->Forget(component);
    EndLife(component);
}

// A callback may still save a node below by moving it elsewhere; it then lives on.
void NodeLife::EndComponents(Node& node) {
    node._isEnding = true;
    // Copied, since OnDestroyed may add or remove components. A node's own components end before
    // those of its children.
    const std::vector<Component*> components = node._components;
    for (Component* component : components) EndComponent(*component);
    for (Node* child : node.Children())
        if (child->_parent == &node) EndComponents(*child);
}

void NodeLife::EndComponent(Component& component) {
    if (component._isEnding) return;
    // Set first, so that a Destroy from inside the callbacks returns at once. OnDisabled comes
    // before OnDestroyed; a component that was never created gets neither.
    component._isEnding = true;
    Disable(component);
    if (component._isCreated) Call(component, "OnDestroyed", &Component::OnDestroyed);
}

void NodeLife::EndLives(Node& node) {
    if (node.IsDestroyed()) return;
    node._isEnding = true;
    // Children and components are queued before the node, and so are deleted before it.
    for (Node* child : node._children) EndLives(*child);
    for (Component* component : node._components) EndLife(*component);
    FreeLater(node);
}

void NodeLife::EndLife(Component& component) {
    if (component.IsDestroyed()) return;
    // Also for one added after EndComponents had gone by; it ends without OnDestroyed.
    component._isEnding = true;
    FreeLater(component);
    // By now refs to the component test empty, also for destructors that run as the coroutines are
    // destroyed.
    if (component._hasRoutines) RoutineRunner::StopAllOf(&component);
}

template <class T>
void NodeLife::FreeLater(T& object) {
    object.EndLife();
    destroyed.push_back(&object);
}

}  // namespace engine
