// Meshes as text: named records with their lengths in front, one after the other, in Base64. There is no cipher in
// them.
#pragma once

#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Bytes.h"
#include "engine/base/OrderedMap.h"
#include "engine/render/Mesh.h"

namespace engine {
class MeshRenderer;
struct TextAsset;
}  // namespace engine

namespace atlas {

// The first sub-mesh of a mesh.
struct MeshSerializable {
    std::vector<engine::Vector3> Vertices;
    std::vector<engine::Vector3> Normals;
    std::vector<engine::Vector2> UVs;
    std::vector<unsigned> Indices;
    std::vector<engine::Vector4> Tangents;  // may be absent
    std::string Topology;
};

using MeshTable = engine::OrderedMap<std::string, std::shared_ptr<engine::Mesh>>;

namespace BodyModelCryptoUtil {

// Throws std::runtime_error when a record does not hold together. No asset gives no meshes.
MeshTable DecryptTextAsset(const engine::TextAsset* asset);
// The bytes of the records, before Base64, named by the normalized names of the meshes.
engine::Bytes EncryptMeshes(std::span<const std::shared_ptr<engine::Mesh>> meshes);
// The same of the meshes that these show; every "OLD_" is left out of the names.
engine::Bytes EncryptMeshFilters(std::span<const engine::MeshRenderer* const> meshFilters);

engine::Bytes Serialize(const MeshSerializable& mesh);
MeshSerializable Deserialize(engine::ByteSpan bytes);
std::shared_ptr<engine::Mesh> GetMesh(const MeshSerializable& mesh);
MeshSerializable GetSerializable(const engine::Mesh& mesh);

}  // namespace BodyModelCryptoUtil

}  // namespace atlas
