/*
 * Works out how the stored vertices of each mesh are moved. The constructor chains the node
 * transforms into placements, notes for each mesh the first file node that shows it, and refuses
 * nodes that would give one mesh different shapes. Of then answers for a mesh through that noted
 * node, taking the morph weights from TargetsOf and the matrices from JointsOf.
 */
#include "engine/render/GltfPose.h"

#include <tiny_gltf.h>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/base/Text.h"
#include "engine/render/GltfNumbers.h"

namespace engine {

namespace {

// Entries 0, 5, 10 and 15 are the diagonal, so i % 5 == 0 picks those that must be 1. The
// comparison is negated so that a NaN counts as a move.
bool IsAtRest(const Matrix4& move) {
    constexpr float Tolerance = 1e-5f;
    for (int i = 0; i < 16; ++i)
        if (!(std::abs(move[i / 4][i % 4] - (i % 5 == 0 ? 1.0f : 0.0f)) < Tolerance)) return false;
    return true;
}

// Weights on the node take precedence over those of its mesh. The reference points into `file`,
// and node.mesh must be valid when the node has no weights.
const std::vector<double>& TargetsOf(const tinygltf::Model& file, const tinygltf::Node& node) {
    return node.weights.empty() ? file.meshes[static_cast<std::size_t>(node.mesh)].weights : node.weights;
}

}  // namespace

GltfPoses::GltfPoses(const tinygltf::Model& file, const std::vector<ModelFile::NodeData>& nodes,
                     const std::vector<int>& sources)
    : _file(file), _placements(file.nodes.size()), _users(file.meshes.size(), -1) {
    std::vector<Matrix4> placements;
    for (std::size_t i = 0; i < nodes.size(); ++i) {
        const ModelFile::NodeData& node = nodes[i];
        const Matrix4 own =
            glm::scale(glm::translate(Matrix4(1), node.position) * glm::mat4_cast(node.rotation), node.scale);
        // A parent must come before its children in `nodes`, since its placement is looked up
        // here. This local list follows `nodes`, while _placements goes by the file's own node
        // numbers.
        placements.push_back(node.parent < 0 ? own : placements[static_cast<std::size_t>(node.parent)] * own);
        _placements[static_cast<std::size_t>(sources[i])] = placements.back();
        if (node.mesh < 0) continue;
        // Mirrored copies show the same shape.
        int& user = _users[static_cast<std::size_t>(node.mesh)];
        // The first node to show a mesh stands for it from here on; it is then compared with
        // itself, which passes.
        if (user < 0) user = sources[i];
        const tinygltf::Node &first = file.nodes[static_cast<std::size_t>(user)],
                             &other = file.nodes[static_cast<std::size_t>(sources[i])];
        if (first.skin != other.skin || TargetsOf(file, first) != TargetsOf(file, other))
            throw std::runtime_error(
                Format("the nodes \"{0}\" and \"{1}\" give one mesh two shapes, by skins or shape keys. Apply these "
                       "before the export.",
                       first.name, other.name));
    }
}

// A mesh that no node shows gets an empty pose. hasSkin follows the node's skin, so it can be true
// while `joints` is empty.
GltfPose GltfPoses::Of(std::size_t mesh) const {
    if (_users[mesh] < 0) return {};
    const tinygltf::Node& node = _file.nodes[static_cast<std::size_t>(_users[mesh])];
    const std::vector<double>& targets = TargetsOf(_file, node);
    return {{targets.begin(), targets.end()}, JointsOf(_users[mesh]), node.skin >= 0};
}

std::vector<Matrix4> GltfPoses::JointsOf(int node) const {
    const int index = _file.nodes[static_cast<std::size_t>(node)].skin;
    if (index < 0) return {};
    if (index >= std::ssize(_file.skins)) throw std::runtime_error("it names a skin that is not there");
    const tinygltf::Skin& skin = _file.skins[static_cast<std::size_t>(index)];
    std::vector<Matrix4> moves(skin.joints.size(), Matrix4(1));
    // A skin without these matrices keeps the identity for each joint. More matrices than joints
    // are accepted and the surplus is cut off below; fewer are an error.
    if (skin.inverseBindMatrices >= 0) moves = GltfNumbers(_file, skin.inverseBindMatrices).AsMatrices();
    if (moves.size() < skin.joints.size()) throw std::runtime_error("its skin has more joints than places for them");
    moves.resize(skin.joints.size());
    const Matrix4 mirror = glm::scale(Matrix4(1), {-1, 1, 1});
    const Matrix4 intoNode = glm::inverse(*_placements[static_cast<std::size_t>(node)]);
    for (std::size_t i = 0; i < moves.size(); ++i) {
        // A negative joint number turns into a huge one here, so the single bounds test below
        // catches it too.
        const auto joint = static_cast<std::size_t>(skin.joints[i]);
        if (joint >= _placements.size() || !_placements[joint])
            throw std::runtime_error("its skin has a joint that is not in the scene");
        // Read from the right: the stored vertex is mirrored in x, moved by the file's matrix,
        // mirrored back, placed by the joint and brought into the node's space. The two mirrors
        // turn a shift of (2, 3, 4) in the file's matrix into (-2, 3, 4).
        moves[i] = intoNode * *_placements[joint] * mirror * moves[i] * mirror;
    }
    return std::ranges::all_of(moves, IsAtRest) ? std::vector<Matrix4>() : moves;
}

}  // namespace engine
