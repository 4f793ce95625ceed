// A model from a .gltf or .glb file as plain data in the program's own space. Reading touches nothing of the main
// thread's.
//
// Nodes may say more in their `extras`:
//
//     "tag": "Model"      the node's tag
//     "layer": 9          0 to 31, for the node and all below it that name none; else the layer of the node it hangs on
//     "active": false     the node starts switched off
//     "notDrawn": true    its mesh is only there for rays
//     "notHit": true      its mesh is only there to be seen
//
// A material that is `doubleSided` is drawn from both sides, and rays hit both. Its base colour, roughness, emission,
// normal map and alpha mode are read. Pictures beside the file are resources ("skeleton/albedo/femur-tex.png" for
// "albedo/femur-tex.png" in "skeleton/body.glb"), pictures inside it belong to the model.
#pragma once

#include <atomic>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Color.h"
#include "engine/base/Maths.h"
#include "engine/io/Files.h"
#include "engine/render/Mesh.h"
#include "engine/render/Texture.h"

namespace engine {

struct ModelFile {
    struct Picture {
        std::string name;
        std::string file;  // relative to the model's, when it is a file of its own
        Image image;       // empty when it is one, or cannot be read
    };
    struct TextureUse {
        int picture = -1;
        TextureOptions options;
    };
    struct MaterialData {
        enum class Alpha { Opaque, Cutout, Blended };
        std::string name;
        Color color = White;
        Color emission = Black;
        float smoothness = 0;
        TextureUse colorTexture;
        TextureUse normalTexture;
        float normalScale = 1;
        Alpha alpha = Alpha::Opaque;
        float cutoff = 0.5f;
        bool isTwoSided = false;
    };
    struct MeshData {
        std::shared_ptr<Mesh> mesh;
        std::vector<int> materials;  // one for each sub-mesh; -1: none named
        std::size_t lostPoints = 0;  // those that are no numbers
    };
    struct NodeData {
        std::string name;
        int parent = -1;  // a node further up in the list
        Vector3 position{0};
        Quaternion rotation{1, 0, 0, 0};
        Vector3 scale{1};
        int mesh = -1;
        std::string tag;
        int layer = -1;
        bool isActive = true;
        bool isDrawn = true;
        bool isHit = true;
    };

    std::vector<Picture> pictures;
    std::vector<MaterialData> materials;
    std::vector<MeshData> meshes;
    std::vector<NodeData> nodes;     // as in the file, each followed by all below it
    std::vector<std::string> notes;  // on what the model is shown without

    // What passes between the thread that reads and whoever waits for it.
    struct Reading {
        std::atomic<float> progress = 0;       // grows to 1
        std::atomic<bool> isUnwanted = false;  // ends it soon, with an exception
        Path keptLevels;                       // KeptLevels.h; may be empty
    };
    // Throws std::runtime_error with the file and what is wrong with it.
    static std::shared_ptr<ModelFile> Read(const Path& file, Reading* reading = nullptr);
};

}  // namespace engine
