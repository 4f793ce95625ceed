/*
 * Keeps the enabled renderers in the order of the scene tree and derives from them the lists of
 * solid and see-through items, sorted by queue. Add and Remove only note the change; the work
 * waits for Refresh, which must run before the lists are read. It sorts the renderers only when
 * their order in the tree may differ, and collects the items after that or when the materials'
 * order version has changed.
 */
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
    const std::uint64_t treeVersion = Node::TreeVersion();
    // Most changes of the tree have nothing to do with what is drawn here.
    const bool isSorted = _isCurrent && (_treeVersion == treeVersion || IsStillInOrder());
    if (!isSorted) SortRenderers();
    if (!isSorted || _orderVersion != Material::OrderVersion()) CollectItems();
    _isCurrent = true;
    // Stored even if nothing was sorted, so that the comparison of the families is not repeated
    // until the tree changes again.
    _treeVersion = treeVersion;
    _orderVersion = Material::OrderVersion();
}

namespace {

std::vector<Node*> RootsOfScenes() {
    std::vector<Node*> roots;
    for (const Scene* scene : SceneManager::Loaded())
        for (Node* root : scene->Roots()) roots.push_back(root);
    return roots;
}

// Whether all of `some` stand in `all` in the same order.
bool StandIn(const std::vector<Node*>& all, const std::vector<const Node*>& some) {
    auto next = some.begin();
    for (const Node* node : all)
        if (next != some.end() && *next == node) ++next;
    return next == some.end();
}

}  // namespace

// Compares only the nodes that lead to renderers: with A and C kept out of A, B, C, removing B
// changes nothing, but swapping A and C does. Number 0 marks the family of the scenes' roots; any
// other parent that is gone means a new sorting.
bool DrawLists::IsStillInOrder() const {
    return std::all_of(_families.begin(), _families.end(), [](const Family& family) {
        if (family.parent.Number() == 0) return StandIn(RootsOfScenes(), family.children);
        return family.parent && StandIn(family.parent->Children(), family.children);
    });
}

void DrawLists::SortRenderers() {
    _byNode.clear();
    for (Renderer* renderer : _enabled) {
        const Node* node = renderer->GetNode();
        // Each node with a renderer gets an entry, and so do its ancestors, with empty lists. The
        // climb stops at the first known ancestor, because those above it were entered along with
        // it.
        _byNode[node].push_back(renderer);
        while (node->Parent() && _byNode.try_emplace(node->Parent()).second) node = node->Parent();
    }

    _renderers.clear();
    _families.clear();
    VisitAll(RootsOfScenes(), nullptr);
    if (_renderers.size() == _enabled.size()) return;
    // Those that outlive the scenes come last, the older ones first.
    std::map<std::uint64_t, Node*> others;
    // Visit takes entries out, so what is left was not reached from the scenes. The map orders the
    // roots by number and holds each just once.
    for (Renderer* renderer : _enabled)
        if (_byNode.contains(renderer->GetNode()))
            others[renderer->GetNode()->Root()->Number()] = renderer->GetNode()->Root();
    for (const auto& [number, root] : others) Visit(*root);
}

void DrawLists::VisitAll(const std::vector<Node*>& siblings, Node* parent) {
    Family family{parent, {}};
    for (Node* node : siblings)
        if (_byNode.contains(node)) family.children.push_back(node);
    if (family.children.empty()) return;
    // Recorded before the descent, for IsStillInOrder; branches without renderers are left out.
    _families.push_back(family);
    for (const Node* node : family.children) Visit(const_cast<Node&>(*node));
}

// The node must have an entry in `_byNode`. Its own renderers come before those of its children,
// by number.
void DrawLists::Visit(Node& node) {
    std::vector<Renderer*> own = std::move(_byNode.extract(&node).mapped());
    std::sort(own.begin(), own.end(), [](const Renderer* a, const Renderer* b) { return a->Number() < b->Number(); });
    _renderers.insert(_renderers.end(), own.begin(), own.end());
    if (node.ChildCount() > 0) VisitAll(node.Children(), &node);
}

void DrawLists::CollectItems() {
    _version = NextVersion();  // the lists count among all that is drawn from
    _restless.clear();
    _solid.clear();
    _seeThrough.clear();
    std::unordered_map<const Material*, int> firstWearers;
    for (std::size_t i = 0; i < _renderers.size(); ++i) {
        Renderer& renderer = *_renderers[i];
        // typeid compares the exact class, so classes derived from MeshRenderer count as restless
        // too.
        if (typeid(renderer) != typeid(MeshRenderer) || renderer.GetNode()->Rect()) _restless.push_back(&renderer);
        const int partCount = renderer.PartCount();
        int last = 0;
        for (std::size_t layer = 0; layer < renderer.SharedMaterials().size(); ++layer) {
            const Material* material = renderer.SharedMaterials()[layer].get();
            if (!material) continue;
            const int own = material->EffectiveQueue();
            // A material beyond the last part lies on all before and is never drawn earlier.
            const int queue = static_cast<int>(layer) < partCount ? own : std::max(own, last);
            last = std::max(last, queue);
            auto& list = queue > LastSolidQueue ? _seeThrough : _solid;
            // The last value is the index of the first renderer with this material: if renderers 0
            // and 5 share it, both items carry 0.
            list.push_back({static_cast<int>(i), static_cast<int>(layer), material, queue,
                            firstWearers.try_emplace(material, static_cast<int>(i)).first->second});
        }
    }
    // The sorting must be stable: items of equal queue keep the order of the scene and, within a
    // renderer, of the layers.
    const auto byQueue = [](const DrawItem& a, const DrawItem& b) { return a.queue < b.queue; };
    std::stable_sort(_solid.begin(), _solid.end(), byQueue);
    std::stable_sort(_seeThrough.begin(), _seeThrough.end(), byQueue);
}

}  // namespace engine
