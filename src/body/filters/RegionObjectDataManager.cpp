/*
 * Keeps the list of regions and the set of those that are locked. Reload builds the list from the
 * content, and locks are held as region ids, which come out the same for the same row and
 * position. An id enters the set only if the list has it, and Reload removes those that have gone.
 * Locking and unlocking raise no event; clearing and applying a bookmark do.
 */
#include "body/filters/RegionObjectDataManager.h"

#include "common/saved/Bookmark.h"
#include "content/registry/ContentWrapper.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"

namespace atlas {

RegionObjectDataManager& RegionObjectDataManager::Instance() {
    return engine::Single<RegionObjectDataManager>::Instance();
}

RegionObjectDataManager::RegionObjectDataManager() { Reload(); }

void RegionObjectDataManager::Reload() {
    _regions.clear();
    const auto add = [&](const RegionEntry& entry, BodyObjectPosition position) {
        _regions.push_back(std::make_shared<const Region>(entry, position));
    };
    for (const RegionEntry& entry : ContentWrapper::Instance().GetRegionObjectDataContent().GetRegions()) {
        // A cloned row becomes two regions, left and right, each with its own id and its own lock;
        // other rows give one at the center.
        if (!entry.Cloned) {
            add(entry, BodyObjectPosition::Center);
            continue;
        }
        add(entry, BodyObjectPosition::Left);
        add(entry, BodyObjectPosition::Right);
    }
    // The loop runs over a copy because it erases from the set itself.
    for (const int id : engine::OrderedSet<int>(_lockedRegions))
        if (!Find(id)) _lockedRegions.erase(id);
}

std::vector<RegionPtr> RegionObjectDataManager::GetRegionsForObjectId(std::string_view objectId) const {
    const auto* entries = ContentWrapper::Instance().GetRegionObjectDataContent().GetRegions(objectId);
    if (!entries) {
        engine::LogError("Regions not assigned " + std::string(objectId));
        return {};
    }
    std::vector<RegionPtr> regions;
    // Rows are compared by DBId alone, without the position, so a cloned row brings in both of its
    // sides.
    std::copy_if(_regions.begin(), _regions.end(), std::back_inserter(regions), [&](const RegionPtr& region) {
        return std::any_of(entries->begin(), entries->end(),
                           [&](const RegionEntry& entry) { return entry.DBId == region->Entry.DBId; });
    });
    return regions;
}

RegionPtr RegionObjectDataManager::Find(int id) const {
    const auto found =
        std::find_if(_regions.begin(), _regions.end(), [&](const RegionPtr& region) { return region->ID == id; });
    return found == _regions.end() ? nullptr : *found;
}

bool RegionObjectDataManager::Knows(const Region& region) const {
    // Looked up by id, so a Region object from before a Reload still works if its row is there.
    if (Find(region.ID)) return true;
    engine::LogError(
        engine::Format("Region {0} {1} does not exist.", region.Entry.Name, engine::EnumName(region.Position)));
    return false;
}

void RegionObjectDataManager::LockRegion(const Region& region) {
    if (Knows(region)) _lockedRegions.insert(region.ID);
}

void RegionObjectDataManager::UnlockRegion(const Region& region) {
    if (Knows(region)) _lockedRegions.erase(region.ID);
}

void RegionObjectDataManager::ClearLockedRegions() {
    _lockedRegions.clear();
    OnRegionsCleared.Raise();
}

std::vector<RegionPtr> RegionObjectDataManager::GetLockedRegions() const {
    std::vector<RegionPtr> locked;
    // Find gives no null here, because locked ids are kept to those in the list.
    for (const int id : _lockedRegions) locked.push_back(Find(id));
    return locked;
}

void RegionObjectDataManager::SetupFromBookmark(const Bookmark* bookmark) {
    _lockedRegions.clear();
    // Ids that the content no longer has are dropped without a log line. A null bookmark leaves
    // nothing locked, and the event is raised all the same.
    if (bookmark)
        for (const int id : bookmark->lockedRegionIDs)
            if (Find(id)) _lockedRegions.insert(id);
    OnRegionsUpdated.Raise();
}

}  // namespace atlas
