// How the vertices of a glTF file's meshes are moved from where they are stored: by morph targets, and by the joints of
// skins, which stand as the file's nodes do. Nothing moves later.
#pragma once

#include "engine/render/ModelFile.h"

namespace tinygltf {
class Model;
}  // namespace tinygltf

namespace engine {

struct GltfPose {
    std::vector<float> targets;  // how much each morph target counts
    std::vector<Matrix4>
        joints;  // from the stored vertices into the space of the mesh's node; none where nothing moves
    bool hasSkin = false;
};

class GltfPoses {
public:
    // `sources` names the file's node behind each of `nodes`. Throws std::runtime_error when nodes share a mesh and
    // move it in different ways.
    GltfPoses(const tinygltf::Model& file, const std::vector<ModelFile::NodeData>& nodes,
              const std::vector<int>& sources);

    GltfPose Of(std::size_t mesh) const;

private:
    std::vector<Matrix4> JointsOf(int node) const;

    const tinygltf::Model& _file;
    std::vector<std::optional<Matrix4>> _placements;  // of the file's nodes that are in the scene
    std::vector<int> _users;                          // the file's node that shows each mesh, or -1
};

}  // namespace engine
