// Shows a mesh at its node's place.
#pragma once

#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"

namespace engine {

class MeshRenderer final : public Renderer {
public:
    const std::shared_ptr<Mesh>& SharedMesh() const { return _mesh; }
    void SetMesh(std::shared_ptr<Mesh> mesh);

    Bounds WorldBounds() const override;
    const Mesh* MeshFor(const Camera& camera) override;
    int PartCount() const override;

    BOOST_DESCRIBE_CLASS(MeshRenderer, (Renderer), (), (), (_mesh))

private:
    std::shared_ptr<Mesh> _mesh;
    mutable Bounds _worldBounds;
    mutable std::uint64_t _boundsPose = 0;  // what the bounds were worked out for
    mutable Bounds _boundsLocal;
};

}  // namespace engine
