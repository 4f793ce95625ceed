// A loaded scene: a named list of root nodes. Scenes come from the files in `assets/scenes/` or are made empty.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Async.h"
#include "engine/scene/Event.h"
#include "engine/scene/Node.h"

namespace engine {

class Scene final : public Object {
public:
    const std::string& Name() const { return _name; }
    std::vector<Node*> Roots() const { return _roots; }
    Node* FindRoot(std::string_view name) const;
    // Before that it is still being built, and no callback of its components runs.
    bool IsActivated() const { return _isActivated; }

private:
    friend class Node;
    friend class NodeLife;
    friend class SceneManager;
    explicit Scene(std::string_view name) : _name(name) {}

    std::string _name;
    std::vector<Node*> _roots;
    bool _isActivated = false;
};

enum class SceneMode { Replace, Add };

// A load that goes on over frames. It rests at 0.9, with no callback run, until activation is allowed; then created and
// enabled run, and it is done. A failed load has an error and leaves nothing behind.
class SceneLoad : public AsyncOperation {
public:
    void SetAllowActivation(bool allow) { _allowActivation = allow; }
    bool AllowActivation() const { return _allowActivation; }
    Scene* GetScene() const { return _scene; }  // once done

protected:
    bool _allowActivation = true;
    Ref<Scene> _scene;
};

class SceneManager {
public:
    // Loads at once; throws std::runtime_error naming file, line and reason, and leaves the loaded scenes as they were.
    static Scene* Load(std::string_view name, SceneMode mode = SceneMode::Replace);
    static std::shared_ptr<SceneLoad> LoadAsync(std::string_view name, SceneMode mode = SceneMode::Replace);
    static Scene* CreateEmpty(std::string_view name);
    static std::shared_ptr<AsyncOperation> Unload(std::string_view name);
    static bool Exists(std::string_view name);  // a file for it

    static std::vector<Scene*> Loaded();
    static Scene* Find(std::string_view name);
    static Scene* Active();
    static void SetActive(Scene* scene);
    // Moves a root node (or the root above the node) where it survives all loading and unloading.
    static void KeepForever(Node* node);

    // After created and enabled, before any start.
    static Event<Scene&, SceneMode>& OnSceneLoaded();

    // 0 (low) to 4 (high): how much of a frame background loading may take.
    static int LoadingPriority();
    static void SetLoadingPriority(int priority);

    // For the frame loop: goes on with the loads in the background.
    static void ContinueLoads();
    // For the end of the program: all scenes, then the kept nodes.
    static void UnloadEverything();

private:
    class UnfinishedScene;
    class RunningLoad;

    static void Activate(Scene& scene, SceneMode mode);
    static void Unload(Scene& scene);
    static void CancelLoads();
};

// Through all loaded scenes, in scene order. Skips what is inactive in the hierarchy unless told otherwise.
template <class T>
std::vector<T*> FindAll(bool includeInactive = false);
template <class T>
T* FindFirst(bool includeInactive = false);
Node* FindNode(std::string_view name, bool includeInactive = true);

namespace scene_detail {
// Calls the visitor for each component, depth first; the visitor returns false to stop.
void VisitComponents(bool includeInactive, const std::function<bool(Component*)>& visit);
}  // namespace scene_detail

template <class T>
std::vector<T*> FindAll(bool includeInactive) {
    std::vector<T*> found;
    scene_detail::VisitComponents(includeInactive, [&](Component* component) {
        if (T* match = dynamic_cast<T*>(component)) found.push_back(match);
        return true;
    });
    return found;
}

template <class T>
T* FindFirst(bool includeInactive) {
    T* found = nullptr;
    scene_detail::VisitComponents(includeInactive, [&](Component* component) {
        found = dynamic_cast<T*>(component);
        return found == nullptr;
    });
    return found;
}

}  // namespace engine
