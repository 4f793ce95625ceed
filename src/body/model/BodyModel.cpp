/*
 * Looks up the parts of a parsed body and ends their life with it. Structures are found by id in
 * ordered maps, systems by a search through their short list. GetBodySystem can also take in a
 * system late: it has the loader's node parsed, adds the result and then sets its materials.
 */
#include "body/model/BodyModel.h"

#include "body/looks/EnvironmentStyleManager.h"
#include "body/model/BodyModelLoader.h"
#include "body/model/BodyModelParser.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"

namespace atlas {

// Others may still hold pointers to these objects, so they are retired here instead of being left
// to their last owner. The root is also among ModelObjects, so Retire must bear a second call.
BodyModel::~BodyModel() {
    for (const auto& [id, object] : ModelObjects) object->Retire();
    for (const auto& [id, region] : BodyRegions) region->Retire();
    for (const ModelObjectPtr& container : CloneContainers) container->Retire();
    for (const auto& system : BodySystems) {
        for (const ModelObjectPtr& member : system->RelatedModelObjects()) member->Retire();
        system->Retire();
    }
    if (RootObject) RootObject->Retire();
}

ModelObjectPtr BodyModel::Find(std::string_view objectId) const {
    // An id in its final form is found at once. Otherwise the name is brought into that form,
    // "Femur" to "femur", and a structure's own id goes before the name of a mesh.
    if (const auto found = ModelObjects.find(objectId); found != ModelObjects.end()) return found->second;
    const std::string id = BodyModelLoader::IdOfStructure(objectId);
    for (const auto* objects : {&ModelObjects, &OwnersOfMeshes})
        if (const auto found = objects->find(id); found != objects->end()) return found->second;
    return nullptr;
}

std::shared_ptr<BodyRegion> BodyModel::GetBodyRegion(std::string_view id) const {
    const auto found = BodyRegions.find(engine::ToLower(id));
    return found == BodyRegions.end() ? nullptr : found->second;
}

std::shared_ptr<BodySystemObject> BodyModel::FindBodySystem(BodySystemsType type) const {
    const auto found = std::find_if(BodySystems.begin(), BodySystems.end(),
                                    [&](const auto& system) { return system->Type() == type; });
    return found == BodySystems.end() ? nullptr : *found;
}

BodySystemsType BodyModel::FirstSystem() const {
    using enum BodySystemsType;
    // The order is the preference: a body with nerves and muscles but no bones gives Muscular.
    // With none of these systems the answer is still Skeletal, so it does not prove that the body
    // has bones.
    for (const BodySystemsType system : {Skeletal, Connective, Muscular, Arterial, Venous, Nervous, CNS, Respiratory,
                                         Digestive, Urogenital, Endocryn, Integumentary})
        if (FindBodySystem(system)) return system;
    return Skeletal;
}

std::shared_ptr<BodySystemObject> BodyModel::GetBodySystem(BodySystemsType type, bool loadIfMissing) {
    if (type == BodySystemsType::Unknown) engine::LogWarning("Body system can not be of type Unknown!");
    if (auto system = FindBodySystem(type)) return system;
    BodyModelLoader* loader = loadIfMissing ? engine::FindFirst<BodyModelLoader>(true) : nullptr;
    if (engine::Node* node = loader ? loader->Bind(type) : nullptr)
        if (auto system = BodyModelParser(*this).ParseSystem(*node)) {
            // Adding can move the vector's storage, so nobody may ask with loadIfMissing while
            // going through BodySystems.
            BodySystems.push_back(system);
            EnvironmentStyleManager::ModifyMaterials(*this, type);
            return system;
        }
    engine::LogError("body system can not be find: " + engine::EnumName(type) + " Try to play & stop the project");
    return nullptr;
}

std::shared_ptr<IModelObject> BodyModel::FindForamen(std::string_view objectId) const {
    const auto foramina = FindBodySystem(BodySystemsType::SkeletalForamen);
    return foramina ? foramina->FindMember(objectId) : nullptr;
}

}  // namespace atlas
