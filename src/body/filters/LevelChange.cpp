/*
 * Brings the objects of one body system in line with a change between two visibility states. Apply
 * walks the hierarchy's levels, IsAffected picks those that need work, and Transform shows or
 * hides the objects chosen on them.
 */
#include "body/filters/LevelChange.h"

#include "body/filters/BodySystemLayersHelper.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "content/registry/HierarchyWrapper.h"
#include "engine/base/Log.h"

namespace atlas {

using engine::LogError;

namespace {

bool Contains(const std::vector<int>& levels, int level) {
    return std::find(levels.begin(), levels.end(), level) != levels.end();
}

}  // namespace

// The system, the state after the change and the options are kept by reference, so they must
// outlive this object.
LevelChange::LevelChange(BodySystemObject& system, const Visibility& before, const Visibility& after,
                         const VisibilityOptions& options)
    : _system(system),
      _before(before.Get(system.Type())),
      _after(after.Get(system.Type())),
      _state(after),
      _options(options) {}

void LevelChange::Apply() {
    if (!HierarchyWrapper::Instance().GetHierarchy(_system.Type()))
        return LogError("Couldn't find hierarchy for: " + engine::EnumName(_system.Type()));
    const int levels = BodySystemLayersHelper::NumberOfLevels(_system.Type());
    for (int level = 1; level <= levels; ++level)
        if (IsAffected(level)) Apply(level);
}

bool LevelChange::IsAffected(int level) const {
    // Going from {1, 2} to {1, 3} touches levels 2 and 3 and skips 1. The forced option or a
    // refresh flag on either state makes every level count, which also corrects objects that were
    // changed one by one.
    return _options.forceIteratingOverAllObjects || _before->NeedsRefreshing() || _after->NeedsRefreshing() ||
           Contains(_before->VisibleLevels, level) != Contains(_after->VisibleLevels, level);
}

void LevelChange::Apply(int level) {
    const ObjectsByLevel& levels = _system.ModelObjectsByLevel();
    const auto groups = levels.find(level);
    if (groups == levels.end())
        return LogError(engine::Format("Level {0} does not exist in {1}.", level, engine::EnumName(_system.Type())));
    const bool isShown = Contains(_after->VisibleLevels, level);
    for (const RegionGroup& group : groups->second) {
        if (isShown) {
            Transform(group.objects, SelectionType::Default);
            continue;
        }
        // A group of structures stays, because it would take those on other levels along.
        ModelObjectList hidden;
        // The whole state is passed, not just _after, because the object may be lent to another
        // system whose levels _after does not hold.
        std::copy_if(group.objects.begin(), group.objects.end(), std::back_inserter(hidden),
                     [&](const ModelObjectPtr& object) {
                         return object->Children().empty() && !BodySystemLayersHelper::IsInShownLayer(*object, _state);
                     });
        Transform(hidden, SelectionType::Hide);
    }
}

void LevelChange::Transform(const ModelObjectList& objects, SelectionType type) const {
    // A transform service, when set, takes over the change and is the one place where
    // instantChange counts. Without it each object is switched directly.
    if (const auto& transform = BodyModelManager::Services().transform)
        return transform(objects, type, _options.instantChange);
    for (const ModelObjectPtr& object : objects) object->SetSelectionType(ModelObjectMaterialSetter::Instance(), type);
}

}  // namespace atlas
