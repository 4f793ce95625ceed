// What there is to draw, sorted, kept from frame to frame: first by render queue, then as it stands in the scenes, then
// as it stands in the renderer's list of materials.
#pragma once

#include <cstdint>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/scene/Object.h"

namespace engine {

class Material;
class Node;
class Renderer;

// Materials with a higher number are see-through and drawn from far to near.
inline constexpr int LastSolidQueue = 2500;

struct DrawItem {
    int renderer;  // its place in the list of renderers
    int layer;     // the material's place in the renderer's list
    const Material* material;
    int queue;
    int firstWearer;  // of this material: the place of that renderer
};

class DrawLists {
public:
    static DrawLists& Instance();

    // Those that are active and enabled.
    void Add(Renderer& renderer);
    void Remove(Renderer& renderer);
    // Meshes, materials or their order have changed.
    void MarkChanged() { _isCurrent = false; }

    // Sorts anew when something has changed. The lists hold until the next call.
    void Refresh();
    std::uint64_t Version() const { return _version; }                      // another one whenever they change
    const std::vector<Renderer*>& Renderers() const { return _renderers; }  // in scene order
    const std::vector<DrawItem>& Solid() const { return _solid; }
    const std::vector<DrawItem>& SeeThrough() const { return _seeThrough; }
    // Those that may change without a word: lines, sprites, and whatever stands on a rect.
    const std::vector<Renderer*>& Restless() const { return _restless; }

private:
    // Nodes with renderers on or below them that stand side by side.
    struct Family {
        Ref<Node> parent;  // none for the roots
        std::vector<const Node*> children;
    };

    bool IsStillInOrder() const;
    void SortRenderers();
    void VisitAll(const std::vector<Node*>& siblings, Node* parent);
    void Visit(Node& node);
    void CollectItems();

    std::unordered_set<Renderer*> _enabled;
    std::vector<Renderer*> _renderers;
    std::vector<Renderer*> _restless;
    std::vector<DrawItem> _solid;
    std::vector<DrawItem> _seeThrough;
    // The renderers of each node, with an empty list for all nodes above one.
    std::unordered_map<const Node*, std::vector<Renderer*>> _byNode;
    std::vector<Family> _families;  // as they were when the renderers were sorted
    bool _isCurrent = false;
    std::uint64_t _version = 0;
    std::uint64_t _treeVersion = 0;
    unsigned _orderVersion = 0;
};

}  // namespace engine
