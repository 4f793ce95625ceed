/*
 * Adds the rows of bone parts and groups to the base hierarchy. LoadFromDb fetches the maps and
 * derives from them an index by bone and a flat list, which point to the same rows, so a changed
 * visibility shows in all of them. Queries that filter work on a copy of a list and leave the
 * index whole.
 */
#include "content/registry/SkeletalHierarchy.h"

#include "content/database/DataControl.h"

namespace atlas {

namespace {

SkeletalPartList ValuesOf(const engine::OrderedMap<std::string, SkeletalPartPtr>& map) {
    SkeletalPartList parts;
    for (const auto& [key, part] : map) parts.push_back(part);
    return parts;
}

}  // namespace

void SkeletalHierarchy::LoadFromDb() {
    AbstractHierarchy::LoadFromDb();
    _parts = DataControl::Instance().LoadAllSkeletalPartHierarchyPerMainGroup();
    // Both are only appended to below, so without clearing them a second load would list each row
    // twice. The maps in _parts are replaced as a whole.
    _fullHierarchy.clear();
    _perBone.clear();
    for (const auto& [id, part] : _parts.dbidToPart) _perBone[part->ModelObjectId()].push_back(part);
    // Going through the index instead of the map by id puts the rows of one bone next to each
    // other. GetHierarchy returns the first of them.
    for (const auto& [bone, parts] : _perBone) _fullHierarchy.insert(_fullHierarchy.end(), parts.begin(), parts.end());
}

std::shared_ptr<BodySystemMemberContent> SkeletalHierarchy::Get(int dbId) const {
    return ValueIn(_parts.dbidToPart, dbId);
}

SkeletalPartPtr SkeletalHierarchy::GetBone(std::string_view modelObjectId) const {
    return ValueIn(_parts.bones, modelObjectId);
}

SkeletalPartList SkeletalHierarchy::GetMainGroups() const { return ValuesOf(_parts.mainGroups); }

SkeletalPartList SkeletalHierarchy::GetSubGroups() const { return ValuesOf(_parts.subGroups); }

SkeletalPartList SkeletalHierarchy::GetPartsAndSurfaces(std::string_view modelObjectId) const {
    SkeletalPartList parts = ValueIn(_perBone, modelObjectId);
    // Only a value without any bit counts as hidden: a row with nothing but NoSearch (8) stays.
    std::erase_if(parts, [](const SkeletalPartPtr& part) { return part->Visibility == Visibility::None; });
    return parts;
}

SkeletalPartList SkeletalHierarchy::GetAllParts(std::string_view modelObjectId) const {
    using Kind = SkeletalPartHierarchy::CoverType;
    SkeletalPartList parts = ValueIn(_perBone, modelObjectId);
    // Relies on the numeric order of CoverType: kinds above Foramen are dropped, Foramen and those
    // below stay. Visibility is not asked, so hidden rows are included. A new kind must be placed
    // with this comparison in mind.
    std::erase_if(parts, [](const SkeletalPartPtr& part) { return part->EnumCoverType() > Kind::Foramen; });
    return parts;
}

const SkeletalPartList& SkeletalHierarchy::GetPartsAndSurfacesPerMainGroup(std::string_view mainGroup) const {
    return ValueIn(_parts.perMainGroup, mainGroup);
}

SkeletalPartList SkeletalHierarchy::GetPartsAndSurfacesByExternalObjectId(std::string_view externalObjectId) const {
    return DataControl::Instance().LoadSkeletalPartHierarchyByExternalObjectsId(externalObjectId);
}

SkeletalPartPtr SkeletalHierarchy::GetHierarchy(std::string_view modelObjectId) const {
    // Walks through all rows until one fits, so the cost grows with the table. The id must match
    // exactly, capitals included; an unknown one gives null.
    for (const SkeletalPartPtr& part : _fullHierarchy)
        if (part->ModelObjectId() == modelObjectId) return part;
    return nullptr;
}

}  // namespace atlas
