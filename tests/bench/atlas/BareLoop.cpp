/*
 * Draws the meshes that a camera sees with one small shader program, as a measure for richer
 * drawing. The constructor compiles the program, then copies all chosen meshes, already placed in
 * the world, into one vertex and one index buffer. Draw therefore takes only the movement since
 * that moment, and keeps the view and projection that the camera had then. The list of first
 * indices joins the two halves: Upload appends an end for each mesh, and Draw turns neighbouring
 * entries into one call each.
 */
#include "BareLoop.h"

#include <epoxy/gl.h>

#include "engine/render/MeshRenderer.h"
#include "engine/render/gpu/GpuState.h"
#include "engine/render/gpu/TargetBuffers.h"
#include "engine/scene/Scene.h"

using namespace engine;

namespace {

constexpr const char* VertexSource = R"(#version 330 core
    uniform mat4 toClip, toWorld;
    layout(location = 0) in vec3 position;
    layout(location = 1) in vec3 normal;
    out vec3 turned;
    void main() {
        gl_Position = toClip * vec4(position, 1.0);
        turned = mat3(toWorld) * normal;
    })";

constexpr const char* FragmentSource = R"(#version 330 core
    in vec3 turned;
    out vec4 color;
    void main() {
        color = vec4(vec3(0.9, 0.85, 0.75) * (0.2 + max(dot(normalize(turned), vec3(0.3, 0.5, 0.8)), 0.0)), 1.0);
    })";

void Attach(unsigned program, GLenum stage, const char* source) {
    const unsigned shader = glCreateShader(stage);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    glAttachShader(program, shader);
    // This only marks the shader for deletion; it lives on as long as it is attached to the
    // program.
    glDeleteShader(shader);
}

template <class T>
void Fill(GLenum kind, const GpuObject& buffer, const std::vector<T>& values) {
    glBindBuffer(kind, buffer.Name());
    glBufferData(kind, static_cast<GLsizeiptr>(values.size() * sizeof(T)), values.data(), GL_STATIC_DRAW);
}

}  // namespace

BareLoop::BareLoop(const Camera& camera)
    : _target(camera.PixelWidth(), camera.PixelHeight()),
      _viewProjection(camera.Projection() * camera.WorldToCamera()) {
    Attach(_program.Name(), GL_VERTEX_SHADER, VertexSource);
    Attach(_program.Name(), GL_FRAGMENT_SHADER, FragmentSource);
    glLinkProgram(_program.Name());
    Upload(camera);
}

void BareLoop::Upload(const Camera& camera) {
    std::vector<Vector3> vertices;  // position and normal by turns
    std::vector<unsigned> indices;
    for (const MeshRenderer* renderer : FindAll<MeshRenderer>()) {
        const Mesh* mesh = renderer->SharedMesh().get();
        if (!mesh || mesh->Normals().empty() || renderer->SharedMaterials().empty() || !camera.Draws(*renderer))
            continue;
        const Node& node = *renderer->GetNode();
        // Positions and normals alternate, so half the size is the number of vertices so far,
        // which shifts the mesh's own indices.
        const auto first = static_cast<unsigned>(vertices.size() / 2);
        for (std::size_t i = 0; i < mesh->Positions().size(); ++i)
            vertices.insert(vertices.end(),
                            {node.PointToWorld(mesh->Positions()[i]), node.VectorToWorld(mesh->Normals()[i])});
        std::vector<unsigned> triangles = mesh->Triangles();
        // Reversing the whole list turns the winding of each triangle: 0 1 2, 3 4 5 becomes 5 4 3,
        // 2 1 0. Mirroring has turned it once already, so the fronts stay fronts.
        if (node.IsMirrored()) std::reverse(triangles.begin(), triangles.end());
        for (const unsigned index : triangles) indices.push_back(first + index);
        _firstIndices.push_back(static_cast<int>(indices.size()));
    }
    // Must be bound first, since it records the index buffer and the attributes set below.
    GpuState::BindVertexArray(_array.Name());
    Fill(GL_ARRAY_BUFFER, _vertices, vertices);
    Fill(GL_ELEMENT_ARRAY_BUFFER, _indices, indices);
    for (const unsigned place : {0u, 1u}) {
        glEnableVertexAttribArray(place);
        glVertexAttribPointer(place, 3, GL_FLOAT, GL_FALSE, 2 * sizeof(Vector3),
                              reinterpret_cast<const void*>(place * sizeof(Vector3)));
    }
}

void BareLoop::Draw(const Matrix4& placement) const {
    _target.Buffers().Begin(1, false);
    GpuState::Clear(White, true);
    GpuState::SetMirrored(false);
    GpuState::UseProgram(_program.Name());
    GpuState::BindVertexArray(_array.Name());
    const Matrix4 toClip = _viewProjection * placement;
    glUniformMatrix4fv(glGetUniformLocation(_program.Name(), "toClip"), 1, GL_FALSE, &toClip[0][0]);
    glUniformMatrix4fv(glGetUniformLocation(_program.Name(), "toWorld"), 1, GL_FALSE, &placement[0][0]);
    // With ends {0, 300, 900} the second call draws 600 indices from byte 1200.
    for (std::size_t i = 0; i + 1 < _firstIndices.size(); ++i)
        glDrawElements(GL_TRIANGLES, _firstIndices[i + 1] - _firstIndices[i], GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(static_cast<std::size_t>(_firstIndices[i]) * sizeof(unsigned)));
}
