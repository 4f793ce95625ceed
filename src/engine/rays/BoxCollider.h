// A box that rays can hit, in its node's space.
#pragma once

#include "engine/rays/RayShape.h"

namespace engine {

class BoxCollider final : public RayShape {
public:
    Vector3 Size() const { return _size; }
    void SetSize(Vector3 size);
    void SetCenter(Vector3 center);

    const Mesh* HitMesh() const override { return Mesh::Cube().get(); }
    Matrix4 HitMeshToPlace() const override;

    BOOST_DESCRIBE_CLASS(BoxCollider, (RayShape), (), (), (_size, _center))

private:
    Vector3 _size{1};
    Vector3 _center{0};
};

}  // namespace engine
