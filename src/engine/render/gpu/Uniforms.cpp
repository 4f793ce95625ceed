/*
 * Brings camera values and object placements into uniform buffers and binds them for drawing.
 * Placements are gathered in one byte array, uploaded together and then chosen by index, so the
 * order is ClearObjects, AddObject, UploadObjects, UseObject. The lists are shared by the whole
 * program, and an index holds only until the next ClearObjects. SetObject has a buffer of its own
 * and leaves the gathered ones alone.
 */
#include "engine/render/gpu/Uniforms.h"

#include <epoxy/gl.h>

#include "engine/render/gpu/GpuObject.h"
#include "engine/render/gpu/GpuState.h"

namespace engine {

namespace {

GpuObject cameraBuffer, objectBuffer, singleBuffer;
std::vector<std::uint8_t> objects;  // as they go to the GPU
std::vector<bool> areMirrored;
std::vector<Matrix4> placements;
int objectSize = 0;  // with the gap that the device wants

void Upload(GpuObject& buffer, const void* data, std::size_t size) {
    if (!buffer.IsValid()) buffer = GpuObject(GpuKind::Buffer);
    glBindBuffer(GL_UNIFORM_BUFFER, buffer.Name());
    // Replaces the whole storage; draws already issued still see the old contents.
    glBufferData(GL_UNIFORM_BUFFER, static_cast<GLsizeiptr>(size), data, GL_STREAM_DRAW);
}

// The sign of the determinant: scale (-1, 1, 1) is mirrored, (-1, -1, 1) is not.
bool IsMirrored(const Matrix4& m) { return glm::dot(glm::cross(Vector3(m[0]), Vector3(m[1])), Vector3(m[2])) < 0; }

// Normals turn as surfaces do, also under uneven scale; their length does not matter.
ObjectValues ValuesFor(const Matrix4& localToWorld) {
    const Vector3 x(localToWorld[0]), y(localToWorld[1]), z(localToWorld[2]);
    const float mirror = IsMirrored(localToWorld) ? -1.0f : 1.0f;
    // Cross products do the work of the inverse transpose without a division, so a scale of 0 is
    // no trouble. Scale (2, 1, 1) turns normal (1, 1, 0) into (1, 2, 0), still upright on the
    // stretched surface.
    return {localToWorld,
            {Vector4(glm::cross(y, z) * mirror, mirror), Vector4(glm::cross(z, x) * mirror, 0),
             Vector4(glm::cross(x, y) * mirror, 0)}};
}

}  // namespace

void Uniforms::SetCamera(const CameraValues& values) {
    Upload(cameraBuffer, &values, sizeof(values));
    GpuState::BindUniforms(CameraBlock, cameraBuffer.Name(), 0, sizeof(values));
}

void Uniforms::ClearObjects() {
    objects.clear();
    areMirrored.clear();
    placements.clear();
    GLint alignment = 0;
    glGetIntegerv(GL_UNIFORM_BUFFER_OFFSET_ALIGNMENT, &alignment);
    // Rounds up to a multiple of the alignment, as offsets into the buffer must be: with 256, a
    // size of 300 becomes 512.
    objectSize = (static_cast<int>(sizeof(ObjectValues)) + alignment - 1) / alignment * alignment;
}

int Uniforms::AddObject(const Matrix4& localToWorld) {
    constexpr std::ptrdiff_t Recent = 4;  // a body has two sides, and few things beside them
    const auto first = placements.end() - std::min(Recent, std::ssize(placements));
    const auto known = std::find(first, placements.end(), localToWorld);
    // Adding A, B, A gives 0, 1, 0.
    if (known != placements.end()) return static_cast<int>(known - placements.begin());
    const ObjectValues values = ValuesFor(localToWorld);
    objects.resize(objects.size() + static_cast<std::size_t>(objectSize));
    std::memcpy(&objects[objects.size() - static_cast<std::size_t>(objectSize)], &values, sizeof(values));
    areMirrored.push_back(IsMirrored(localToWorld));
    placements.push_back(localToWorld);
    return static_cast<int>(placements.size()) - 1;
}

void Uniforms::UploadObjects() {
    if (!objects.empty()) Upload(objectBuffer, objects.data(), objects.size());
}

void Uniforms::UseObject(int object) {
    GpuState::SetMirrored(areMirrored[static_cast<std::size_t>(object)]);
    GpuState::BindUniforms(ObjectBlock, objectBuffer.Name(), object * objectSize, sizeof(ObjectValues));
}

void Uniforms::SetObject(const Matrix4& localToWorld) {
    const ObjectValues values = ValuesFor(localToWorld);
    GpuState::SetMirrored(IsMirrored(localToWorld));
    Upload(singleBuffer, &values, sizeof(values));
    GpuState::BindUniforms(ObjectBlock, singleBuffer.Name(), 0, sizeof(values));
}

}  // namespace engine
