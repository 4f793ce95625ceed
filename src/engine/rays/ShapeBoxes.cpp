#include "engine/rays/ShapeBoxes.h"

#include <atomic>
#include <span>
#include <unordered_map>
#include <unordered_set>

#include <glm/gtc/matrix_transform.hpp>

#include "engine/rays/RayShape.h"
#include "engine/rays/RayTree.h"
#include "engine/scene/Node.h"

namespace engine {

namespace {

// Shapes that were made one after the other mostly lie near one another, and most rays miss all of them.
constexpr std::size_t BundleSize = 8;

struct Box {
    Vector3 min{-Infinity}, max{Infinity};
    const Node* root = nullptr;  // none for a box without bounds
};

struct Boxes {
    std::vector<Box> boxes;
    std::vector<RayShape*> shapes;  // in the same order
    std::vector<Box> bundles;
    std::unordered_map<const RayShape*, std::size_t> indices;
    std::set<std::size_t> stale;
    // The nodes between a box that holds and its root. Most nodes that change have nothing to do with any.
    std::unordered_set<const Node*> carriers;
    std::atomic<bool> areAllStale = false;
};

Boxes& All() {
    static auto* all = new Boxes();  // outlives static components
    return *all;
}

void MarkShapesOn(const Node& node) {
    for (const RayShape* shape : node.GetAll<RayShape>())
        if (const auto found = All().indices.find(shape); found != All().indices.end())
            All().stale.insert(found->second);
}

bool MarkShapesBelow(const Node& node) {
    if (All().carriers.erase(&node) == 0) return false;
    MarkShapesOn(node);
    for (int i = 0; i < node.ChildCount(); ++i) MarkShapesBelow(*node.Child(i));
    return true;
}

Matrix4 LocalToParent(const Node& node) {
    return glm::scale(glm::translate(Matrix4(1), node.LocalPosition()) * glm::mat4_cast(node.LocalRotation()),
                      node.LocalScale());
}

// Without bounds where a change would go unheard: rects move without telling, and a mesh may turn up anywhere.
Box Measure(const RayShape& shape) {
    if (!shape.GetNode() || shape.IsDestroyed()) return {};
    const Mesh* mesh = shape.HitMesh();
    const Node* node = shape.HitPlace();
    if (!node->IsBelow(shape.GetNode())) return {};
    Matrix4 toRoot = shape.HitMeshToPlace();
    for (;; node = node->Parent()) {
        All().carriers.insert(node);
        if (!mesh || node->Rect()) return {};
        if (!node->Parent()) break;
        toRoot = LocalToParent(*node) * toRoot;
    }
    Bounds bounds = RayTree::Of(*mesh).GetBounds().Transformed(toRoot);
    bounds.extents += (bounds.extents + glm::abs(bounds.center) + 1.0f) * 1e-4f;  // rounding must not lose an edge
    return {bounds.Min(), bounds.Max(), node};
}

std::span<const Box> BoxesOf(std::size_t bundle) {
    const auto rest = std::span(All().boxes).subspan(bundle * BundleSize);
    return rest.first(std::min(rest.size(), BundleSize));
}

Box Around(std::span<const Box> boxes) {
    Box around = boxes.front();
    for (const Box& box : boxes) {
        if (box.root != around.root) return {};
        around = {glm::min(around.min, box.min), glm::max(around.max, box.max), box.root};
    }
    return around;
}

void Refresh() {
    Boxes& all = All();
    if (all.areAllStale.exchange(false))
        for (std::size_t i = 0; i < all.boxes.size(); ++i) all.stale.insert(i);
    std::set<std::size_t> bundles;
    for (const std::size_t i : std::exchange(all.stale, {})) {
        all.boxes[i] = Measure(*all.shapes[i]);
        bundles.insert(i / BundleSize);
    }
    all.bundles.resize((all.boxes.size() + BundleSize - 1) / BundleSize);
    for (const std::size_t bundle : bundles) all.bundles[bundle] = Around(BoxesOf(bundle));
}

// Goes into the space of each box that it is tried on. Distances along it stay those of the world.
class WanderingRay {
public:
    WanderingRay(const Ray& ray, float reach) : _ray(ray), _reach(reach) {}

    std::optional<float> Enters(const Box& box) {
        if (!box.root) return 0.0f;
        if (box.root != _root) GoTo(*box.root);
        const Vector3 a = (box.min - _origin) * _pace, b = (box.max - _origin) * _pace;
        const Vector3 in = glm::min(a, b), out = glm::max(a, b);
        const float enters = std::max(std::max(in.x, in.y), std::max(in.z, 0.0f));
        const float leaves = std::min(std::min(out.x, out.y), std::min(out.z, _reach));
        return enters <= leaves ? std::optional(enters) : std::nullopt;
    }

private:
    void GoTo(const Node& root) {
        const Matrix4 toLocal = root.WorldToLocal();
        _root = &root;
        _origin = toLocal * Vector4(_ray.origin, 1);
        _pace = glm::clamp(1.0f / (glm::mat3(toLocal) * _ray.direction), -1e30f, 1e30f);
    }

    const Ray& _ray;
    float _reach;
    const Node* _root = nullptr;
    Vector3 _origin{0}, _pace{0};
};

}  // namespace

std::vector<ShapeBoxes::Met> ShapeBoxes::Along(const Ray& ray, float reach) {
    Refresh();
    const Boxes& all = All();
    WanderingRay wandering(ray, reach);
    std::vector<std::size_t> bundles;
    for (std::size_t bundle = 0; bundle < all.bundles.size(); ++bundle) {
        if (!wandering.Enters(all.bundles[bundle])) continue;
        bundles.push_back(bundle);
        // After a frame none of this is in the processor's cache, and waiting for it would be most of the work.
        for (const Box& box : BoxesOf(bundle)) __builtin_prefetch(&box);
        __builtin_prefetch(&all.shapes[bundle * BundleSize]);
    }
    std::vector<Met> met;
    for (const std::size_t bundle : bundles) {
        const std::span<const Box> boxes = BoxesOf(bundle);
        for (std::size_t i = 0; i < boxes.size(); ++i)
            if (const auto distance = wandering.Enters(boxes[i]))
                met.push_back({all.shapes[bundle * BundleSize + i], *distance});
    }
    std::ranges::sort(met, {}, &Met::distance);
    return met;
}

void ShapeBoxes::Add(RayShape& shape) {
    Boxes& all = All();
    all.indices[&shape] = all.boxes.size();
    all.stale.insert(all.boxes.size());
    all.boxes.emplace_back();
    all.shapes.push_back(&shape);
}

// The last one takes its place.
void ShapeBoxes::Remove(RayShape& shape) {
    Boxes& all = All();
    const std::size_t gap = all.indices.at(&shape), last = all.boxes.size() - 1;
    all.shapes[gap] = all.shapes[last];
    all.indices[all.shapes[gap]] = gap;
    all.stale.insert(gap);
    all.stale.erase(last);
    all.indices.erase(&shape);
    all.boxes.pop_back();
    all.shapes.pop_back();
}

void ShapeBoxes::Moved(const Node& node) {
    if (node.Parent()) Changed(node);
}

// A shape above may follow a renderer down here.
void ShapeBoxes::Changed(const Node& node) {
    if (!MarkShapesBelow(node)) return;
    for (const Node* above = node.Parent(); above; above = above->Parent()) MarkShapesOn(*above);
}

void ShapeBoxes::MeshChanged() { All().areAllStale = true; }

}  // namespace engine
