#include "database/Places.h"

#include <tiny_gltf.h>

#include <cmath>
#include <cstdio>
#include <cstring>
#include <stdexcept>

namespace sample {

namespace {

std::string Encoded(const glm::vec3& v) {
    char text[96];
    std::snprintf(text, sizeof text, "%.5f,%.5f,%.5f", v.x + 0.0f, v.y + 0.0f, v.z + 0.0f);
    return text;
}

std::vector<glm::vec3> Vectors(const tinygltf::Model& gltf, int index) {
    const tinygltf::Accessor& accessor = gltf.accessors[size_t(index)];
    const tinygltf::BufferView& view = gltf.bufferViews[size_t(accessor.bufferView)];
    const unsigned char* data = gltf.buffers[size_t(view.buffer)].data.data() + view.byteOffset + accessor.byteOffset;
    std::vector<glm::vec3> vectors(accessor.count);
    for (size_t i = 0; i < vectors.size(); ++i)
        std::memcpy(&vectors[i], data + i * size_t(accessor.ByteStride(view)), sizeof(glm::vec3));
    return vectors;
}

// Turns the body so that `normal` looks at the viewer, who stands in front of it. Steep places are tilted only as far
// as needed to see them.
glm::vec3 RotationTowardsViewer(const glm::vec3& normal) {
    constexpr float Upright = glm::radians(30.0f);
    const float yaw = -std::atan2(normal.x, normal.z);
    const float steepness = std::atan2(normal.y, std::hypot(normal.x, normal.z));
    const float tilt = std::copysign(std::max(0.0f, std::abs(steepness) - Upright), steepness);
    // First the yaw, then the tilt, written as angles that turn about z, x and y, in this order.
    const float sinX = std::sin(tilt) * std::cos(yaw);
    const float x = std::asin(glm::clamp(sinX, -1.0f, 1.0f));
    const float y = std::atan2(std::sin(yaw), std::cos(tilt) * std::cos(yaw));
    const float z = std::atan2(std::sin(tilt) * std::sin(yaw), std::cos(tilt));
    const auto degrees = [](float angle) { return std::fmod(glm::degrees(angle) + 360.0f, 360.0f); };
    return {degrees(x), degrees(y), degrees(z)};
}

}  // namespace

Places::Places(const std::filesystem::path& scene) {
    if (!std::filesystem::exists(scene)) return;
    tinygltf::Model gltf;
    std::string error, warning;
    if (!tinygltf::TinyGLTF().LoadBinaryFromFile(&gltf, &error, &warning, scene.string()))
        throw std::runtime_error(scene.string() + ": " + error);
    for (const tinygltf::Node& node : gltf.nodes) {
        if (node.mesh < 0) continue;
        _nodes.insert(node.name);
        const tinygltf::Primitive& primitive = gltf.meshes[size_t(node.mesh)].primitives.at(0);
        Surface surface{Vectors(gltf, primitive.attributes.at("POSITION")),
                        Vectors(gltf, primitive.attributes.at("NORMAL")), glm::vec3(1e9f), glm::vec3(-1e9f)};
        for (const glm::vec3& p : surface.positions)
            surface.low = glm::min(surface.low, p), surface.high = glm::max(surface.high, p);
        _surfaces.emplace(node.name, std::move(surface));
    }
}

Places::Place Places::On(const std::string& structure, const std::string& point) const {
    const auto found = _surfaces.find(structure);
    glm::vec3 share;
    if (found == _surfaces.end() || std::sscanf(point.c_str(), "%f,%f,%f", &share.x, &share.y, &share.z) != 3)
        return {};
    const Surface& surface = found->second;
    const glm::vec3 wanted = glm::mix(surface.low, surface.high, share);
    size_t nearest = 0;
    for (size_t i = 1; i < surface.positions.size(); ++i)
        if (glm::distance(surface.positions[i], wanted) < glm::distance(surface.positions[nearest], wanted))
            nearest = i;
    // The program mirrors x when it loads a scene.
    const glm::vec3 mirrored(-1, 1, 1);
    const glm::vec3 normal = surface.normals[nearest] * mirrored;
    return {Encoded(surface.positions[nearest] * mirrored), Encoded(normal), Encoded(RotationTowardsViewer(normal))};
}

}  // namespace sample
