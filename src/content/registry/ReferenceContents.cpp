/*
 * Fills small lookup tables through DataControl and answers from memory afterwards. The regions
 * are turned into two indexes, one from region to objects and one from object to regions; the
 * other holders keep what the loader returns. Most lookups go through FindIn and give a pointer
 * into the holder's own map, so the holder must be loaded first and must outlive what it returned.
 */
#include "content/registry/ReferenceContents.h"

#include "common/ObjectIds.h"
#include "content/database/DataControl.h"

namespace atlas {

namespace {

// Null tells "no entry" apart from an entry with an empty list. Nothing is copied.
template <class Map, class Key>
const typename Map::mapped_type* FindIn(const Map& map, const Key& key) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}

}  // namespace

void RegionObjectDataContent::LoadFromDb() {
    const std::vector<RegionObjectEntry> objects = DataControl::Instance().LoadRegionObjectData();
    _regions = DataControl::Instance().LoadRegions();
    for (const RegionEntry& region : _regions) {
        // Made before the objects are searched, so a region without objects still has an entry, an
        // empty one. Regions of the same name share one list.
        std::vector<std::string>& objectIds = _regionObjectIdList[region.Name];
        for (const RegionObjectEntry& object : objects) {
            if (object.RegionId != region.DBId) continue;
            objectIds.push_back(object.ObjectId);
            // The key is in lower case because GetRegions lowers what it is asked for: "Femur" is
            // found as "FEMUR" too. The list of the region keeps the id as it was written.
            _objectIdRegionList[engine::ToLower(object.ObjectId)].push_back(region);
        }
    }
}

const std::vector<RegionEntry>* RegionObjectDataContent::GetRegions(std::string_view objectId) const {
    return FindIn(_objectIdRegionList, engine::ToLower(objectId));
}

const std::vector<std::string>& RegionObjectDataContent::GetObjectIds(std::string_view region) const {
    return ValueIn(_regionObjectIdList, region);
}

void SexObjectDataContent::LoadFromDb() { _sexObjects = DataControl::Instance().LoadSexObjectData(); }

void BodySystemExtensionContent::LoadFromDB() { _maps = DataControl::Instance().LoadBodySystemExtension(); }

const std::vector<BodySystemExtension>* BodySystemExtensionContent::Get(BodySystemsType type) const {
    return FindIn(_maps.perSystem, type);
}

const std::vector<BodySystemExtension>* BodySystemExtensionContent::Get(const IModelObject& modelObject) const {
    return FindIn(_maps.perObjectId, GetNormalizedObjectId(modelObject.GetId()));
}

void HierarchyIOContent::LoadFromDB() { _maps = DataControl::Instance().LoadHierarchyIO(); }

const HierarchyIOList* HierarchyIOContent::Get(const IModelObject& modelObject) const {
    const std::string id = GetNormalizedObjectId(modelObject.GetId());
    // The system decides which of the two maps is searched, so an id is never looked for among the
    // rows of the other kind.
    switch (modelObject.GetBodySystem()) {
        case BodySystemsType::Skeletal:
            return FindIn(_maps.perBone, id);
        case BodySystemsType::Muscular:
            return FindIn(_maps.perMuscle, id);
        default:
            return nullptr;
    }
}

}  // namespace atlas
