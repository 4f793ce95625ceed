/*
 * Prepares the scene's nodes so that the parser finds tagged structures with final ids. OnCreated
 * loads the model scene if it is not there, and OnSceneLoaded makes it the active one. Bind then
 * runs once: it moves the root's placement to its children, checks the size, and for each body
 * system tags the structures, warns of meshes that belong to none, and names the structures.
 * ImportModels works apart from this and swaps meshes in nodes that already have tags and ids.
 */
#include "body/model/BodyModelLoader.h"

#include "body/looks/QualityManager.h"
#include "body/model/DirectionArrows.h"
#include "body/model/OneSkin.h"
#include "common/ObjectIds.h"
#include "content/registry/HierarchyWrapper.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/render/MeshRenderer.h"

namespace atlas {

REGISTER_CLASS(BodyModelLoader);

namespace {

const engine::MeshRenderer* FirstMesh(const engine::Node& node) { return node.GetBelow<engine::MeshRenderer>(true); }

bool IsLeafMesh(const engine::Node& node) { return node.ChildCount() == 0 && node.Get<engine::MeshRenderer>(); }

bool HasRow(const engine::Node& node, AbstractHierarchy* hierarchy) {
    // Without a hierarchy no node has a row. The name is brought into the form of an id first,
    // since this runs before NameStructures.
    return hierarchy &&
           hierarchy->GetObjectHierarchy(GetNormalizedObjectId(BodyModelLoader::IdOfStructure(node.Name())));
}

// Some programs put the mesh of a node into one below it, which has no name, or one that means nothing.
bool HoldsItsMesh(const engine::Node& node, AbstractHierarchy* hierarchy) {
    // A node "femur" that has a row, with a single child "mesh01" that has none, holds its mesh
    // and is the structure. If the child has a row too, the child is the structure.
    if (node.ChildCount() != 1 || node.Get<engine::MeshRenderer>() || !IsLeafMesh(*node.Child(0))) return false;
    return node.Child(0)->Name().empty() || (HasRow(node, hierarchy) && !HasRow(*node.Child(0), hierarchy));
}

// Modelling programs write no tags: a mesh with nothing below it is a structure, unless it is a piece of one.
void TagStructures(engine::Node& node, AbstractHierarchy* hierarchy) {
    // A tag that is already there wins, and nothing below it is looked at. So the pieces of a
    // structure never become structures themselves.
    if (node.Tag() == ModelTag) return;
    if (IsLeafMesh(node) || HoldsItsMesh(node, hierarchy)) return node.SetTag(std::string(ModelTag));
    for (engine::Node* child : node.Children()) TagStructures(*child, hierarchy);
}

// Meshes that are drawn, but neither are a structure nor a piece of one.
void FindLostMeshes(engine::Node& node, std::vector<const engine::Node*>& lost) {
    const bool isStructure = node.Tag() == ModelTag;
    // A mesh on a node that has children is lost even if that node is a structure.
    if (node.ChildCount() > 0 && node.Get<engine::MeshRenderer>()) lost.push_back(&node);
    for (engine::Node* child : node.Children()) {
        // Below a structure only the first child may hold meshes. Each further child that has some
        // is reported once, by its first mesh.
        if (!isStructure)
            FindLostMeshes(*child, lost);
        else if (const engine::MeshRenderer* mesh = child == node.Child(0) ? nullptr : FirstMesh(*child))
            lost.push_back(mesh->GetNode());
    }
}

void NameStructures(engine::Node& node) {
    // Stops at the structure, so the nodes of its pieces keep their names.
    if (node.Tag() == ModelTag) return node.SetName(BodyModelLoader::IdOfStructure(node.Name()));
    for (engine::Node* child : node.Children()) NameStructures(*child);
}

// The body turns with its root, which begins upright. So how the model lies in its file is kept below that.
void LayBelow(engine::Node& root) {
    // Applies the root's placement to each child as the scene would. With a root at (0, 0, 10),
    // unturned and scaled by 100, a child at (1, 0, 0) comes to (100, 0, 10), and the root can
    // then be set to nothing without moving the body.
    const engine::Vector3 position = root.LocalPosition(), scale = root.LocalScale();
    const engine::Quaternion rotation = root.LocalRotation();
    for (engine::Node* child : root.Children()) {
        child->SetLocalPosition(position + rotation * (scale * child->LocalPosition()));
        child->SetLocalRotation(rotation * child->LocalRotation());
        child->SetLocalScale(scale * child->LocalScale());
    }
    root.SetLocalPosition(engine::Vector3(0));
    // No rotation: w comes first.
    root.SetLocalRotation({1, 0, 0, 0});
    root.SetLocalScale(engine::Vector3(1));
}

// Then the scene looks empty: the body is a speck, or all round the camera.
void TellAnotherUnit(const engine::Node& root) {
    std::optional<engine::Bounds> all;
    for (const engine::MeshRenderer* mesh : root.GetAllBelow<engine::MeshRenderer>(true)) {
        if (!all) all = mesh->WorldBounds();
        all->Encapsulate(mesh->WorldBounds());
    }
    // Without a mesh there is no size to judge.
    if (!all) return;
    // In centimetres. A body of 1.8 m measures 180 and passes; written in metres it measures 1.8,
    // in millimetres 1800, and both are told.
    constexpr float Least = 3, Most = 1000;
    const engine::Vector3 sides = all->Size();
    const float size = std::max({sides.x, sides.y, sides.z});
    constexpr std::string_view Told = "The whole model is {0:F1} cm large. If it is in {1}, scale it by {2}.";
    if (size < Least) engine::LogWarning(engine::Format(Told, size, "metres", 100));
    if (size > Most) engine::LogWarning(engine::Format(Told, size, "millimetres", 0.1));
}

}  // namespace

void BodyModelLoader::OnCreated() {
    QualityManager::SetQualitySettings();
    // Subscribed before the scene is loaded, so that its event is not missed.
    engine::SceneManager::OnSceneLoaded().Add(this, &BodyModelLoader::OnSceneLoaded);
    const std::string& modelScene = QualityManager::GetModelSceneName();
    if (!engine::SceneManager::Find(modelScene)) engine::SceneManager::Load(modelScene, engine::SceneMode::Add);
}

void BodyModelLoader::OnSceneLoaded(engine::Scene& scene, engine::SceneMode) {
    if (scene.Name() == QualityManager::GetModelSceneName()) engine::SceneManager::SetActive(&scene);
}

void BodyModelLoader::Bind() {
    // Each later parse of the same nodes calls this again and finds the work done.
    if (std::exchange(_isBound, true)) return;
    LayBelow(*GetNode());
    TellAnotherUnit(*GetNode());
    for (engine::Node* system : GetNode()->Children()) {
        const BodySystemsType type = GetSystemType(system->Name());
        // Left as it is; if it has meshes, Strangers reports it below.
        if (type == BodySystemsType::Unknown) continue;
        // Tags come first, since the search for lost meshes and the naming go by them. The search
        // runs before the naming.
        TagStructures(*system, HierarchyWrapper::Instance().GetHierarchy(type));
        std::vector<const engine::Node*> lost;
        FindLostMeshes(*system, lost);
        for (const engine::Node* mesh : lost)
            engine::LogWarning(engine::Format(
                "The model's mesh \"{0}\" is no structure and cannot be selected: a structure is a mesh "
                "with nothing below it, or several below the first node of one that has the tag \"{1}\".",
                mesh->Name(), ModelTag));
        NameStructures(*system);
        if (AbstractHierarchy* rows = HierarchyWrapper::Instance().GetHierarchy(type);
            rows && type == BodySystemsType::GeneralAnatomy)
            LetArrowsSwing(*system, *rows);
        if (type == BodySystemsType::Integumentary) OneSkin::Join(*system);
    }
    // Strangers returns only nodes with a mesh below them, so FirstMesh is not null here.
    for (const engine::Node* stranger : Strangers())
        engine::LogWarning(
            engine::Format("The model's node \"{0}\" is no body system: \"{1}\" below it is no structure.",
                           stranger->Name(), FirstMesh(*stranger)->GetNode()->Name()));
    // The loader's own hold on the records has to go before unused resources are released, or they
    // would still count as used.
    _generalLOD0.reset();
    engine::Resources::ReleaseUnused();
}

std::string BodyModelLoader::IdOfStructure(std::string_view nodeName) {
    // Everything becomes lower case, then the mark of a copy at the end gets its own spelling
    // back. An id that goes through this again stays the same.
    std::string id = engine::ToLower(nodeName);
    const std::string mark = engine::ToLower(CLONED_NAME_SUFFIX);
    if (id.ends_with(mark)) id.replace(id.size() - mark.size(), mark.size(), CLONED_NAME_SUFFIX);
    return id;
}

std::vector<engine::Node*> BodyModelLoader::Strangers() const {
    std::vector<engine::Node*> strangers;
    for (engine::Node* child : GetNode()->Children())
        if (child->Name() != HelpLinesNodeName && GetSystemType(child->Name()) == BodySystemsType::Unknown &&
            FirstMesh(*child))
            strangers.push_back(child);
    return strangers;
}

engine::Node* BodyModelLoader::Bind(BodySystemsType type) {
    if (type == BodySystemsType::GeneralAnatomy) BindGeneral();
    return nullptr;
}

void BodyModelLoader::BindGeneral() {
    if (!_generalParent) return;
    const MeshTable meshes = BodyModelCryptoUtil::DecryptTextAsset(_generalLOD0.get());
    ImportModels(*_generalParent, &meshes, nullptr);
}

void BodyModelLoader::ImportModels(engine::Node& target, const MeshTable* lod0, const MeshTable* lod1) {
    if (target.Tag() == ModelTag) {
        const std::string id = GetNormalizedObjectId(target.Name());
        const auto renderers = target.GetAllBelow<engine::MeshRenderer>();
        const auto import = [&](std::size_t level, const MeshTable* meshes) {
            // The position among the renderers below the structure is the level. If the table, the
            // renderer or the id is missing, the renderer keeps its mesh and the log names the
            // structure.
            if (meshes && renderers.size() > level && meshes->contains(id))
                renderers[level]->SetMesh(meshes->at(id));
            else
                engine::LogError(engine::Format("LOD{0} does not contain {1}", level, id), &target);
        };
        import(0, lod0);
        // A structure with one renderer has no second level, so nothing is logged for it.
        if (renderers.size() > 1) import(1, lod1);
    }
    for (engine::Node* child : target.Children()) ImportModels(*child, lod0, lod1);
}

}  // namespace atlas
