/*
 * Turns meshes into binary records and back. A record is a name and a mesh body, each with its
 * length in front, and the body is again a row of fields with lengths. Writing goes from
 * GetSerializable through Serialize to AddRecord; DecryptTextAsset goes the other way through
 * Deserialize and GetMesh. The fields have no tags, so both directions depend on the same order.
 */
#include "body/model/BodyModelCryptoUtil.h"

#include "common/ObjectIds.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/fields/Enums.h"
#include "engine/io/Resources.h"
#include "engine/render/MeshRenderer.h"

namespace atlas::BodyModelCryptoUtil {

namespace {

// The length counts bytes, not elements: six indices of 4 bytes give 24. The elements are written
// as they lie in memory, so their types must be plain data, and a field must fit into a 32-bit
// signed length.
template <class List>
void AddField(engine::ByteWriter& writer, const List& list) {
    const std::size_t size = list.size() * sizeof(typename List::value_type);
    writer.Add(static_cast<std::int32_t>(size));
    writer.AddBytes({reinterpret_cast<const std::uint8_t*>(list.data()), size});
}

template <class List>
void ReadField(engine::ByteReader& reader, List& list) {
    const engine::ByteSpan bytes = reader.GetBytes(reader.GetCount(1));
    constexpr std::size_t elementSize = sizeof(typename List::value_type);
    // 24 bytes make six 4-byte indices; 26 leave a rest of 2 and are refused.
    if (bytes.size() % elementSize != 0) throw std::runtime_error("A mesh record holds half an element.");
    list.resize(bytes.size() / elementSize);
    // Copied, since the bytes need not be aligned for the element type. An empty list may have a
    // null pointer, which memcpy must not get.
    if (!bytes.empty()) std::memcpy(list.data(), bytes.data(), bytes.size());
}

void AddRecord(engine::ByteWriter& writer, std::string_view name, const engine::Mesh& mesh) {
    AddField(writer, NormalizeName(name));
    AddField(writer, Serialize(GetSerializable(mesh)));
}

}  // namespace

// Deserialize reads in this order. A new field can only go to the end, and has to be optional
// there as the tangents are.
engine::Bytes Serialize(const MeshSerializable& mesh) {
    engine::ByteWriter writer;
    AddField(writer, mesh.Topology);
    AddField(writer, mesh.Indices);
    AddField(writer, mesh.Normals);
    AddField(writer, mesh.UVs);
    AddField(writer, mesh.Vertices);
    AddField(writer, mesh.Tangents);
    return writer.Take();
}

MeshSerializable Deserialize(engine::ByteSpan bytes) {
    engine::ByteReader reader(bytes);
    MeshSerializable mesh;
    ReadField(reader, mesh.Topology);
    ReadField(reader, mesh.Indices);
    ReadField(reader, mesh.Normals);
    ReadField(reader, mesh.UVs);
    ReadField(reader, mesh.Vertices);
    // A record may end after the vertices; the mesh then gets an empty list of tangents.
    if (!reader.AtEnd()) ReadField(reader, mesh.Tangents);
    return mesh;
}

std::shared_ptr<engine::Mesh> GetMesh(const MeshSerializable& record) {
    auto mesh = std::make_shared<engine::Mesh>();
    mesh->SetPositions(record.Vertices);
    mesh->SetNormals(record.Normals);
    mesh->SetUV(record.UVs);
    mesh->SetTangents(record.Tangents);
    const auto topology = engine::EnumFromName<engine::Topology>(record.Topology);
    if (!topology) throw std::runtime_error("A mesh record has the unknown topology \"" + record.Topology + "\".");
    mesh->SetSubMeshes({{record.Indices, *topology}});
    return mesh;
}

MeshSerializable GetSerializable(const engine::Mesh& mesh) {
    // The values follow the order of the struct's members; the empty braces are the indices. A
    // mesh without sub-meshes keeps these and the topology "Triangles".
    MeshSerializable record{mesh.Positions(), mesh.Normals(), mesh.UV(), {}, mesh.Tangents(), "Triangles"};
    if (mesh.SubMeshes().empty()) return record;
    record.Indices = mesh.SubMeshes()[0].indices;
    record.Topology = engine::EnumName(mesh.SubMeshes()[0].topology);
    return record;
}

engine::Bytes EncryptMeshes(std::span<const std::shared_ptr<engine::Mesh>> meshes) {
    engine::ByteWriter writer;
    for (const auto& mesh : meshes) AddRecord(writer, mesh->Name(), *mesh);
    return writer.Take();
}

engine::Bytes EncryptMeshFilters(std::span<const engine::MeshRenderer* const> meshFilters) {
    engine::ByteWriter writer;
    for (const engine::MeshRenderer* filter : meshFilters)
        if (const auto& mesh = filter->SharedMesh())
            AddRecord(writer, engine::Replace(mesh->Name(), "OLD_", ""), *mesh);
    return writer.Take();
}

MeshTable DecryptTextAsset(const engine::TextAsset* asset) {
    MeshTable meshes;
    if (!asset) return meshes;
    const auto bytes = engine::FromBase64(asset->text);
    if (!bytes) throw std::runtime_error("The mesh records \"" + asset->name + "\" are no Base64 text.");
    engine::ByteReader reader(*bytes);
    while (!reader.AtEnd()) {
        // The name becomes the key as it stands in the record; it is normalized when written, not
        // here.
        const std::string name = reader.GetText();
        const auto mesh = GetMesh(Deserialize(reader.GetBytes(reader.GetCount(1))));
        mesh->SetName(name);
        // Of two records with one name the first stays, and the second is only logged.
        if (!meshes.try_emplace(name, mesh).second) engine::LogInfo("Key " + name + " is already present.");
    }
    return meshes;
}

}  // namespace atlas::BodyModelCryptoUtil
