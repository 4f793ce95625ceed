/*
 * Turns a binary glTF file into one whose meshes hang one node deeper, and writes it into a
 * scratch folder as an atlas of its own. The node tree is parsed, changed and written anew with
 * fresh lengths, while the data behind it is copied byte for byte.
 */
#include "support/NestedMeshes.h"

#include <nlohmann/json.hpp>

#include "support/Folders.h"

using namespace engine;

namespace {

constexpr std::uint32_t JsonChunk = 0x4E4F534A;

void NestMeshes(nlohmann::json& model) {
    nlohmann::json& nodes = model["nodes"];
    // The count is taken before the loop: the appended nodes carry meshes too and would otherwise
    // be nested without end.
    for (std::size_t i = 0, count = nodes.size(); i < count; ++i) {
        if (!nodes[i].contains("mesh") || nodes[i].contains("children")) continue;
        const nlohmann::json mesh = nodes[i]["mesh"];
        nodes[i].erase("mesh");
        // The size before the append is the index of the new node.
        nodes[i]["children"] = {nodes.size()};
        nodes.push_back({{"mesh", mesh}});
    }
}

Bytes WithNestedMeshes(ByteSpan file) {
    ByteReader reader(file);
    const auto magic = reader.Get<std::uint32_t>(), version = reader.Get<std::uint32_t>();
    reader.Get<std::uint32_t>();  // the length of all
    const std::size_t length = reader.GetCount(1 + sizeof(JsonChunk));
    if (reader.Get<std::uint32_t>() != JsonChunk) throw std::runtime_error("the model does not begin with its nodes");
    const ByteSpan text = reader.GetBytes(length), data = reader.GetBytes(reader.Left());
    nlohmann::json model = nlohmann::json::parse(text.begin(), text.end());
    NestMeshes(model);
    std::string nested = model.dump();
    // Chunks must fill whole groups of four bytes: 10 become 12.
    nested.resize((nested.size() + 3) / 4 * 4, ' ');

    ByteWriter writer;
    writer.Add(magic);
    writer.Add(version);
    // 20 is the file's header of 12 bytes and the 8 before the text.
    writer.Add(static_cast<std::uint32_t>(20 + nested.size() + data.size()));
    writer.Add(static_cast<std::uint32_t>(nested.size()));
    writer.Add(JsonChunk);
    writer.AddBytes({reinterpret_cast<const std::uint8_t*>(nested.data()), nested.size()});
    writer.AddBytes(data);
    return writer.Take();
}

Path Make() {
    const Path atlas = ScratchFolder() / "nested meshes";
    Files::MakeFolder(atlas / "Models");
    Files::Write(atlas / "Models/main_scene.glb",
                 WithNestedMeshes(Files::ReadBytes(SampleAtlas() / "Models/main_scene.glb")));
    return atlas;
}

}  // namespace

Path AtlasOfNestedMeshes() {
    static const Path atlas = Make();
    return atlas;
}
