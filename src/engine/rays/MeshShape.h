// Shapes of triangles. Without a mesh of its own the shape is that of the renderer on the node, or of the first one
// below it, whatever mesh this shows at the moment.
#pragma once

#include "engine/rays/RayShape.h"

namespace engine {

class MeshRenderer;

class MeshShape : public RayShape {
public:
    void SetOwnMesh(std::shared_ptr<Mesh> mesh);

    const Mesh* HitMesh() const override;
    Node* HitPlace() const override;
    Renderer* ShownBy() const override;

    void OnCreated() override;

    BOOST_DESCRIBE_CLASS(MeshShape, (RayShape), (), (), (_mesh))

private:
    MeshRenderer* NearestRenderer() const;

    std::shared_ptr<Mesh> _mesh;
    mutable Ref<MeshRenderer> _renderer;
};

// A structure of the model: what taps hit and what boxes overlap.
class ModelMesh final : public MeshShape {
public:
    HitObjectType Kind() const override { return HitObjectType::RigidMesh; }
    BOOST_DESCRIBE_CLASS(ModelMesh, (MeshShape), (), (), ())
};

// Anything else: pins, canvases in the world.
class MeshCollider final : public MeshShape {
public:
    BOOST_DESCRIBE_CLASS(MeshCollider, (MeshShape), (), (), ())
};

}  // namespace engine
