// The measure of all drawing: the triangles that a camera sees, with one light and nothing else, in plain OpenGL.
#pragma once

#include <vector>

#include "engine/base/Maths.h"
#include "engine/render/Camera.h"
#include "engine/render/RenderTarget.h"
#include "engine/render/gpu/GpuObject.h"

class BareLoop {
public:
    explicit BareLoop(const engine::Camera& camera);

    void Draw(const engine::Matrix4& placement) const;  // of all triangles, from where they stood at first
    int TriangleCount() const { return _firstIndices.back() / 3; }

private:
    void Upload(const engine::Camera& camera);

    engine::RenderTarget _target;
    engine::Matrix4 _viewProjection;
    engine::GpuObject _program{engine::GpuKind::Program};
    engine::GpuObject _array{engine::GpuKind::VertexArray};
    engine::GpuObject _vertices{engine::GpuKind::Buffer};
    engine::GpuObject _indices{engine::GpuKind::Buffer};
    std::vector<int> _firstIndices{0};  // of each mesh, and the end of the last
};
