// Models and meshes as resources.
#include "engine/io/Resources.h"
#include "engine/render/ModelFile.h"

namespace engine {

namespace {

// The first node of that name counts; one without a mesh gives null. The returned pointer aims at
// the mesh but shares ownership of the whole model.
std::shared_ptr<Mesh> FindInModel(const std::shared_ptr<ModelFile>& model, std::string_view nodeName) {
    const auto node = std::ranges::find(model->nodes, nodeName, &ModelFile::NodeData::name);
    if (node == model->nodes.end() || node->mesh < 0) return nullptr;
    // Holds the model, so that the same path gives the same mesh.
    return {model, model->meshes[static_cast<std::size_t>(node->mesh)].mesh.get()};
}

// Ready shapes go first. Otherwise the last slash parts model from node: "a/b/C" looks for node
// "C" in model "a/b".
std::shared_ptr<Mesh> FindMesh(std::string_view path) {
    for (const auto& ready : {Mesh::Cube(), Mesh::Sphere(), Mesh::Quad()})
        if (ready->Name() == path) return ready;
    const std::size_t slash = path.rfind('/');
    if (slash == std::string_view::npos) return nullptr;
    const auto model = Resources::Load<ModelFile>(path.substr(0, slash));
    return model ? FindInModel(model, path.substr(slash + 1)) : nullptr;
}

// Initialising this constant registers both kinds; meshes have no file endings and are made from
// their path.
[[maybe_unused]] const bool areKnown =
    Resources::AddKind<ModelFile>({.endings = {".glb", ".gltf"},
                                   .load = [](const Path& file, std::string_view) { return ModelFile::Read(file); }}) &&
    Resources::AddKind<Mesh>({.make = FindMesh});

}  // namespace

}  // namespace engine
