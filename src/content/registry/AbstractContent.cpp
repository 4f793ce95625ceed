/*
 * Answers lookups of content rows from maps that LoadFromDb fills through DataControl. Until then
 * the maps are empty. Bones fill only two of the maps, and body systems hold none at all.
 */
#include "content/registry/AbstractContent.h"

#include <stdexcept>

#include "common/ObjectIds.h"
#include "content/database/DataControl.h"
#include "engine/base/Log.h"

namespace atlas {

namespace {

const ContentList NoContents;

// Being noreturn, it lets the callers below do without a return value.
[[noreturn]] void ThrowUnsupported() {
    throw std::logic_error("Body systems themselves have no groups and no ids in the database");
}

}  // namespace

// The maps are replaced together, and only after loading has succeeded: if it throws, the former
// content stays.
void AbstractContent::LoadFromDb() { _maps = DataControl::Instance().LoadObjectContent(_system); }

ContentPtr AbstractContent::Get(const IModelObject& modelObject) const {
    // Normalizing brings a mirrored copy to the id of its row; lowering and trimming then fit it
    // to the map's keys.
    const std::string id = GetNormalizedObjectId(modelObject.GetId());
    return ValueIn(_maps.objectIdToContentObject, engine::Trim(engine::ToLower(id)));
}

ContentPtr AbstractContent::Get(int dbId) const { return ValueIn(_maps.dbidToObject, dbId); }

const ContentList& AbstractContent::GetSubGroupObjects(std::string_view mainGroup) const {
    return ValueIn(_maps.mainGroupToObjects, mainGroup);
}

const ContentList& AbstractContent::GetMasterObjectObjects(std::string_view masterObject) const {
    return ValueIn(_maps.masterObjectToObjects, masterObject);
}

ContentPtr AbstractContent::GetMainGroup(std::string_view mainGroup) const {
    return ValueIn(_maps.mainGroupToMainGroupObject, mainGroup);
}

// A new list in the order of the map; the groups in it are shared, not copied.
ContentList AbstractContent::GetMainGroups() const {
    ContentList groups;
    for (const auto& [name, group] : _maps.mainGroupToMainGroupObject) groups.push_back(group);
    return groups;
}

void SkeletalContent::LoadFromDb() {
    // Clears the ids of a former load too, since the loop below only adds to them.
    _maps = {};
    _maps.objectIdToContentObject = DataControl::Instance().LoadSkeletonObjectContent();
    // Both maps share the same bone objects. Should two bones have one DbId, the later one in the
    // loop wins.
    for (const auto& [objectId, bone] : _maps.objectIdToContentObject) _maps.dbidToObject[bone->DbId] = bone;
}

void SystemsContent::LoadFromDb() { engine::LogError("TODO: IMPLEMENT!!!"); }

ContentPtr SystemsContent::Get(int) const { ThrowUnsupported(); }
ContentPtr SystemsContent::GetMainGroup(std::string_view) const { ThrowUnsupported(); }
ContentList SystemsContent::GetMainGroups() const { ThrowUnsupported(); }
// Group lists answer with an empty list instead of throwing.
const ContentList& SystemsContent::GetSubGroupObjects(std::string_view) const { return NoContents; }
const ContentList& SystemsContent::GetMasterObjectObjects(std::string_view) const { return NoContents; }

}  // namespace atlas
