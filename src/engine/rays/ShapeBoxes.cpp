#include "engine/rays/ShapeBoxes.h"

#include "engine/base/Single.h"
#include "engine/rays/RayShape.h"
#include "engine/rays/RayTree.h"
#include "engine/scene/Node.h"
#include "engine/scene/Places.h"

namespace engine {

void ShapeBoxes::Refresh() {
    if (_placesVersion == Places::Version() && _treeVersion == Node::TreeVersion()) return;
    _boxes.clear();
    _shapes.clear();
    for (RayShape* shape : RayShape::All()) {
        const Mesh* mesh = shape->IsActiveAndEnabled() ? shape->HitMesh() : nullptr;
        if (!mesh) continue;
        Bounds bounds = RayTree::Of(*mesh).GetBounds().Transformed(shape->HitMeshToWorld());
        // Rounding must not lose an edge; and rects move without telling.
        bounds.extents +=
            shape->GetNode()->Rect() ? Vector3(Infinity) : (bounds.extents + glm::abs(bounds.center) + 1.0f) * 1e-4f;
        _boxes.push_back({bounds.Min(), bounds.Max()});
        _shapes.push_back(shape);
    }
    _placesVersion = Places::Version();
    _treeVersion = Node::TreeVersion();
}

std::vector<ShapeBoxes::Met> ShapeBoxes::Along(const Ray& ray, float reach) {
    ShapeBoxes& all = Single<ShapeBoxes>::Instance();
    all.Refresh();
    const Vector3 pace = glm::clamp(1.0f / ray.direction, -1e30f, 1e30f);
    std::vector<Met> met;
    for (std::size_t i = 0; i < all._boxes.size(); ++i) {
        const Vector3 a = (all._boxes[i].min - ray.origin) * pace, b = (all._boxes[i].max - ray.origin) * pace;
        const Vector3 in = glm::min(a, b), out = glm::max(a, b);
        const float enters = std::max(std::max(in.x, in.y), std::max(in.z, 0.0f));
        const float leaves = std::min(std::min(out.x, out.y), std::min(out.z, reach));
        if (enters <= leaves) met.push_back({all._shapes[i], enters, static_cast<int>(i)});
    }
    std::ranges::stable_sort(met, {}, &Met::distance);
    return met;
}

}  // namespace engine
