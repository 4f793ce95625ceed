/*
 * Puts the whole body into one glTF scene and saves it as a binary file. WriteScene goes through
 * the systems and asks the Writer for a node for each structure. The Writer collects nodes,
 * meshes, materials and bytes in a single model, where they refer to each other by index, and
 * stores a mesh or material once however often it is used. Right sides stand below a node that
 * mirrors them. A mesh modelled on the right must be marked before its first use, because it is
 * stored then.
 */
#include "output/Scene.h"

#include <tiny_gltf.h>

#include <cmath>
#include <cstring>
#include <set>

#include "output/Proportions.h"

namespace sample {
namespace {

using tinygltf::Value;

class Writer {
public:
    explicit Writer(const std::filesystem::path& tables) {
        for (const TableRow& row : ReadTable(tables / "materials.tsv")) _families[row.at("material")] = row;
        _gltf.asset.version = "2.0";
        _gltf.asset.generator = "sample_generator";
        _gltf.buffers.emplace_back();
        _gltf.scenes.emplace_back();
        _gltf.defaultScene = 0;
    }

    // Gives back an index, which stays valid while the list grows; a reference would not. The
    // parent must have been added before, and a negative one puts the node at the top of the
    // scene.
    int Node(const std::string& name, int parent) {
        const int index = int(_gltf.nodes.size());
        _gltf.nodes.emplace_back().name = name;
        (parent < 0 ? _gltf.scenes[0].nodes : _gltf.nodes[size_t(parent)].children).push_back(index);
        return index;
    }

    int Leaf(const std::string& name, int parent, const Model& model, const Structure& structure, bool mirrored) {
        const int node = Node(name, parent);
        // A right one that shares the left model is not marked, so its mesh stays as it is and the
        // node above does the mirroring.
        AsModel(node, model, structure, mirrored && _flipped.count(&model));
        return node;
    }
    void AsModel(int node, const Model& model, const Structure& structure, bool flip = false) {
        // This reference holds because MeshOf adds meshes and materials, but no nodes.
        auto& n = _gltf.nodes[size_t(node)];
        n.mesh = MeshOf(model, structure, flip);
        // The program begins with the skeleton alone.
        n.extras = Value(
            Value::Object{{"active", Value(structure.system == "skeletal")}, {"tag", Value(std::string("Model"))}});
    }

    void Mirror(int node) { _gltf.nodes[size_t(node)].scale = {-1, 1, 1}; }
    // Below a mirrored node. What is known of places on the left one then holds for this one, too.
    void Move(int node, Vec by) { _gltf.nodes[size_t(node)].translation = {-by.x, by.y, by.z}; }
    // A mesh that is modelled on the right side and stands below a mirrored container.
    void MarkFlipped(const Model& model) { _flipped.insert(&model); }

    void Save(const std::filesystem::path& file) {
        std::filesystem::create_directories(file.parent_path());
        // Written beside the old file and then put in its place, so that a failed run leaves the
        // old one whole.
        const auto fresh = file.string() + ".new.glb";
        // The flags leave the pictures outside as paths, put the buffer inside, and choose the
        // compact binary form.
        if (!tinygltf::TinyGLTF().WriteGltfSceneToFile(&_gltf, fresh, false, true, false, true))
            throw std::runtime_error("Cannot write " + fresh);
        std::filesystem::rename(fresh, file);
    }

private:
    int MaterialOf(const Structure& s) {
        // Skins bring their textures along.
        const bool isSkin = s.system == "integumentary";
        // Structures with the same material name share one material, with the colour of the first.
        // Skins of that name still differ by texture, so it belongs to their key.
        const std::string key = s.MaterialName() + (isSkin ? s.texture : "");
        // The index is the place that the new material will take, so no other may be added before
        // the push below.
        const auto [it, isNew] = _materials.emplace(key, int(_gltf.materials.size()));
        if (!isNew) return it->second;
        const TableRow& family = _families.at(s.material);
        tinygltf::Material material;
        material.name = s.MaterialName();
        auto& surface = material.pbrMetallicRoughness;
        surface.metallicFactor = 0, surface.roughnessFactor = std::stod(family.at("roughness"));
        if (isSkin) {
            // The path starts from the directory of the scene file and follows the names that
            // WriteTextures gives its pictures.
            surface.baseColorTexture.index = TextureOf("../" + s.system + "/albedo/" + s.texture + "-tex.png");
            material.normalTexture.index = TextureOf("../" + s.system + "/normals/" + s.texture + "-nor.png");
        } else {
            const Vec colour = Colour((s.color.empty() ? family.at("color") : s.color).c_str());
            // glTF wants these factors linear, while the table's colours are meant for the screen:
            // 0.5 becomes 0.218.
            const auto linear = [](float c) { return std::round(std::pow(double(c), 2.2) * 1000) / 1000; };
            surface.baseColorFactor = {linear(colour.x), linear(colour.y), linear(colour.z), 1};
        }
        _gltf.materials.push_back(material);
        return it->second;
    }

