/*
 * Reports on a model through the log, and renames its objects by their materials. Most of the
 * tools wait for their start flag, which StartedTool turns into one call of Run; CheckTextureName
 * works at the start of the scene instead. MakeMaterialAsSuffix and ExportListOfChildren belong
 * together: the first writes the material into the names of the children, and the second splits
 * those names again at the same suffix, so it has to run afterwards.
 */
#include "admin/tools/ModelReports.h"

#include "common/ObjectIds.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/io/Resources.h"
#include "engine/io/Sound.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Texture.h"
#include "engine/scene/Scene.h"

namespace atlas {

REGISTER_CLASS(ModelChecker);
REGISTER_CLASS(ChilrenCount);
REGISTER_CLASS(MakeMaterialAsSuffix);
REGISTER_CLASS(ExportListOfChildren);
REGISTER_CLASS(CheckTextureName);
REGISTER_CLASS(VideoMaker);
REGISTER_CLASS(ModelRenaming);
REGISTER_CLASS(FileExport);

using engine::Format;
using engine::Node;

namespace {

// Without a parent the error is logged here and the list is empty, so the callers' loops simply do
// nothing.
std::vector<Node*> ChildrenOf(const Node* parent, const engine::Component& tool) {
    if (parent) return parent->Children();
    engine::LogError("ParentObject is not set!", tool.GetNode());
    return {};
}

// Null stands both for a missing renderer and for a renderer without a material; callers need only
// one test.
std::shared_ptr<engine::Material> MaterialOf(const Node& node) {
    const auto* renderer = node.Get<engine::MeshRenderer>();
    return renderer ? renderer->SharedMaterial() : nullptr;
}

void PassOver(const Node& node, std::string_view lacking) {
    engine::LogWarning(Format("'{0}' has no {1} and is passed over", node.Name(), lacking), &node);
}

// Asks for one kind after the other and stops at the first that exists at this path.
template <class... Kinds>
bool ResourceExists(std::string_view path) {
    return (engine::Resources::Exists(typeid(Kinds), path) || ...);
}

}  // namespace

void StartedTool::OnUpdate() {
    // The flag is cleared before Run, so a Run that sets it again gets another turn in the next
    // frame.
    if (std::exchange(start, false)) Run();
}

void ModelChecker::Run() {
    engine::LogInfo("START Checking LabelModel");
    const Node* body = engine::FindNode(BodyModelName);
    const engine::Camera* camera = engine::Camera::Main();
    if (body && camera)
        engine::LogInfo(Format("Distance of bodyModel from camera: {0}",
                               glm::distance(body->Position(), camera->GetNode()->Position())));
    // Writes all that CheckFile has gathered until now as one entry. The text is kept, so a later
    // run repeats it along with what was added since.
    engine::LogError(output);
    engine::LogInfo("FINISHED Checking LabelModel");
}

void ModelChecker::CheckFile(std::string_view filePath, std::string_view errorMessage) {
    using namespace engine;
    // A file counts as missing only if it exists as none of the six kinds. For the message "No
    // texture" and the path "a/b" the line is "No texture file: a/b".
    if (!ResourceExists<Texture, Material, Mesh, TextAsset, BytesAsset, Sound>(filePath))
        output += Format("{0} file: {1}\n", errorMessage, filePath);
}

void ChilrenCount::Run() { engine::LogInfo(Format("{0} {1}", GetNode()->Name(), GetNode()->ChildCount())); }

void MakeMaterialAsSuffix::Run() {
    for (Node* child : ChildrenOf(ParentObject, *this)) {
        if (const auto material = MaterialOf(*child))
            child->SetName(child->Name() + std::string(Suffix) + material->Name());
        else
            PassOver(*child, "renderer with a material");
    }
}

void ExportListOfChildren::Run() {
    std::string list;
    for (const Node* child : ChildrenOf(ParentObject, *this)) {
        const std::vector<std::string> halves = engine::Split(child->Name(), MakeMaterialAsSuffix::Suffix);
        // "ulna  XXXbone" splits into "ulna" and "bone", which make one row with a tab between
        // them. Further parts, from a name with several suffixes, are left out.
        if (halves.size() > 1)
            list += halves[0] + "\t" + halves[1] + "\n";
        else
            PassOver(*child, "suffix");
    }
    engine::LogInfo(list);
}

void CheckTextureName::OnStart() {
    const auto material = MaterialOf(*GetNode());
    if (!material) return PassOver(*GetNode(), "renderer with a material");
    const auto texture = material->GetTexture("_MainTex");
    if (!texture) return PassOver(*GetNode(), "texture");
    engine::LogInfo("texture name: " + texture->Name());
}

}  // namespace atlas
