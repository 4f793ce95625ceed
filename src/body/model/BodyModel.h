// The parsed body: its root, its systems and regions, and every structure by id.
#pragma once

#include "body/model/BodyRegion.h"
#include "body/model/BodySystemObject.h"
#include "body/model/RootBodyObject.h"
#include "engine/base/OrderedMap.h"

namespace atlas {

class BodyModel final : public IBodyModel {
public:
    BodyModel() = default;
    ~BodyModel() override;
    BodyModel(const BodyModel&) = delete;
    BodyModel& operator=(const BodyModel&) = delete;

    std::shared_ptr<RootBodyObject> RootObject;                                // never null
    std::vector<std::shared_ptr<BodySystemObject>> BodySystems;                // in the order of the scene
    engine::OrderedMap<std::string, std::shared_ptr<BodyRegion>> BodyRegions;  // by id in lower case
    // The root, groups, structures and mirrored copies; neither systems nor regions.
    engine::OrderedMap<std::string, ModelObjectPtr> ModelObjects;

    // By the names of those meshes that only one sex has.
    engine::OrderedMap<std::string, ModelObjectPtr> OwnersOfMeshes;

    ModelObjectList CloneContainers;  // the parents of the mirrored copies

    // Also by the name of a mesh that only one sex has. Null when there is none.
    ModelObjectPtr Find(std::string_view objectId) const;
    engine::Bounds GetBounds(bool recalculate = false) const { return RootObject->GetBounds(recalculate); }
    std::shared_ptr<BodyRegion> GetBodyRegion(std::string_view id) const;
    // Null, and a line in the log, when the body lacks the system.
    std::shared_ptr<BodySystemObject> GetBodySystem(BodySystemsType type, bool loadIfMissing = false);
    std::shared_ptr<BodySystemObject> FindBodySystem(BodySystemsType type) const;
    // With which a scene begins: the bones, or in a body without them the first that it has.
    BodySystemsType FirstSystem() const;

    std::shared_ptr<IModelObject> FindModelObject(std::string_view objectId) const override { return Find(objectId); }
    std::shared_ptr<IModelObject> FindForamen(std::string_view objectId) const override;
};

}  // namespace atlas
