// The triangles of one mesh, sorted by Embree so that a ray finds the nearest one quickly. Built once, best while the
// mesh is being loaded, and kept with the mesh; turning or hiding what wears the mesh costs nothing.
#pragma once

#include <array>
#include <functional>
#include <optional>

#include "engine/render/Mesh.h"

struct RTCSceneTy;

namespace engine {

class RayTree final : public Mesh::Cache {
public:
    // Built when the mesh has none or has changed its shape since. Also for background workers, one to a mesh. `report`
    // hears what share of the building has been done since it was last called; what it throws ends the building.
    static const RayTree& Of(const Mesh& mesh, const std::function<void(float)>& report = {});
    static int BuildCount();  // so far; tests compare it

    ~RayTree() override;
    RayTree(const RayTree&) = delete;
    RayTree& operator=(const RayTree&) = delete;

    const Bounds& GetBounds() const { return _bounds; }

    struct Hit {
        float distance = 0;  // in lengths of the direction
        int triangle = 0;
        std::array<unsigned, 3> corners{};  // vertices
        Vector3 weights{0};                 // of the corners, in sum 1
        bool isFromBehind = false;
    };
    // In the mesh's own space. The direction may have any length.
    std::optional<Hit> Cast(Vector3 origin, Vector3 direction, float reach, bool isTwoSided) const;

private:
    RayTree(const Mesh& mesh, const std::function<void(float)>& report);

    std::uint64_t _shapeNumber;
    std::vector<unsigned> _triangles;
    Bounds _bounds;
    RTCSceneTy* _scene = nullptr;
};

}  // namespace engine
