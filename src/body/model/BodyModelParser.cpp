/*
 * Walks the scene depth first and fills a BodyModel with the object tree, the lookup by id, the
 * owners of meshes and the containers of copies. What needs the finished lookup follows the walk:
 * first the regions, then the objects one system lends to another, then the reports on lost names.
 * A lent object is thus found even when its own system comes after the borrower.
 */
#include "body/model/BodyModelParser.h"

#include "body/model/AreaRows.h"
#include "body/model/BodyRegionsFactory.h"
#include "body/model/LostNames.h"
#include "content/database/ReferenceTables.h"
#include "content/registry/HierarchyWrapper.h"
#include "engine/base/Log.h"

namespace atlas {

std::unique_ptr<BodyModel> BodyModelParser::ParseModel(engine::Node* rootNode, const BodyModel* previous) {
    auto model = std::make_unique<BodyModel>();
    if (!rootNode) {
        engine::LogError("There is no model, the body is empty.");
        // The root is still made, but it is not entered in ModelObjects, and the later passes are
        // left out.
        model->RootObject = std::make_shared<RootBodyObject>(std::string(BodyModelName));
        return model;
    }
    BodyModelParser parser(*model, previous);
    parser.ParseRoot(*rootNode);
    BodyRegionsFactory(*rootNode, *model).AddRegions();
    for (const auto& system : model->BodySystems) {
        // Lent objects join before the levels are asked for, so that they count among the members.
        parser.AddLentObjects(*system);
        system->ModelObjectsByLevel();  // tells the members in which regions they lie
    }
    TellLostNames(*model);
    AreaRows::TellLostAttachments(*model);
    return model;
}

void BodyModelParser::ParseRoot(engine::Node& node) {
    const auto root = std::make_shared<RootBodyObject>(node.Name());
    _model.RootObject = root;
    AddToModel(root);
    root->SetSceneNode(&node);
    ModelObjectList children;
    for (engine::Node* child : node.Children()) {
        const auto system = ParseSystem(*child);
        // A node without a system's name is left out with everything below it.
        if (!system) continue;
        system->SetParent(root.get());
        children.push_back(system);
        _model.BodySystems.push_back(system);
    }
    root->SetChildren(std::move(children));
}

std::shared_ptr<BodySystemObject> BodyModelParser::ParseSystem(engine::Node& node) {
    if (GetSystemType(node.Name()) == BodySystemsType::Unknown) return nullptr;
    const auto system = std::make_shared<BodySystemObject>(node.Name());
    system->SetSceneNode(&node);
    ParseChildren(node, *system, *system);
    return system;
}

ModelObjectPtr BodyModelParser::ParseObject(engine::Node& node, BodySystemObject& system) {
    const auto object =
        std::make_shared<ModelObject>(node.Name(), node.ActiveSelf() ? SelectionType::Default : SelectionType::Hide);
    object->SetParentBodySystem(system);
    object->SetSceneNode(&node);
    AddToModel(object);
    // A parent is entered before its children, so when both list a mesh name, the parent stays its
    // owner.
    for (const auto& [name, mesh] : object->MeshesOfOneSex()) _model.OwnersOfMeshes.try_emplace(name, object);
    if (const ModelObjectPtr known = _previous ? _previous->Find(node.Name()) : nullptr) object->Inherit(*known);
    // Nodes below a structure get no objects of their own.
    if (node.Tag() != ModelTag) ParseChildren(node, *object, system);
    return object;
}

void BodyModelParser::ParseChildren(engine::Node& node, ModelObject& parent, BodySystemObject& system) {
    ModelObjectList children;
    for (engine::Node* child : node.Children()) {
        const ModelObjectPtr object = ParseObject(*child, system);
        // ParseObject has already entered the copies below the container by id, with the container
        // as their parent. The container itself is kept aside and appears neither among the
        // parent's children nor in ModelObjects.
        if (IsCloneContainer(object->ObjectId())) {
            _model.CloneContainers.push_back(object);
            continue;
        }
        object->SetParent(&parent);
        children.push_back(object);
    }
    parent.SetChildren(std::move(children));
}

// The first structure with an id keeps it. A node that only groups some may be called like one of them.
void BodyModelParser::AddToModel(const ModelObjectPtr& object) {
    const std::string& id = object->ObjectId();
    if (IsCloneContainer(id)) return;
    // With a group "hand" entered first, a structure "hand" replaces it; in the other order the
    // group is passed over silently. The object that loses its id still stays in the tree as a
    // child of its parent, and only the lookup by id misses it.
    const auto [known, isNew] = _model.ModelObjects.try_emplace(id, object);
    if (isNew || !object->IsFinalBodyObject()) return;
    if (!known->second->IsFinalBodyObject()) {
        _model.ModelObjects[id] = object;
        return;
    }
    engine::LogWarning(engine::Format(
        "The model has several nodes named \"{0}\". Only the first is a structure; give each its own name.", id));
}

void BodyModelParser::AddLentObjects(BodySystemObject& system) {
    const auto* extensions = HierarchyWrapper::Instance().GetBodySystemExtension().Get(system.Type());
    if (!extensions) return;
    for (const BodySystemExtension& extension : *extensions) {
        const ModelObjectPtr object = _model.Find(extension.ObjectId);
        if (!object) {
            const engine::LogPlace place(
                [&] { return PlaceText(BodySystemExtensionTable.Name(), DataValue(extension.DbId), "object_id"); });
            engine::LogError(engine::Format("{0} does not exist in the model.", extension.ObjectId));
            continue;
        }
        system.AddRelatedModelObject(object, extension.Layer);
        if (!object->IsClonable()) continue;
        // One row lends the mirrored copy too, at the same layer; without a copy nothing is
        // reported.
        if (const ModelObjectPtr copy = _model.Find(GetMirroredObjectId(extension.ObjectId, true)))
            system.AddRelatedModelObject(copy, extension.Layer);
    }
}

}  // namespace atlas