    int TextureOf(const std::string& file) {
        tinygltf::Image image;
        image.uri = file;
        _gltf.images.push_back(image);
        tinygltf::Texture texture;
        texture.source = int(_gltf.images.size()) - 1;
        _gltf.textures.push_back(texture);
        return int(_gltf.textures.size()) - 1;
    }

    template <class T>
    int Accessor(const std::vector<T>& data, int component, int type, int target) {
        auto& bytes = _gltf.buffers[0].data;
        // Filled up to a multiple of four, as glTF wants its values aligned: after 10 bytes the
        // next view begins at 12. Short indices can leave such a remainder.
        bytes.resize((bytes.size() + 3) / 4 * 4);
        tinygltf::BufferView view;
        view.buffer = 0, view.byteOffset = bytes.size(), view.byteLength = data.size() * sizeof(T),
        view.target = target;
        bytes.resize(bytes.size() + view.byteLength);
        std::memcpy(&bytes[view.byteOffset], data.data(), view.byteLength);
        tinygltf::Accessor accessor;
        accessor.bufferView = int(_gltf.bufferViews.size()), accessor.count = data.size();
        accessor.componentType = component, accessor.type = type;
        _gltf.bufferViews.push_back(view);
        _gltf.accessors.push_back(accessor);
        return int(_gltf.accessors.size()) - 1;
    }

