#include "engine/rays/MeshShape.h"

#include "engine/rays/RayTree.h"
#include "engine/render/MeshRenderer.h"

namespace engine {

REGISTER_CLASS(ModelMesh);
REGISTER_CLASS(MeshCollider);

void MeshShape::SetOwnMesh(std::shared_ptr<Mesh> mesh) {
    _mesh = std::move(mesh);
    if (_mesh) RayTree::Of(*_mesh);
}

// A tap should never have to wait for a tree.
void MeshShape::OnCreated() {
    if (const Mesh* mesh = HitMesh()) RayTree::Of(*mesh);
}

const Mesh* MeshShape::HitMesh() const {
    if (_mesh) return _mesh.get();
    const MeshRenderer* renderer = FollowedRenderer();
    return renderer ? renderer->SharedMesh().get() : nullptr;
}

Matrix4 MeshShape::HitMeshToWorld() const {
    const Renderer* renderer = HitRenderer();
    return (renderer ? renderer->GetNode() : GetNode())->LocalToWorld();
}

Renderer* MeshShape::HitRenderer() const { return _mesh ? nullptr : FollowedRenderer(); }

MeshRenderer* MeshShape::FollowedRenderer() const {
    if (!_renderer) _renderer = GetNode()->GetBelow<MeshRenderer>(true);
    return _renderer;
}

}  // namespace engine
