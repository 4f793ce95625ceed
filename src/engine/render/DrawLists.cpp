#include "engine/render/DrawLists.h"

#include "engine/base/Single.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Scene.h"

namespace engine {

DrawLists& DrawLists::Instance() { return Single<DrawLists>::Instance(); }

void DrawLists::Add(Renderer& renderer) {
    _enabled.insert(&renderer);
    MarkChanged();
}

void DrawLists::Remove(Renderer& renderer) {
    _enabled.erase(&renderer);
    MarkChanged();
}

void DrawLists::Refresh() {
    if (_isCurrent && _treeVersion == Node::TreeVersion() && _orderVersion == Material::OrderVersion()) return;
    if (!_isCurrent || _treeVersion != Node::TreeVersion()) SortRenderers();
    CollectItems();
    _isCurrent = true;
    _treeVersion = Node::TreeVersion();
    _orderVersion = Material::OrderVersion();
}

void DrawLists::SortRenderers() {
    _byNode.clear();
    for (Renderer* renderer : _enabled) {
        const Node* node = renderer->GetNode();
        _byNode[node].push_back(renderer);
        while (node->Parent() && _byNode.try_emplace(node->Parent()).second) node = node->Parent();
    }

    _renderers.clear();
    for (const Scene* scene : SceneManager::Loaded())
        for (const Node* root : scene->Roots()) Visit(*root);
    if (_renderers.size() == _enabled.size()) return;
    // Those that outlive the scenes come last, the older ones first.
    std::map<std::uint64_t, const Node*> others;
    for (const auto& [node, renderers] : _byNode)
        if (!node->Parent()) others[node->Number()] = node;
    for (const auto& [number, root] : others) Visit(*root);
}

void DrawLists::Visit(const Node& node) {
    auto found = _byNode.find(&node);
    if (found == _byNode.end()) return;
    std::vector<Renderer*> own = std::move(found->second);
    _byNode.erase(found);
    std::sort(own.begin(), own.end(), [](const Renderer* a, const Renderer* b) { return a->Number() < b->Number(); });
    _renderers.insert(_renderers.end(), own.begin(), own.end());
    for (int i = 0; i < node.ChildCount(); ++i) Visit(*node.Child(i));
}

void DrawLists::CollectItems() {
    _solid.clear();
    _seeThrough.clear();
    for (std::size_t i = 0; i < _renderers.size(); ++i) {
        const Renderer& renderer = *_renderers[i];
        const int partCount = renderer.PartCount();
        int queue = 0;
        for (std::size_t layer = 0; layer < renderer.SharedMaterials().size(); ++layer) {
            const Material* material = renderer.SharedMaterials()[layer].get();
            if (!material) continue;
            const int own = material->EffectiveQueue();
            // A material beyond the last part lies on the one before and is never drawn earlier.
            queue = static_cast<int>(layer) < partCount ? own : std::max(own, queue);
            auto& list = queue > LastSolidQueue ? _seeThrough : _solid;
            list.push_back({static_cast<int>(i), static_cast<int>(layer), material, queue});
        }
    }
    const auto byQueue = [](const DrawItem& a, const DrawItem& b) { return a.queue < b.queue; };
    std::stable_sort(_solid.begin(), _solid.end(), byQueue);
    std::stable_sort(_seeThrough.begin(), _seeThrough.end(), byQueue);
}

}  // namespace engine
