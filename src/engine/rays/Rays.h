// Finds what lies on a ray or in a box. The state of this moment counts: whatever was switched on, moved or destroyed
// just before the call. Main thread only.
#pragma once

#include <functional>
#include <optional>
#include <span>
#include <vector>

#include "engine/rays/MeshHit.h"
#include "engine/rays/RayShape.h"

namespace engine {

class Rays {
public:
    // What casts without a mask look at: every layer but 2.
    static constexpr unsigned UsualLayers = ~(1u << 2);

    // The nearest hit up to the distance, which may be infinite.
    static std::optional<MeshHit> Cast(const Ray& ray, float distance = Infinity, unsigned layers = UsualLayers);
    // The same among the structures of the model only (ModelMesh), as for taps.
    static std::optional<MeshHit> CastModel(const Ray& ray, float distance = Infinity, unsigned layers = UsualLayers);
    // The same among those nodes that count.
    static std::optional<MeshHit> CastModel(const Ray& ray, float distance,
                                            const std::function<bool(const Node*)>& counts);
    // Against these shapes alone, on whatever layer; one that is gone or switched off is not hit.
    static std::optional<MeshHit> CastShapes(const RayShapes& shapes, const Ray& ray, float distance = Infinity);
    static std::optional<MeshHit> CastShape(const Ref<RayShape>& shape, const Ray& ray, float distance = Infinity) {
        return CastShapes({shape}, ray, distance);
    }

    // The nodes of those model meshes of which some surface lies before all of these planes, in scene order.
    static std::vector<Node*> OverlapSpace(std::span<const Plane> planes);
};

}  // namespace engine
