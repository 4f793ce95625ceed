// Fills a node of a scene with a model from a .gltf or .glb file: `<node name="Body" import="models/body"/>`. Names,
// also repeated ones, and the order of nodes stay as they are. The roots of the file come below the target; a single
// root that has the target's name is the target itself. What `extras` may say stands in ModelFile.h.
//
// The file is read in the background; materials and nodes are made in slices on the main thread. A mesh becomes one
// renderer with a material for each of its parts, and a ModelMesh for rays; a material of the file becomes one that all
// its wearers share.
#pragma once

#include <future>

#include "engine/render/Material.h"
#include "engine/render/ModelFile.h"
#include "engine/scene/NodeImporter.h"

namespace engine {

class ModelImporter final : public NodeImporter {
public:
    // Both endings are tried.
    static Path FindFile(std::string_view path);

    // `path` is the file's resource path; pictures beside it are looked up from there. Where one is missing, its
    // materials do without it, and the log says so.
    ModelImporter(Node& target, const Path& file, std::string_view path);
    ~ModelImporter() override;  // soon, also in the midst of reading

    bool Continue(double seconds) override;
    float Progress() const override;

private:
    bool IsComplete() const;
    std::shared_ptr<Material> MakeMaterial(const ModelFile::MaterialData& data);
    std::shared_ptr<Texture> GetTexture(const ModelFile::TextureUse& use);
    bool IsTarget(const ModelFile::NodeData& data) const;
    Node* MakeNode(const ModelFile::NodeData& data);
    void AddMesh(Node& node, const ModelFile::NodeData& data);

    Node& _target;
    std::string _path;
    ModelFile::Reading _progress;
    std::future<std::shared_ptr<ModelFile>> _reading;

    std::shared_ptr<ModelFile> _file;
    std::vector<std::vector<std::shared_ptr<Texture>>> _textures;  // of each picture inside the file, by its uses
    std::vector<std::shared_ptr<Material>> _materials;
    std::shared_ptr<Material> _plainMaterial;
    std::vector<Node*> _nodes;
};

}  // namespace engine
