// Meshes of a glTF file, turned into the program's space: x is negated, triangles run the other way round, and v grows
// upwards.
#pragma once

#include <functional>
#include <memory>

#include "engine/render/GltfPose.h"
#include "engine/render/Mesh.h"

namespace tinygltf {
class Model;
struct Mesh;
}  // namespace tinygltf

namespace engine {

// One sub-mesh for each primitive. Points that are no numbers take the faces at them along, and are counted in `lost`.
// Throws std::runtime_error when indices or counts do not fit the data that is there. `report` hears of each step what
// share of the work it was; what it throws ends the work.
std::shared_ptr<Mesh> ReadGltfMesh(const tinygltf::Model& file, const tinygltf::Mesh& mesh, const GltfPose& pose = {},
                                   const std::function<void(float)>& report = {}, std::size_t* lost = nullptr);

}  // namespace engine
