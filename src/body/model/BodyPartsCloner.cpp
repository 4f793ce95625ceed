/*
 * Copies chosen members of a system as scene nodes and mirrors them as a whole. The choice comes
 * from the parsed body and the hierarchy rows, but the copies go into the scene alone; they become
 * objects of the body when it is parsed again. Clone does not look for copies already there, so
 * DeleteClonesIfNeeded comes first when they are made anew.
 */
#include "body/model/BodyPartsCloner.h"

#include "body/model/BodyModelManager.h"
#include "content/registry/HierarchyWrapper.h"
#include "engine/base/Log.h"

namespace atlas {

REGISTER_CLASS(BodyPartsCloner);

using engine::Node;

void BodyPartsCloner::Clone() { CloneBodyModel(); }

void BodyPartsCloner::DeleteClonesIfNeeded() {
    if (Node* root = BodyModelManager::Instance().BodyModelNode()) IterateAndDelete(*root);
}

void BodyPartsCloner::CloneBodyModel() {
    for (const BodySystemsType type :
         {BodySystemsType::Skeletal, BodySystemsType::Connective, BodySystemsType::Muscular})
        CloneBodySystem(type);
}

void BodyPartsCloner::CloneBodySystem(BodySystemsType type) {
    const auto system = BodyModelManager::Instance().GetBodyModel().GetBodySystem(type, true);
    if (!system)
        return engine::LogError("Failed to clone " + engine::EnumName(type) + ", try to play & run the game scene");
    Node* container = CopyMembers(*system);
    container->SetParent(system->SceneNode());
    container->SetLocalPosition(engine::Vector3(0));
}

// The container is mirrored at last, with all copies in it.
Node* BodyPartsCloner::CopyMembers(const BodySystemObject& system) {
    Node* container =
        Node::Create(system.GetName() + std::string(PARENT_CLONED_NAME_SUFFIX) + std::string(CLONED_NAME_SUFFIX));
    for (const ModelObjectPtr& object : system.RelatedModelObjects()) {
        if (object->IsCloned()) continue;
        if (object->GetBodyObjectType() != BodyObjectType::ModelObjectType) {
            engine::LogInfo(engine::Format("skipping {0} for objectType: {1}", object->ObjectId(),
                                           engine::EnumName(object->GetBodyObjectType())));
            continue;
        }
        if (object->ParentBodySystem() != &system) continue;  // is lent, and copied with its own system
        const AbstractObjectHierarchy* row = HierarchyWrapper::Instance().GetObjectHierarchy(*object);
        if (!row) engine::LogInfo(engine::Format("couldn't find object hierarchy for: {0}", object->ObjectId()));
        // A missing row is logged, a row without the Clone mark passes silently.
        if (!row || !row->Clone) continue;
        Node* copy = Node::Copy(object->SceneNode());
        // The parser takes a node's name as the object's id, so the copy needs one apart from its
        // original's.
        copy->SetName(object->ObjectId() + std::string(CLONED_NAME_SUFFIX));
        copy->SetParent(container);
    }
    // A copy at (3, 1, 2) in the container now shows at (-3, 1, 2) from the container's origin,
    // which CloneBodySystem lays on that of the system.
    container->SetLocalScale(container->LocalScale() * engine::Vector3(-1, 1, 1));
    return container;
}

void BodyPartsCloner::IterateAndDelete(Node& node) {
    // The search ends here on this branch: copies in a container go with it.
    if (IsClonedObjectId(node.Name())) return node.Destroy();
    for (Node* child : node.Children()) IterateAndDelete(*child);
}

}  // namespace atlas
