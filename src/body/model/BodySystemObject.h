// A body system: the node right below the model's root that bears its name. It knows its members, also those that other
// systems lend it, by hierarchy level and body region.
#pragma once

#include <map>

#include "body/filters/Region.h"
#include "body/model/ModelObject.h"
#include "engine/base/OrderedMap.h"

namespace atlas {

// The members of one level that lie in one region.
struct RegionGroup {
    RegionPtr region;  // null: in none
    ModelObjectList objects;
};
using ObjectsByLevel = std::map<int, std::vector<RegionGroup>>;

class BodySystemObject final : public ModelObject {
public:
    explicit BodySystemObject(std::string objectId);

    BodySystemsType Type() const { return _type; }

    const ModelObjectList& RelatedModelObjects() const { return _members; }
    ModelObjectPtr FindMember(std::string_view objectId) const;
    // Takes the place of a member with the same id.
    void AddRelatedModelObject(const ModelObjectPtr& object);
    // One that another system lends: it has a level of its own here.
    void AddRelatedModelObject(const ModelObjectPtr& object, int level);

    // Built at the first call and kept. Members learn here in which regions they lie.
    const ObjectsByLevel& ModelObjectsByLevel();
    bool ContainsRegion(const Region& region) const { return _regions.contains(region.ID); }

    BodyObjectType GetBodyObjectType() const override { return BodyObjectType::BodySystemType; }
    bool IsFinalBodyObject() const override { return false; }
    BodySystemsType GetParentSystemType() const override { return BodySystemsType::Unknown; }
    // A body system has neither a system above it nor openings: these throw std::logic_error.
    BodySystemObject* ParentBodySystem() const override;
    void SetParentBodySystem(BodySystemObject& system) override;
    ModelObjectList GetSkeletalExternalObjects(const BodyModel& body) const override;

private:
    void PlaceByRegion(const ModelObjectPtr& member, std::vector<RegionGroup>& groups);

    const BodySystemsType _type;
    ModelObjectList _members;
    engine::OrderedMap<std::string, std::size_t> _places;  // in the list of members
    engine::OrderedMap<std::string, int> _levelOverrides;
    std::set<int> _regions;  // by their ids
    std::optional<ObjectsByLevel> _modelObjectsByLevel;
};

}  // namespace atlas
