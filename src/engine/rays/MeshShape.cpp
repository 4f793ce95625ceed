/*
 * Lets rays hit triangle meshes, either one set by SetOwnMesh or the one that the nearest renderer
 * shows now. RayTree::Of is called ahead for the mesh known at creation or set later.
 */
#include "engine/rays/MeshShape.h"

#include "engine/rays/RayTree.h"
#include "engine/rays/ShapeBoxes.h"
#include "engine/render/MeshRenderer.h"

namespace engine {

REGISTER_CLASS(ModelMesh);
REGISTER_CLASS(MeshCollider);

void MeshShape::SetOwnMesh(std::shared_ptr<Mesh> mesh) {
    _mesh = std::move(mesh);
    ShapeBoxes::Changed(*GetNode());
    if (_mesh) RayTree::Of(*_mesh);
}

// A tap should never have to wait for a tree.
void MeshShape::OnCreated() {
    RayShape::OnCreated();
    if (const Mesh* mesh = HitMesh()) RayTree::Of(*mesh);
}

const Mesh* MeshShape::HitMesh() const {
    if (_mesh) return _mesh.get();
    const MeshRenderer* renderer = NearestRenderer();
    return renderer ? renderer->SharedMesh().get() : nullptr;
}

// Must choose as HitMesh does: an own mesh stands at this node, a followed one at its renderer's
// node.
Node* MeshShape::HitPlace() const {
    const MeshRenderer* followed = _mesh ? nullptr : NearestRenderer();
    return followed ? followed->GetNode() : GetNode();
}

Renderer* MeshShape::ShownBy() const { return NearestRenderer(); }

MeshRenderer* MeshShape::NearestRenderer() const {
    // Searches only while the reference is empty, so a renderer added later is still found.
    if (!_renderer) _renderer = GetNode()->GetBelow<MeshRenderer>(true);
    return _renderer;
}

}  // namespace engine
