/*
 * Holds the mesh that a node shows, tells the caches that depend on it when it is replaced, and
 * works out its bounds in the world on demand.
 */
#include "engine/render/MeshRenderer.h"

#include "engine/rays/ShapeBoxes.h"
#include "engine/render/DrawLists.h"
#include "engine/render/Mesh.h"
#include "engine/scene/Places.h"

namespace engine {

REGISTER_CLASS(MeshRenderer);

void MeshRenderer::SetMesh(std::shared_ptr<Mesh> mesh) {
    _mesh = std::move(mesh);
    Places::Changed();
    ShapeBoxes::Changed(*GetNode());
    DrawLists::Instance().MarkChanged();
}

const Mesh* MeshRenderer::MeshFor(const Camera&) { return _mesh.get(); }
int MeshRenderer::PartCount() const { return _mesh ? static_cast<int>(_mesh->SubMeshes().size()) : 0; }

Bounds MeshRenderer::WorldBounds() const {
    if (!_mesh) return {GetNode()->Position(), Vector3(0)};
    const std::uint64_t pose = GetNode()->PoseVersion();
    // Compares the bounds themselves, so a mesh that is reshaped in place is noticed as well as a
    // moved node. Without a mesh, the bounds are a point at the node.
    if (_boundsPose != pose || _boundsLocal != _mesh->LocalBounds()) {
        _boundsPose = pose;
        _boundsLocal = _mesh->LocalBounds();
        _worldBounds = _boundsLocal.Transformed(GetNode()->LocalToWorld());
    }
    return _worldBounds;
}

}  // namespace engine
