/*
 * Rearranges a model within the scene: it fills a group with levels of detail, merges meshes into
 * one, and adds a node for each body system. The first two are components that work by themselves
 * from OnUpdate and OnStart; the last is reached through static methods, where ImportBodyModel
 * copies the model first and CreateBodySystems changes the one it is given.
 */
#include "admin/tools/MeshTools.h"

#include "common/ObjectIds.h"
#include "engine/base/Log.h"
#include "engine/fields/Enums.h"
#include "engine/render/MeshRenderer.h"

namespace atlas {

REGISTER_CLASS(LODCreator);
REGISTER_CLASS(MeshCombiner);
REGISTER_CLASS(ModelSystemsTransform);

using engine::MeshRenderer;
using engine::Node;

namespace {

engine::LodLevel LevelOf(const Node* object, float screenHeight) {
    if (!object) return {screenHeight, {}};
    const auto renderers = object->GetAllBelow<engine::Renderer>(true);
    return {screenHeight, {renderers.begin(), renderers.end()}};
}

}  // namespace

void LODCreator::OnUpdate() {
    // The flag is set before Setup runs, so a Setup that stops at a missing reference logs once
    // and is not tried again.
    if (!std::exchange(done, true)) Setup();
}

void LODCreator::Setup() {
    if (!lodGroup || !objectLOD0 || !objectLOD1)
        return engine::LogError("Levels of detail need lodGroup, objectLOD0 and objectLOD1.", GetNode());
    SetupLODs(*lodGroup, *objectLOD0, *objectLOD1, objectLOD2, objectLOD3);
}

void LODCreator::SetupLODs(engine::LodGroup& group, const Node& lod0, const Node& lod1, const Node* lod2,
                           const Node* lod3) {
    std::vector levels{LevelOf(&lod0, 0.8f), LevelOf(&lod1, 0.5f)};
    // With lod3 but no lod2 an empty third level is still added, so lod3 stays the fourth and the
    // heights run 0.8, 0.5, 0.01, 0.
    if (lod2 || lod3) levels.push_back(LevelOf(lod2, 0.01f));
    if (lod3) levels.push_back(LevelOf(lod3, 0));
    group.SetLevels(std::move(levels));
}

void MeshCombiner::OnStart() {
    Node& own = *GetNode();
    // Gathered before GetOrAdd, so a renderer that is added for the result is not among the
    // sources.
    const std::vector<MeshRenderer*> renderers = own.GetAllBelow<MeshRenderer>();
    if (renderers.empty()) return;
    std::vector<engine::Mesh::Part> parts;
    for (const MeshRenderer* renderer : renderers) {
        Node& node = *renderer->GetNode();
        // Goes from the part's own space to the world and from there into the space of this
        // object, which will carry the merged mesh.
        if (renderer->SharedMesh()) parts.push_back({renderer->SharedMesh(), own.WorldToLocal() * node.LocalToWorld()});
        // This object has to stay active, because the merged mesh is shown on it.
        if (&node != &own) node.SetActive(false);
    }
    auto* combined = own.GetOrAdd<MeshRenderer>();
    combined->SetMesh(engine::Mesh::Combine(parts));
    if (!combined->SharedMaterial()) combined->SetMaterial(renderers.back()->SharedMaterial());
}

Node* ModelSystemsTransform::ImportBodyModel(const Node& bodyModel) {
    Node* copy = Node::Copy(&bodyModel);
    CreateBodySystems(*copy);
    return copy;
}

std::map<BodySystemsType, Node*> ModelSystemsTransform::CreateBodySystems(Node& bodyModel) {
    std::map<BodySystemsType, Node*> systems;
    for (const BodySystemsType type : engine::EnumValues<BodySystemsType>())
        if (type != BodySystemsType::Unknown) systems[type] = Node::Create(GetInternalSystemName(type), &bodyModel);
    return systems;
}

}  // namespace atlas
