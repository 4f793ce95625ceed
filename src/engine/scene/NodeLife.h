// Runs the callbacks of components, each at its time and in its order. The frame loop, cameras and rects call this;
// everybody else works with Node and Component.
#pragma once

#include <vector>

namespace engine {

class Camera;
class Component;
class Node;
class Scene;

class NodeLife {
public:
    // --- phases of the frame ---
    static void RunStarts();
    static void RunFixedUpdates();
    static void RunUpdates();
    static void RunLateUpdates();
    static void FreeDestroyed();

    // --- sent by others ---
    // To all components that are active and enabled.
    static void SendBeforeCamera(Camera& camera);
    static void SendAfterCamera(Camera& camera);
    static void SendPaused();
    static void SendResumed();
    // To all components that were ever created.
    static void SendQuitting();
    // To the components of this node, also while it is inactive.
    static void SendRectSizeChanged(Node& node);

private:
    friend class Component;
    friend class Node;
    friend class SceneBuilder;
    friend class SceneManager;

    // Brings a node and all below it in line with their active flags and with the node above.
    static void Refresh(Node& node);
    static void Activate(const std::vector<Node*>& nodes);
    static void Activate(Scene& scene);
    static void Deactivate(Node& node);
    static void Mark(Node& node, bool active, std::vector<Component*>& components);
    static void Create(Component& component);
    static void Enable(Component& component);
    static void Disable(Component& component);
    static void ParentChanged(Node& node);

    static void Destroy(Node& node);
    static void Finish(Node& node);
    static void Destroy(Scene& scene);
    static void Destroy(Component& component);
    static void EndComponents(Node& node);
    static void EndComponent(Component& component);
    static void EndLives(Node& node);
    static void EndLife(Component& component);
    static void CloseGaps();
    // Empties all refs; the memory goes at the end of the frame.
    template <class T>
    static void FreeLater(T& object);

    template <class Method, class... Args>
    static void Call(Component& component, const char* name, Method method, Args&... args);
    template <class Method, class... Args>
    static void CallListed(unsigned callback, const char* name, Method method, Args&... args);
};

}  // namespace engine
