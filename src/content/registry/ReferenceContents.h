// The small tables in memory: what lies in which region, what only one sex has, what belongs to two body systems, and
// where muscles are attached. Lists are the holder's own; an object or system without rows has none (null).
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "content/database/ContentMaps.h"

namespace atlas {

class RegionObjectDataContent {
public:
    void LoadFromDb();
    const std::vector<RegionEntry>& GetRegions() const { return _regions; }
    const std::vector<RegionEntry>* GetRegions(std::string_view objectId) const;
    const std::vector<std::string>& GetObjectIds(std::string_view region) const;  // empty for an unknown region

private:
    std::vector<RegionEntry> _regions;
    engine::OrderedMap<std::string, std::vector<std::string>> _regionObjectIdList;
    engine::OrderedMap<std::string, std::vector<RegionEntry>> _objectIdRegionList;
};

class SexObjectDataContent {
public:
    void LoadFromDb();
    const std::vector<SexObjectEntry>& GetSexObjects() const { return _sexObjects; }

private:
    std::vector<SexObjectEntry> _sexObjects;
};

class BodySystemExtensionContent {
public:
    void LoadFromDB();
    const std::vector<BodySystemExtension>* Get(BodySystemsType type) const;
    const std::vector<BodySystemExtension>* Get(const IModelObject& modelObject) const;

private:
    BodySystemExtensionMaps _maps;
};

class HierarchyIOContent {
public:
    void LoadFromDB();
    // Of a bone or a muscle.
    const HierarchyIOList* Get(const IModelObject& modelObject) const;
    const engine::OrderedMap<std::string, HierarchyIOList>& PerBone() const { return _maps.perBone; }

private:
    HierarchyIOMaps _maps;
};

}  // namespace atlas
