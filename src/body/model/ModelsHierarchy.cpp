/*
 * Turns the stored table of row ids and structure ids into a map from content to live structures,
 * and back. Preload loads the file, has FromStored resolve it and then works out one sex for each
 * group from the finished map. Ids that the content or the body can't resolve at that moment are
 * logged and dropped, so both have to be filled before Preload runs. ToStored goes the other way
 * and sorts the groups by body system again.
 */
#include "body/model/ModelsHierarchy.h"

#include "body/model/BodyModelManager.h"
#include "content/registry/ContentWrapper.h"
#include "content/registry/HierarchyWrapper.h"
#include "engine/app/Clock.h"
#include "engine/base/Log.h"
#include "engine/io/Resources.h"

namespace atlas {

namespace {

// The first structure sets the sex that the others must share, so two of one sex and a Neutral one
// give Neutral. An empty list never reaches front() and ends as Neutral too.
Sex SexOf(const ModelObjectList& objects) {
    const Sex first = objects.empty() ? Sex::Neutral : objects.front()->GetSex();
    const bool isShared = std::all_of(objects.begin(), objects.end(),
                                      [&](const ModelObjectPtr& object) { return object->GetSex() == first; });
    return isShared ? first : Sex::Neutral;
}

// Rows of the skeleton are looked up in their own hierarchy, not in the content of the system.
// Callers must expect null, as for a system without content.
ContentPtr FindContent(BodySystemsType system, int dbId) {
    if (system == BodySystemsType::Skeletal) return HierarchyWrapper::Instance().GetSkeletalHierarchy().Get(dbId);
    if (const IContent* container = ContentWrapper::Instance().GetContent(system)) return container->Get(dbId);
    engine::LogError("There is no contents for system: " + engine::EnumName(system));
    return nullptr;
}

void LogUnknown(std::string_view kind, std::string_view id) {
    engine::LogWarning(
        engine::Format("{0}.json names the {1} {2}, which is not there.", ModelsHierarchy::LocalPath, kind, id));
}

// The element for which this holds, or a new one at the end.
template <class List, class Match>
auto& FindOrAdd(List& list, Match isWanted) {
    // The reference points into the list, so it holds only until that list grows again.
    const auto found = std::find_if(list.begin(), list.end(), isWanted);
    return found == list.end() ? list.emplace_back() : *found;
}

}  // namespace

void ModelsHierarchy::Preload() {
    engine::LogInfo("##Start stopwatch");
    const double start = engine::Clock::Stopwatch();
    const auto stored = engine::Resources::Load<AllSystemsHierarchyData>(LocalPath);
    // Replaces the whole map, so a failed load leaves nothing of an earlier one behind.
    _data = stored ? FromStored(*stored) : Models();
    _sexes.clear();
    for (const auto& [content, objects] : _data) _sexes[content] = SexOf(objects);
    const auto milliseconds = static_cast<int>((engine::Clock::Stopwatch() - start) * 1000);
    engine::LogInfo("Elapsed time : " + engine::ToText(milliseconds));
}

ModelsHierarchy::Models ModelsHierarchy::FromStored(const AllSystemsHierarchyData& stored) {
    Models models;
    const BodyModel& body = BodyModelManager::Instance().GetBodyModel();
    for (const SystemHierarchyData& system : stored.SystemsHierarchyData)
        for (const HierarchyData& entry : system.HierarchyData) {
            ContentPtr content = FindContent(system.BodySystemType, entry.ContentDbId);
            if (!content) LogUnknown("row", engine::ToText(entry.ContentDbId));
            // The first row of a content wins; a later one with equal content is skipped without a
            // warning. Keys are compared by Equals, not by pointer.
            if (!content || models.contains(content)) continue;
            ModelObjectList objects;
            for (const std::string& id : entry.ModelObjects) {
                if (ModelObjectPtr object = body.Find(id))
                    objects.push_back(std::move(object));
                else
                    LogUnknown("structure", id);
            }
            // A row is kept even if none of its structures was found, then with an empty list.
            models.emplace(std::move(content), std::move(objects));
        }
    return models;
}

AllSystemsHierarchyData ModelsHierarchy::ToStored(const Models& models) {
    AllSystemsHierarchyData stored;
    for (const auto& [content, objects] : models) {
        // Only a structure can tell the system, so a group without any can't be stored and is lost
        // on the way to the file and back.
        if (objects.empty()) continue;
        // The first structure decides for the whole group.
        const BodySystemsType type = objects.front()->GetBodySystem();
        SystemHierarchyData& system = FindOrAdd(stored.SystemsHierarchyData, [&](const SystemHierarchyData& entry) {
            return entry.BodySystemType == type;
        });
        system.BodySystemType = type;
        HierarchyData& entry = FindOrAdd(system.HierarchyData, [&, id = content->DbId](const HierarchyData& entry) {
            return entry.ContentDbId == id;
        });
        // Sets the id of a new entry, and empties one that another content with the same id has
        // filled in this system, so the last one wins.
        entry = {content->DbId, {}};
        for (const ModelObjectPtr& object : objects) entry.ModelObjects.push_back(object->ObjectId());
    }
    return stored;
}

}  // namespace atlas
