/*
 * Changes which levels of a body system are visible and tells whether its objects match them. The
 * editing functions work on a copy of the system's levels and hand it to Show, which derives a new
 * visibility state and gives it to BodyModelManager. IsInShownLayer holds the rule for objects
 * lent to other systems. SetDirtyLayers relies on it to find the systems whose objects deviate
 * from their levels.
 */
#include "body/filters/BodySystemLayersHelper.h"

#include "body/looks/PassingView.h"
#include "body/model/BodyModelManager.h"
#include "common/Tracking.h"
#include "content/registry/HierarchyWrapper.h"
#include "engine/base/Log.h"

namespace atlas::BodySystemLayersHelper {

namespace {

// Returned by value, so callers can edit the list while the state in force keeps its own.
std::vector<int> VisibleLevels(BodySystemsType system) {
    return BodyModelManager::Instance().GetBodySystemVisibilityState()->Get(system)->VisibleLevels;
}

void Show(BodySystemsType system, std::vector<int> levels, bool forceIteratingOverAllObjects = false) {
    BodyModelManager& manager = BodyModelManager::Instance();
    manager.SetBodySystemsVisibilityState(
        manager.GetBodySystemVisibilityState()->ChangeLevels(system, std::move(levels)),
        {.forceIteratingOverAllObjects = forceIteratingOverAllObjects});
}

}  // namespace

int NumberOfLevels(BodySystemsType system) {
    const AbstractHierarchy* hierarchy = HierarchyWrapper::Instance().GetHierarchy(system);
    // A logic_error from the hierarchy ends in 0 as well, and with 0 levels Select adds nothing.
    try {
        if (hierarchy) return hierarchy->NumberOfLevels();
        engine::LogWarning("There is no hierarchy of the body system " + engine::EnumName(system));
    } catch (const std::logic_error& error) {
        engine::LogWarning(error.what());
    }
    return 0;
}

bool IsInShownLayer(const ModelObject& object, const BodySystemVisibilityState& layers) {
    const auto shows = [&](BodySystemsType system, int level) {
        const auto entry = layers.Get(system);
        return std::find(entry->VisibleLevels.begin(), entry->VisibleLevels.end(), level) != entry->VisibleLevels.end();
    };
    if (shows(object.GetParentSystemType(), object.Level())) return true;
    // An object whose own level is hidden still counts as shown when a system to which it is lent
    // shows the layer named in the loan.
    const auto* extensions = HierarchyWrapper::Instance().GetBodySystemExtension().Get(object);
    return extensions && std::any_of(extensions->begin(), extensions->end(), [&](const BodySystemExtension& lent) {
               return shows(lent.SystemEnum(), lent.Layer);
           });
}

namespace {

// Above the highest one; when that is the last, the lowest that was left out.
int NextLevel(const std::vector<int>& levels, int count) {
    int next = levels.empty() ? 1 : *std::max_element(levels.begin(), levels.end()) + 1;
    if (next <= count) return next;
    // Select checks the size first, so among distinct levels up to count at least one is missing
    // and the search stops there. With four levels and {3, 4} shown, 5 is too high and 1 is
    // returned.
    for (next = 1; std::find(levels.begin(), levels.end(), next) != levels.end();) ++next;
    return next;
}

}  // namespace

void Select(BodySystemsType system, int deltaLevel) {
    std::vector<int> levels = VisibleLevels(system);
    const int newCount = static_cast<int>(levels.size()) + deltaLevel;
    const int count = deltaLevel > 0 ? NumberOfLevels(system) : 0;
    if (deltaLevel > 0 && newCount <= count) levels.push_back(NextLevel(levels, count));
    // The bound keeps pop_back off an empty list. The level at the end goes, which need not be the
    // highest: {3, 4, 1} loses 1.
    if (deltaLevel < 0 && newCount >= 0) levels.pop_back();
    Show(system, std::move(levels));
}

bool ToggleLayer(BodySystemsType system, int layer) {
    SendAnalyticsEvent("Toggle System Layer", {{"System", engine::EnumName(system)}, {"Layer", engine::ToText(layer)}});
    std::vector<int> levels = VisibleLevels(system);
    // Nothing erased means that the layer was hidden, so it is added now.
    const bool isShownNow = std::erase(levels, layer) == 0;
    if (isShownNow) levels.push_back(layer);
    std::sort(levels.begin(), levels.end());
    Show(system, std::move(levels));
    return isShownNow;
}

void ShowLayers(BodySystemsType system, std::vector<int> layers) { Show(system, std::move(layers)); }

void ClearLayers(BodySystemsType system, bool forceIteratingOverAllObjects) {
    Show(system, {}, forceIteratingOverAllObjects);
}

// Mirrors what LevelChange does. A hidden object on a shown level differs. A visible one on a
// hidden level differs only without children and without a loan that shows it, because LevelChange
// leaves the others in view.
static bool DiffersFromLayers(BodySystemObject& system, const BodySystemVisibilityState& layers) {
    const std::vector<int>& levels = layers.Get(system.Type())->VisibleLevels;
    for (const auto& [level, groups] : system.ModelObjectsByLevel()) {
        const bool isShown = std::ranges::count(levels, level) > 0;
        const auto differs = [&](const ModelObjectPtr& object) {
            if (object->IsHiddenType()) return isShown;
            return !isShown && object->Children().empty() && !IsInShownLayer(*object, layers);
        };
        for (const RegionGroup& group : groups)
            if (std::ranges::any_of(group.objects, differs)) return true;
    }
    return false;
}

void SetDirtyLayers(const BodySystemVisibilityState& layers) {
    // What passes over the user's scene has no layers of its own.
    if (!BodyModelManager::InstanceExists() || PassingScene::Current() != 0) return;
    // The flag is written both ways: a system that matches its levels again loses it. Systems that
    // the body lacks keep theirs.
    const BodyModel& body = BodyModelManager::Instance().GetBodyModel();
    for (const BodySystemVisibilityState::Entry& entry : layers.Values())
        if (const auto system = body.FindBodySystem(entry->BodySystemType))
            entry->SetNeedsRefreshing(DiffersFromLayers(*system, layers));
}

void RefreshRegionVisibility() { BodyModelManager::Instance().RefreshRegionVisibility(); }

}  // namespace atlas::BodySystemLayersHelper
