/*
 * Lets the GPU run a material over the vertices of a mesh, reads the results back and keeps them
 * until the mesh, the material or its pictures have another version. Each WornColors holds one
 * result, so asking for another pair replaces it. Of does not check the material itself; CanTell
 * answers that beforehand.
 */
#include "engine/render/gpu/WornColors.h"

#include <epoxy/gl.h>

#include "engine/render/Material.h"
#include "engine/render/gpu/GpuMesh.h"
#include "engine/render/gpu/GpuObject.h"
#include "engine/render/gpu/MaterialState.h"
#include "engine/render/gpu/ShaderPrograms.h"

namespace engine {

namespace {

std::vector<WornVertex> Tell(const GpuMesh& mesh, const Material& material) {
    static GpuObject buffer;
    if (!buffer.IsValid()) buffer = GpuObject(GpuKind::Buffer);
    std::vector<WornVertex> vertices(static_cast<std::size_t>(mesh.VertexCount()));
    const auto size = static_cast<GLsizeiptr>(vertices.size() * sizeof(WornVertex));
    // The worn shading is set only around Use and is back at Whole before anything else is drawn.
    MaterialState::SetShading(Shading::Worn);
    MaterialState::Use(material);
    MaterialState::SetShading(Shading::Whole);
    glBindBufferBase(GL_TRANSFORM_FEEDBACK_BUFFER, 0, buffer.Name());
    // glBindBufferBase also binds the general target, so this sizes the same buffer.
    glBufferData(GL_TRANSFORM_FEEDBACK_BUFFER, size, nullptr, GL_STREAM_READ);
    glEnable(GL_RASTERIZER_DISCARD);
    // As points, each vertex is recorded once and in order; triangles would record three for each
    // triangle.
    glBeginTransformFeedback(GL_POINTS);
    mesh.DrawVertices();
    glEndTransformFeedback();
    glDisable(GL_RASTERIZER_DISCARD);
    if (const void* told = glMapBufferRange(GL_TRANSFORM_FEEDBACK_BUFFER, 0, size, GL_MAP_READ_BIT))
        std::memcpy(vertices.data(), told, static_cast<std::size_t>(size));
    glUnmapBuffer(GL_TRANSFORM_FEEDBACK_BUFFER);
    glBindBufferBase(GL_TRANSFORM_FEEDBACK_BUFFER, 0, 0);
    return vertices;
}

}  // namespace

bool WornColors::CanTell(const Material& material) {
    return MaterialState::CanBeCoarse(material) && material.GetShader()->Programs().HasWorn();
}

const std::vector<WornVertex>* WornColors::Of(const GpuMesh& mesh, const Material& material, bool mayMake) {
    const std::uint64_t pictures = MaterialState::VersionOfPictures(material);
    if (_mesh == mesh.Version() && _material == material.Version() && _pictures == pictures) return &_vertices;
    // The old result stays, and counts again if the versions match later.
    if (!mayMake) return nullptr;
    _vertices = Tell(mesh, material);
    _mesh = mesh.Version(), _material = material.Version(), _pictures = pictures;
    return &_vertices;
}

}  // namespace engine
