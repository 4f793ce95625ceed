// Something that rays can hit: a mesh at a place in the world. Takes part in casts while it is active and enabled.
#pragma once

#include <memory>
#include <vector>

#include "engine/rays/MeshHit.h"
#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"

namespace engine {

class RayShape : public Component {
public:
    virtual HitObjectType Kind() const { return HitObjectType::Collider; }
    virtual const Mesh* HitMesh() const = 0;  // null: nothing to hit
    virtual Matrix4 HitMeshToPlace() const { return Matrix4(1); }
    Matrix4 HitMeshToWorld() const { return HitPlace()->LocalToWorld() * HitMeshToPlace(); }
    virtual Node* HitPlace() const { return GetNode(); }  // the node at whose place the mesh stands
    virtual Renderer* ShownBy() const;                    // null: not to be seen

    // Back faces are hit, too.
    bool IsTwoSided() const { return _twoSided; }
    void SetTwoSided(bool twoSided) { _twoSided = twoSided; }

    void OnCreated() override;

    BOOST_DESCRIBE_CLASS(RayShape, (Component), (), (), (_twoSided))

protected:
    RayShape();
    ~RayShape() override;

private:
    bool _twoSided = false;
};

using RayShapes = std::vector<Ref<RayShape>>;

}  // namespace engine
