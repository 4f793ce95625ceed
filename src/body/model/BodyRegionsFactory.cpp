/*
 * Makes a region for each content row, with a node of its own and the bones whose hierarchy rows
 * name it. The constructor indexes the model's objects by normalized id, so the body must be
 * parsed before; objects entered later are not found.
 */
#include "body/model/BodyRegionsFactory.h"

#include "content/database/DataControl.h"
#include "content/registry/HierarchyWrapper.h"

namespace atlas {

namespace {

engine::Node& ChildNamed(engine::Node& parent, std::string_view name) {
    // A node from an earlier parse is taken up again instead of adding a second.
    for (engine::Node* child : parent.Children())
        if (child->Name() == name) return *child;
    return *engine::Node::Create(name, &parent);
}

}  // namespace

BodyRegionsFactory::BodyRegionsFactory(engine::Node& rootNode, BodyModel& model) : _rootNode(rootNode), _model(model) {
    for (const auto& [id, object] : model.ModelObjects) _objects[object->GetNormalizedObjectId()].push_back(object);
}

void BodyRegionsFactory::AddRegions() {
    engine::Node& parent = ChildNamed(_rootNode, "BodyRegions");
    for (const auto& [id, content] : DataControl::Instance().GetBodyRegionContentObjects()) {
        const auto region = std::make_shared<BodyRegion>(content);
        if (const auto system = _model.GetBodySystem(content->BodySystemType, true))
            region->SetParentBodySystem(*system);
        region->SetChildren(GetChildrens(id));
        region->SetSceneNode(&ChildNamed(parent, id));
        // Keys are in lower case, whereas GetChildrens compares the id as it is written.
        _model.BodyRegions[engine::ToLower(id)] = region;
    }
}

ModelObjectList BodyRegionsFactory::GetChildrens(const std::string& regionId) const {
    ModelObjectList children;
    for (const auto& [id, bone] : HierarchyWrapper::Instance().GetSkeletalHierarchy().SkeletalObjects()) {
        const std::vector<std::string>& regions = bone.HierarchiesList;
        const bool isTooth = std::any_of(regions.begin(), regions.end(), [](const std::string& region) {
            return engine::EqualIgnoringCase(region, "teeth");
        });
        // A bone listed under both "head" and "Teeth" joins neither region, since the teeth entry
        // rules it out.
        if (isTooth || std::find(regions.begin(), regions.end(), regionId) == regions.end()) continue;
        const auto found = _objects.find(bone.ModelObjectId);
        // One row can bring several objects; a row without any adds nothing.
        if (found != _objects.end()) children.insert(children.end(), found->second.begin(), found->second.end());
    }
    return children;
}

}  // namespace atlas
