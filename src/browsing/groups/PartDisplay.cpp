/*
 * Resolves the structure ids listed by a row into structures to show and structures to hide, and
 * applies both through two separate views. An id is looked up on the source's side; a leading '!'
 * sends it to the hidden ones. A row of a part also hides the structures outside the source's
 * system, unless the system keeps those. The two views end independently, so a part can go while
 * what it hid stays hidden.
 */
#include "browsing/groups/PartDisplay.h"

#include "body/model/BodyModelManager.h"
#include "content/rows/IBodySystemMemberPart.h"

namespace atlas {

namespace {

BodyModel& Body() { return BodyModelManager::Instance().GetBodyModel(); }

// The structure of this id that belongs to the source's side; what lies in the middle belongs to both.
ModelObjectPtr FindBeside(const ModelObject& source, const std::string& id) {
    // A cloned source tries the id with the clone suffix first and falls back to the plain id. The
    // side is still checked after that, so a find on the opposite side gives null.
    ModelObjectPtr object = source.IsCloned() ? Body().Find(id + std::string(CLONED_NAME_SUFFIX)) : nullptr;
    if (!object) object = Body().Find(id);
    if (!object) return nullptr;
    const BodyObjectPosition side = source.BodyPosition();
    const bool isBeside = side == BodyObjectPosition::Center || object->BodyPosition() == BodyObjectPosition::Center ||
                          object->BodyPosition() == side;
    return isBeside ? object : nullptr;
}

// A system can relate objects whose parent system is another one, hence the second test on each
// object. An object related to two systems appears twice in the result.
ModelObjectList StructuresOutside(BodySystemsType ownSystem) {
    ModelObjectList objects;
    for (const auto& system : Body().BodySystems) {
        if (system->Type() == ownSystem) continue;
        for (const ModelObjectPtr& object : system->RelatedModelObjects())
            if (object->IsFinalBodyObject() && object->GetParentSystemType() != ownSystem) objects.push_back(object);
    }
    return objects;
}

}  // namespace

bool PartDisplay::IsPart(const AbstractObjectContent& row) {
    return AbstractObjectContent::FromType(row.Type) != SpecialSelection::Default;
}

bool PartDisplay::HidesParts(const AbstractObjectContent& row) const {
    return _system.Has(GroupSystem::KnowsHideParts) && row.TagSet().contains("hide_parts");
}

bool PartDisplay::AddParts(const ModelObject& target, const ContentPtr& row) {
    // This early exit ends the hiding but leaves _parts and _showsParts as they were; the caller
    // clears those beforehand.
    if (!IsPart(*row) && !HidesParts(*row)) {
        ClearHiddenParts();
        return false;
    }
    const Objects objects = GetPartsModelObjects(target, *row);
    PassingView inTheWay;
    for (const ModelObjectPtr& object : objects.toHide) inTheWay.Show(*object, SelectionType::Hide);
    _inTheWay.GiveWayTo(std::move(inTheWay));
    for (const ModelObjectPtr& object : objects.toShow)
        _parts.ShowParts(*object, AbstractObjectContent::FromType(row->Type),
                         std::dynamic_pointer_cast<IBodySystemMemberPart>(row));
    // A row that only hides returns false here, though its hiding stays in force.
    return _showsParts = !objects.toShow.empty();
}

void PartDisplay::AddAllParts(const ModelObjectPtr& target, SpecialSelection kind) {
    _parts.ShowParts(*target, kind);
    _showsParts = true;
}

PartDisplay::Objects PartDisplay::GetPartsModelObjects(const ModelObject& source,
                                                       const AbstractObjectContent& row) const {
    Objects objects;
    for (const std::string& listed : row.ModelObjectIds()) {
        // For example, " !abc" is trimmed to "!abc", looked up as "abc" and put into toHide. Ids
        // that find nothing are skipped.
        const std::string id = engine::Trim(listed);
        const bool isInTheWay = id.starts_with('!');
        if (ModelObjectPtr object = FindBeside(source, id.substr(isInTheWay ? 1 : 0)))
            (isInTheWay ? objects.toHide : objects.toShow).push_back(std::move(object));
    }
    if (!IsPart(row) || _system.Has(GroupSystem::KeepsOtherSystems)) return objects;
    // Runs after the listed ids are sorted, because a listed structure of another system must not
    // be hidden again.
    for (ModelObjectPtr& object : StructuresOutside(source.GetParentSystemType()))
        if (!Contains(objects.toShow, object)) objects.toHide.push_back(std::move(object));
    return objects;
}

void PartDisplay::ClearLastAddedParts() {
    _parts.End();
    _showsParts = false;
}

}  // namespace atlas