    int MeshOf(const Model& model, const Structure& structure, bool flip) {
        const auto known = _meshes.find(&model);
        // The first call settles flip and material for this model; later ones get the same mesh
        // whatever they pass. That is how both twins, or a left and a right one, share it.
        if (known != _meshes.end()) return known->second;
        const Shape* shape = ShapeList::Instance().Find(model.id);
        // Rigid shapes keep their form, all others are bent with the body.
        Mesh m = shape && shape->IsRigid() ? model.mesh : InProportion(model.mesh);
        // Mirrored here, so that the container's mirror brings it back to its side: x = -8 is
        // stored as 8 and shown at -8. The tangent's w and the order of the corners turn as well,
        // or relief and outside would be reversed.
        if (flip) {
            for (Vec& p : m.positions) p.x = -p.x;
            for (Vec& n : m.normals) n.x = -n.x;
            for (auto& t : m.tangents) t.x = -t.x, t.w = -t.w;
            for (size_t i = 0; i < m.indices.size(); i += 3) std::swap(m.indices[i + 1], m.indices[i + 2]);
        }
        tinygltf::Primitive primitive;
        primitive.mode = TINYGLTF_MODE_TRIANGLES;
        primitive.material = MaterialOf(structure);
        const auto vertices = [&](const auto& data, int type) {
            return Accessor(data, TINYGLTF_COMPONENT_TYPE_FLOAT, type, TINYGLTF_TARGET_ARRAY_BUFFER);
        };
        primitive.attributes["POSITION"] = vertices(m.positions, TINYGLTF_TYPE_VEC3);
        const Box box = m.Bounds();
        // glTF demands the bounds for positions. back() is the accessor just added, so this must
        // come before the normals.
        _gltf.accessors.back().minValues = {box.low.x, box.low.y, box.low.z};
        _gltf.accessors.back().maxValues = {box.high.x, box.high.y, box.high.z};
        primitive.attributes["NORMAL"] = vertices(m.normals, TINYGLTF_TYPE_VEC3);
        primitive.attributes["TEXCOORD_0"] = vertices(m.uvs, TINYGLTF_TYPE_VEC2);
        primitive.attributes["TANGENT"] = vertices(m.tangents, TINYGLTF_TYPE_VEC4);
        // Short indices take half the room. 65535 has a special meaning in glTF and may not be
        // used as an index; with 65534 vertices the highest is 65533.
        if (m.positions.size() < 65535) {
            const std::vector<uint16_t> small(m.indices.begin(), m.indices.end());
            primitive.indices = Accessor(small, TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT, TINYGLTF_TYPE_SCALAR,
                                         TINYGLTF_TARGET_ELEMENT_ARRAY_BUFFER);
        } else {
            primitive.indices = Accessor(m.indices, TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT, TINYGLTF_TYPE_SCALAR,
                                         TINYGLTF_TARGET_ELEMENT_ARRAY_BUFFER);
        }
        tinygltf::Mesh mesh;
        mesh.name = model.id;
        mesh.primitives.push_back(primitive);
        _gltf.meshes.push_back(mesh);
        return _meshes[&model] = int(_gltf.meshes.size()) - 1;
    }

    tinygltf::Model _gltf;
    // Models are known by their address, here and in _flipped, so they must stay where they are
    // until the scene is written.
    std::map<const Model*, int> _meshes;
    std::map<std::string, int> _materials;
    std::map<std::string, TableRow> _families;
    std::set<const Model*> _flipped;
};

}  // namespace

void WriteScene(const std::vector<SceneObject>& objects, const std::filesystem::path& tables,
                const std::filesystem::path& file) {
    Writer writer(tables);
    const int root = writer.Node("BodyModel", -1);
    std::vector<std::string> systems;
    // Systems keep the order in which they first appear among the objects.
    for (const SceneObject& o : objects)
        if (std::find(systems.begin(), systems.end(), o.structure->system) == systems.end())
            systems.push_back(o.structure->system);
    for (const std::string& system : systems) {
        const std::string name = SystemNode(system);
        const int node = writer.Node(name, root);
        std::vector<const SceneObject*> paired;
        for (const SceneObject& o : objects) {
            if (!o.model || o.structure->system != system) continue;
            if (o.structure->IsPaired()) paired.push_back(&o);
            writer.Leaf(o.structure->id + (o.structure->IsTwin() ? " 1" : ""), node, *o.model, *o.structure, false);
            if (!o.structure->IsTwin()) continue;
            const int mirror = writer.Node(o.structure->id + " 2", node);
            writer.Mirror(mirror);
            // The second twin gets the mesh of the first, and its node turns it to the other side.
            writer.AsModel(mirror, *o.model, *o.structure);
        }
        if (paired.empty()) continue;
        const int mirror = writer.Node(name + "_CLONED_PARENT__CLONED", node);
        writer.Mirror(mirror);
        for (const SceneObject* o : paired) {
            const std::string id = o->structure->id + "_CLONED";
            // Before the leaf, which stores the mesh.
            if (o->right) writer.MarkFlipped(*o->right);
            const int leaf = writer.Leaf(id, mirror, o->right ? *o->right : *o->model, *o->structure, true);
            if (const Shape* shape = ShapeList::Instance().Find(id); shape && shape->IsOnlyMoved())
                writer.Move(leaf, shape->copy->by);
        }
    }
    writer.Node("HelpLines", root);
    writer.Save(file);
}

}  // namespace sample
