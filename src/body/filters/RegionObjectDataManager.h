// The region filter: while regions are locked, only what lies in one of them is shown. Whoever locks or unlocks one
// then has the body refreshed (BodySystemLayersHelper::RefreshRegionVisibility).
#pragma once

#include <vector>

#include "body/filters/Region.h"
#include "engine/base/OrderedMap.h"
#include "engine/scene/Event.h"

namespace atlas {

struct Bookmark;

class RegionObjectDataManager {
public:
    static RegionObjectDataManager& Instance();
    RegionObjectDataManager();

    const std::vector<RegionPtr>& GetAllRegions() const { return _regions; }
    // Both sides of a region that has two. A structure that lies in none is logged.
    std::vector<RegionPtr> GetRegionsForObjectId(std::string_view objectId) const;

    void LockRegion(const Region& region);
    void UnlockRegion(const Region& region);
    void ClearLockedRegions();
    bool IsRegionLocked(const Region* region) const { return region && _lockedRegions.contains(region->ID); }
    // No region is always visible.
    bool IsRegionVisible(const Region* region) const {
        return !region || _lockedRegions.empty() || _lockedRegions.contains(region->ID);
    }
    bool IsAnyLocked() const { return !_lockedRegions.empty(); }
    std::vector<RegionPtr> GetLockedRegions() const;
    // Structures at which a panel points are seen outside the locked regions, too, and so are the openings of isolated
    // bones.
    void SetIsPointedAt(const std::string& objectId, bool isPointedAt) {
        isPointedAt ? (void)_pointedAt.insert(objectId) : (void)_pointedAt.erase(objectId);
    }
    bool IsPointedAt(const std::string& objectId) const { return _pointedAt.contains(objectId); }

    void SetupFromBookmark(const Bookmark* bookmark);
    // Reads the content's regions anew. What is locked stays locked.
    void Reload();

    engine::Event<> OnRegionsCleared;
    engine::Event<> OnRegionsUpdated;  // a bookmark was applied

private:
    RegionPtr Find(int id) const;
    bool Knows(const Region& region) const;  // an unknown one is logged

    std::vector<RegionPtr> _regions;
    engine::OrderedSet<int> _lockedRegions;  // by id
    std::set<std::string> _pointedAt;
};

}  // namespace atlas
