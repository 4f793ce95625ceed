/*
 * Collects the members of a body system and sorts them by level and region on demand. The list of
 * members keeps the order of arrival, and a second map leads from an id to the index in it;
 * members are replaced in place and not removed, so the indexes stay right. The sorted result is
 * kept from the first call of ModelObjectsByLevel, so members have to be added before it. That
 * call also fills the set of regions that ContainsRegion asks.
 */
#include "body/model/BodySystemObject.h"

#include <stdexcept>

#include "body/filters/RegionObjectDataManager.h"
#include "engine/base/Log.h"

namespace atlas {

// The type is worked out from the base's ObjectId(), since the argument has been moved away by
// then.
BodySystemObject::BodySystemObject(std::string objectId)
    : ModelObject(std::move(objectId)), _type(GetSystemType(ObjectId())) {}

BodySystemObject* BodySystemObject::ParentBodySystem() const {
    throw std::logic_error("Body System can not have parent body system!: " + ObjectId());
}

// Calls the getter for its exception, so both fail with the same message.
void BodySystemObject::SetParentBodySystem(BodySystemObject&) { ParentBodySystem(); }

ModelObjectList BodySystemObject::GetSkeletalExternalObjects(const BodyModel&) const {
    throw std::logic_error("Body System does not have external objects!");
}

ModelObjectPtr BodySystemObject::FindMember(std::string_view objectId) const {
    const auto place = _places.find(objectId);
    return place == _places.end() ? nullptr : _members[place->second];
}

void BodySystemObject::AddRelatedModelObject(const ModelObjectPtr& object) {
    // Reported, but still added below. ModelObject::SetParentBodySystem holds such containers back
    // before they get here.
    if (IsCloneContainer(object->ObjectId())) engine::LogError("Container!");
    // With two members in the list, a new id gets index 2 and is appended; a known id keeps its
    // index, and the new object takes over that slot.
    const auto [place, isNew] = _places.try_emplace(object->ObjectId(), _members.size());
    if (isNew)
        _members.push_back(object);
    else
        _members[place->second] = object;
}

void BodySystemObject::AddRelatedModelObject(const ModelObjectPtr& object, int level) {
    AddRelatedModelObject(object);
    // The first level lent for an id stays: a later call with another level replaces the object,
    // but not its level.
    _levelOverrides.try_emplace(object->ObjectId(), level);
}

const ObjectsByLevel& BodySystemObject::ModelObjectsByLevel() {
    if (_modelObjectsByLevel) return *_modelObjectsByLevel;
    ObjectsByLevel levels;
    for (const ModelObjectPtr& member : _members) {
        const auto lent = _levelOverrides.find(member->ObjectId());
        // The level gets its entry even if the member is a region, which is then put into no
        // group.
        std::vector<RegionGroup>& groups = levels[lent == _levelOverrides.end() ? member->Level() : lent->second];
        if (member->GetBodyObjectType() != BodyObjectType::BodyRegionType) PlaceByRegion(member, groups);
    }
    return _modelObjectsByLevel.emplace(std::move(levels));
}

void BodySystemObject::PlaceByRegion(const ModelObjectPtr& member, std::vector<RegionGroup>& groups) {
    const auto groupOf = [&](const RegionPtr& region) -> ModelObjectList& {
        const auto found = std::find_if(groups.begin(), groups.end(),
                                        [&](const RegionGroup& group) { return group.region == region; });
        return found == groups.end() ? groups.emplace_back(RegionGroup{region, {}}).objects : found->objects;
    };
    const auto regions = RegionObjectDataManager::Instance().GetRegionsForObjectId(member->GetNormalizedObjectId());
    if (regions.empty()) groupOf(nullptr).push_back(member);
    for (const RegionPtr& region : regions) {
        _regions.insert(region->ID);
        // Asking for the group creates it, so a region is listed even when the member turns out to
        // lie on the other side.
        ModelObjectList& group = groupOf(region);
        // A left member stays out of a right region, while a central member or a central region
        // fits either side.
        const bool isOnItsSide = region->Position == BodyObjectPosition::Center ||
                                 member->BodyPosition() == BodyObjectPosition::Center ||
                                 member->BodyPosition() == region->Position;
        if (!isOnItsSide) continue;
        group.push_back(member);
        member->SetParentRegion(region);
    }
}

}  // namespace atlas
