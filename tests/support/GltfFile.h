// Writes small glTF files for tests. Everything is given in the file's own space: right-handed, counter-clockwise
// faces, v downwards.
#pragma once

#include <tiny_gltf.h>

#include "engine/io/Files.h"
#include "engine/render/Image.h"
#include "engine/render/Mesh.h"

namespace support {

class GltfFile {
public:
    GltfFile();

    int AddNode(const std::string& name, int parent = -1, int mesh = -1, tinygltf::Value::Object extras = {});
    int AddMaterial(const std::string& name, engine::Color color = engine::White, bool doubleSided = false);
    int AddTexture(const engine::Image& picture);
    int AddMesh(const std::string& name, int material, const std::vector<engine::Vector3>& positions,
                const std::vector<engine::Vector2>& uv, const std::vector<unsigned>& triangles);
    // A mesh of the program's own space, as it would stand in a file.
    int AddMesh(const engine::Mesh& mesh, int material);
    // The vertices of the node's mesh are divided among the joints, in their order.
    void AddSkin(int node, const std::vector<int>& joints);
    tinygltf::Node& Node(int index) { return model.nodes[static_cast<std::size_t>(index)]; }

    engine::Path Save(const std::string& name) const;  // "figure.glb", in a folder for tests

    tinygltf::Model model;

private:
    // Appends the values to the file's data.
    template <class T>
    int AddView(const std::vector<T>& values);
    template <class T>
    int AddAccessor(const std::vector<T>& values, int componentType, int type);
    template <class T>
    void AddAttribute(const char* name, const std::vector<T>& values, int type);
};

}  // namespace support
