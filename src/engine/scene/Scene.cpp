/*
 * Keeps one shared record of the loaded scenes in load order, the active scene and a separate one
 * for kept nodes. Scenes enter the list through CreateEmpty or Activate, which in Replace mode
 * first unloads the old ones; Unload takes a scene off the list before its nodes are destroyed.
 * Searches for nodes and components walk the loaded scenes, then the kept one. Callbacks may
 * create or unload scenes in the middle of this, so loops use copies or look at the list afresh.
 */
#include "engine/scene/Scene.h"

#include "engine/app/Clock.h"
#include "engine/scene/NodeLife.h"

namespace engine {

namespace {

struct Scenes {
    std::vector<Scene*> loaded;
    Ref<Scene> active;
    Ref<Scene> kept;  // holds the nodes that survive all loading and unloading
    Event<Scene&, SceneMode> onLoaded;
    int loadingPriority = 2;
};

Scenes& State() {
    static Scenes scenes;
    return scenes;
}

std::vector<Scene*> WithKept() {
    std::vector<Scene*> scenes = State().loaded;
    if (Scene* kept = State().kept) scenes.push_back(kept);
    return scenes;
}

// Depth first through all scenes, until the visitor returns true.
template <class Visit>
bool VisitNodes(const std::vector<Node*>& nodes, bool includeInactive, Visit& visit) {
    for (Node* node : nodes) {
        // Leaves out the whole subtree, not just this node.
        if (!includeInactive && !node->ActiveInHierarchy()) continue;
        if (visit(node) || VisitNodes(node->Children(), includeInactive, visit)) return true;
    }
    return false;
}

}  // namespace

Node* Scene::FindRoot(std::string_view name) const {
    for (Node* root : _roots)
        if (root->Name() == name) return root;
    return nullptr;
}

Scene* SceneManager::CreateEmpty(std::string_view name) {
    auto* scene = new Scene(name);
    scene->_isActivated = true;
    State().loaded.push_back(scene);
    return scene;
}

std::vector<Scene*> SceneManager::Loaded() { return State().loaded; }

Scene* SceneManager::Find(std::string_view name) {
    for (Scene* scene : State().loaded)
        if (scene->Name() == name) return scene;
    return nullptr;
}

Scene* SceneManager::Active() {
    Scenes& scenes = State();
    // Chosen only when asked for: the newest loaded scene, or a new empty one. The choice is
    // stored, so a scene added later does not change it.
    if (!scenes.active) scenes.active = scenes.loaded.empty() ? CreateEmpty("Untitled") : scenes.loaded.back();
    return scenes.active;
}

void SceneManager::SetActive(Scene* scene) { State().active = scene; }

void SceneManager::KeepForever(Node* node) {
    Scenes& scenes = State();
    // The kept scene never enters the loaded list, so Find, Unload by name and Replace do not
    // reach it.
    if (!scenes.kept) {
        scenes.kept = new Scene("Kept");
        scenes.kept->_isActivated = true;
    }
    Node* root = node->Root();
    if (root->_scene != scenes.kept.Get()) root->Move(nullptr, scenes.kept, true);
}

Event<Scene&, SceneMode>& SceneManager::OnSceneLoaded() { return State().onLoaded; }
int SceneManager::LoadingPriority() { return State().loadingPriority; }
void SceneManager::SetLoadingPriority(int priority) { State().loadingPriority = std::clamp(priority, 0, 4); }

void SceneManager::Activate(Scene& scene, SceneMode mode) {
    Scenes& scenes = State();
    // Loaded() returns a copy, so Unload can erase from the real list during the loop. The new
    // scene is not in it yet and is spared.
    if (mode == SceneMode::Replace)
        for (Scene* old : Loaded()) Unload(*old);
    scenes.loaded.push_back(&scene);
    // Set after the unloading, because Unload may have made a dying scene the active one. In Add
    // mode the active scene stays.
    if (mode == SceneMode::Replace) scenes.active = &scene;
    scene._isActivated = true;  // from now on callbacks run
    for (Node* root : scene.Roots()) root->RectsMayHaveChangedSize();
    Clock::MarkSceneLoaded();
    NodeLife::Activate(scene);
    // The callbacks just run may have destroyed the scene; then nobody is told of it.
    if (!scene.IsDestroyed()) scenes.onLoaded.Raise(scene, mode);
}

std::shared_ptr<AsyncOperation> SceneManager::Unload(std::string_view name) {
    const auto unloading = std::make_shared<AsyncResult<bool>>();
    if (Scene* scene = Find(name)) {
        Unload(*scene);
        // The work is already done here, so the caller gets a finished operation.
        unloading->FinishWith(true);
    } else {
        unloading->Fail("there is no loaded scene \"" + std::string(name) + "\"");
    }
    return unloading;
}

void SceneManager::Unload(Scene& scene) {
    if (scene.IsDestroyed()) return;  // by the last callbacks of another one
    Scenes& scenes = State();
    // Taken off first, so that Loaded and Find no longer give this scene to its last callbacks.
    std::erase(scenes.loaded, &scene);
    if (!scenes.active) scenes.active = &scene;  // what its last callbacks make goes with it
    NodeLife::Destroy(scene);
}

void SceneManager::UnloadEverything() {
    Scenes& scenes = State();
    CancelLoads();
    while (!scenes.loaded.empty()) Unload(*scenes.loaded.front());
    if (Scene* kept = scenes.kept) NodeLife::Destroy(*kept);
    while (!scenes.loaded.empty()) Unload(*scenes.loaded.front());  // what the last callbacks have made
    scenes.onLoaded.RemoveAllListeners();
    // A fresh Scenes supplies the default, 2, so the number stands in one place.
    scenes.loadingPriority = Scenes().loadingPriority;
}

Node* FindNode(std::string_view name, bool includeInactive) {
    Node* found = nullptr;
    auto visit = [&](Node* node) {
        if (node->Name() == name) found = node;
        return found != nullptr;
    };
    for (const Scene* scene : WithKept())
        if (VisitNodes(scene->Roots(), includeInactive, visit)) break;
    return found;
}

void scene_detail::VisitComponents(bool includeInactive, const std::function<bool(Component*)>& visit) {
    // The two visitors answer in opposite ways: false from visit means stop, while true from
    // visitNode ends VisitNodes.
    auto visitNode = [&](const Node* node) {
        for (Component* component : node->Components())
            if (!visit(component)) return true;
        return false;
    };
    for (const Scene* scene : WithKept())
        if (VisitNodes(scene->Roots(), includeInactive, visitNode)) return;
}

}  // namespace engine
