/*
 * Builds a glTF model in memory, piece by piece, and writes it to the scratch folder for tests to
 * load. Nearly every Add method appends to one of the model's lists and returns the new index,
 * which later calls take: a material goes into a mesh, a mesh into a node, nodes into a skin.
 * Numbers and pictures all end up in one buffer, reached through views and, for numbers,
 * accessors. Saving works on a copy, so a model can grow further and be saved again.
 */
#include "support/GltfFile.h"

#include "support/Folders.h"

namespace support {

using namespace engine;

// AddView writes to buffer 0 and AddNode hangs roots into scene 0 without checking, so both must
// exist from the start.
GltfFile::GltfFile() {
    model.asset.version = "2.0";
    model.buffers.emplace_back();
    model.scenes.emplace_back();
    model.defaultScene = 0;
}

// A negative parent makes the node a root of the scene; any other must be the index of a node
// added before.
int GltfFile::AddNode(const std::string& name, int parent, int mesh, tinygltf::Value::Object extras) {
    const int index = static_cast<int>(model.nodes.size());
    tinygltf::Node& node = model.nodes.emplace_back();
    node.name = name;
    node.mesh = mesh;
    // Set only when there is something in it, so that other nodes carry no empty extras.
    if (!extras.empty()) node.extras = tinygltf::Value(std::move(extras));
    (parent < 0 ? model.scenes[0].nodes : Node(parent).children).push_back(index);
    return index;
}

int GltfFile::AddMaterial(const std::string& name, Color color, bool doubleSided) {
    tinygltf::Material& material = model.materials.emplace_back();
    material.name = name;
    // glTF keeps baseColorFactor in linear space, so the colour is converted first.
    const Color linear = color.ToLinear();
    material.pbrMetallicRoughness.baseColorFactor = {linear.r, linear.g, linear.b, linear.a};
    material.doubleSided = doubleSided;
    return static_cast<int>(model.materials.size()) - 1;
}

// The PNG lies in the buffer like any other data, not in a file of its own. No material refers to
// the texture yet; that is up to the caller.
int GltfFile::AddTexture(const Image& picture) {
    tinygltf::Image& image = model.images.emplace_back();
    image.mimeType = "image/png";
    image.bufferView = AddView(picture.EncodePng());
    model.textures.emplace_back().source = static_cast<int>(model.images.size()) - 1;
    return static_cast<int>(model.textures.size()) - 1;
}

template <class T>
int GltfFile::AddView(const std::vector<T>& values) {
    std::vector<unsigned char>& bytes = model.buffers[0].data;
    // Rounds the end of the buffer up to a multiple of 4, as glTF wants floats and 32-bit indices
    // aligned: 5 bytes become 8, and 8 stay 8. The offset below must be read after this.
    bytes.resize((bytes.size() + 3) / 4 * 4);
    tinygltf::BufferView& view = model.bufferViews.emplace_back();
    view.buffer = 0;
    view.byteOffset = bytes.size();
    view.byteLength = values.size() * sizeof(T);
    // Copies the elements as they lie in memory, so T must be tightly packed, without pointers or
    // padding.
    const auto* data = reinterpret_cast<const unsigned char*>(values.data());
    bytes.insert(bytes.end(), data, data + view.byteLength);
    return static_cast<int>(model.bufferViews.size()) - 1;
}

// The component type and type must describe T, as nothing checks them against it. The count is in
// elements, not bytes: ten Vector3 count 10.
template <class T>
int GltfFile::AddAccessor(const std::vector<T>& values, int componentType, int type) {
    const int view = AddView(values);
    tinygltf::Accessor& accessor = model.accessors.emplace_back();
    accessor.bufferView = view;
    accessor.componentType = componentType;
    accessor.type = type;
    accessor.count = values.size();
    return static_cast<int>(model.accessors.size()) - 1;
}

// Goes to the mesh added last, so it must be called before another one follows. Empty values leave
// the attribute out.
template <class T>
void GltfFile::AddAttribute(const char* name, const std::vector<T>& values, int type) {
    if (!values.empty())
        model.meshes.back().primitives[0].attributes[name] = AddAccessor(values, TINYGLTF_COMPONENT_TYPE_FLOAT, type);
}

int GltfFile::AddMesh(const std::string& name, int material, const std::vector<Vector3>& positions,
                      const std::vector<Vector2>& uv, const std::vector<unsigned>& triangles) {
    tinygltf::Mesh& mesh = model.meshes.emplace_back();
    mesh.name = name;
    tinygltf::Primitive& primitive = mesh.primitives.emplace_back();
    primitive.mode = TINYGLTF_MODE_TRIANGLES;
    primitive.material = material;
    primitive.indices = AddAccessor(triangles, TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT, TINYGLTF_TYPE_SCALAR);
    AddAttribute("POSITION", positions, TINYGLTF_TYPE_VEC3);
    AddAttribute("TEXCOORD_0", uv, TINYGLTF_TYPE_VEC2);
    return static_cast<int>(model.meshes.size()) - 1;
}

// Turns the engine's mesh into glTF's conventions: x is mirrored, and v is counted from the other
// end, so 0.25 becomes 0.75.
int GltfFile::AddMesh(const Mesh& mesh, int material) {
    std::vector<Vector3> positions = mesh.Positions(), normals = mesh.Normals();
    for (Vector3& position : positions) position.x = -position.x;
    for (Vector3& normal : normals) normal.x = -normal.x;
    std::vector<Vector2> uv = mesh.UV();
    for (Vector2& point : uv) point.y = 1 - point.y;
    std::vector<unsigned> triangles = mesh.Triangles();
    // Mirroring turns every face inside out, so the winding is reversed. Doing it to the whole
    // list also reverses the order of the triangles, but keeps each together: 0 1 2, 3 4 5 becomes
    // 5 4 3, 2 1 0.
    std::ranges::reverse(triangles);
    const int index = AddMesh(mesh.Name(), material, positions, uv, triangles);
    AddAttribute("NORMAL", normals, TINYGLTF_TYPE_VEC3);
    return index;
}

// The node must already have a mesh with positions. The joints are indices of nodes. Weights
// belong to the mesh, so other nodes that use it share them.
void GltfFile::AddSkin(int node, const std::vector<int>& joints) {
    tinygltf::Primitive& part = model.meshes[static_cast<std::size_t>(Node(node).mesh)].primitives[0];
    const std::size_t count = model.accessors[static_cast<std::size_t>(part.attributes["POSITION"])].count;
    std::vector<Vector4> indices, weights(count, {1, 0, 0, 0});
    // Shares the vertices out in runs, each bound fully to one joint. With 8 vertices and 2
    // joints, vertices 0 to 3 get 0 and 4 to 7 get 1: places in the list of joints, not indices of
    // nodes.
    for (std::size_t i = 0; i < count; ++i) indices.emplace_back(i * joints.size() / count, 0, 0, 0);
    part.attributes["JOINTS_0"] = AddAccessor(indices, TINYGLTF_COMPONENT_TYPE_FLOAT, TINYGLTF_TYPE_VEC4);
    part.attributes["WEIGHTS_0"] = AddAccessor(weights, TINYGLTF_COMPONENT_TYPE_FLOAT, TINYGLTF_TYPE_VEC4);
    // Read before the skin is added, so the size is the index it will get.
    Node(node).skin = static_cast<int>(model.skins.size());
    model.skins.emplace_back().joints = joints;
}

Path GltfFile::Save(const std::string& name) const {
    const Path folder = ScratchFolder() / "models";
    Files::MakeFolder(folder);
    const Path file = folder / name;
    // The writer wants a model it may change, and an unused buffer is dropped, since glTF allows
    // none of zero length.
    tinygltf::Model copy = model;
    if (copy.buffers[0].data.empty()) copy.buffers.clear();
    // The extension chooses between binary and JSON. Pictures and buffers are embedded either way,
    // so the one file is complete. It goes with the scratch folder when the process ends.
    const bool isBinary = file.extension() == ".glb";
    if (!tinygltf::TinyGLTF().WriteGltfSceneToFile(&copy, file.string(), true, true, false, isBinary))
        throw std::runtime_error("cannot write " + file.string());
    return file;
}

}  // namespace support
