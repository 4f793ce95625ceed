/*
 * Finds the attachment rows of a bone or muscle, puts them in order and names the structures at
 * their ends. Nothing is stored here: each answer comes from the row and from what
 * BodyModelManager holds at that moment. A caller takes the rows from Of, orders them with Sorted,
 * then gets the other end's id from OtherEndId and its title from NamesOf. Where the body lacks an
 * end, the row's own texts take its place.
 */
#include "parts/Attachments.h"

#include "body/model/AreaRows.h"
#include "body/model/BodyModelManager.h"
#include "common/CodeUtils.h"
#include "common/NameOrder.h"

namespace atlas::Attachments {

namespace {

// A bone that the body lacks can only be judged by its id: an unpaired one passes, a paired one
// must end with the letter of the object's side.
bool IsOnSideOf(const ModelObject& object, const HierarchyIO& row) {
    if (BodyModelManager::Instance().Exists(row.BoneId) || object.BodyPosition() == BodyObjectPosition::Center)
        return true;
    return GetPairedType(row.BoneId) == PairedType::NotPaired ||
           row.BoneId.ends_with(GetPairedLastChart(object.BodyPosition()));
}

// The stored name is English; the other languages have it under the row's key.
std::string OwnName(const HierarchyIO& row) {
    const std::string translated = row.English();
    return translated.empty() ? CodeUtils::CapitalizeName(row.OverrideSourceName) : translated;
}

ListedName NameOfEnd(std::string_view id, const HierarchyIO& row) {
    const ModelObjectPtr end = BodyModelManager::Instance().FindBy(id);
    if (!end) return {OwnName(row), row.OverrideSourceLatin};
    return {end->Texts()->Name(), end->Texts()->Latin()};
}

}  // namespace

HierarchyIOList Of(const ModelObject& object) {
    HierarchyIOList rows = AreaRows::AttachmentsOf(object);
    std::erase_if(rows, [&](const HierarchyIOPtr& row) { return !IsOnSideOf(object, *row); });
    return rows;
}

// The kinds are sorted last and stably, so each kind keeps the order by name that the first sort
// made. `end` picks the id whose structure gives the name.
HierarchyIOList Sorted(HierarchyIOList rows, std::string HierarchyIO::*end) {
    SortByName<HierarchyIOPtr>(rows, [end](const HierarchyIOPtr& row) { return NameOfEnd((*row).*end, *row); });
    std::ranges::stable_sort(rows, std::greater(), [](const HierarchyIOPtr& row) { return row->Type(); });
    return rows;
}

ModelObjectPtr IsolatedBoneOf(const HierarchyIO& row) {
    for (const ModelObjectPtr& object : BodyModelManager::Instance().IsolatedObjects())
        if (object->GetNormalizedObjectId() == row.BoneId) return object;
    return nullptr;
}

Names NamesOf(const ModelObject* otherEnd, const HierarchyIO& row) {
    if (otherEnd) return {otherEnd->DecoratedName(), otherEnd->DecoratedLatin()};
    return {row.OverrideSourceName.empty() ? row.GetName() : OwnName(row),
            CodeUtils::ToLowerButNumerals(row.OverrideSourceLatin)};
}

// A muscle "Biceps" whose row says "Long head" becomes "Biceps, Long head".
std::string WithHead(const std::string& name, const HierarchyIO& row) {
    BodyModelManager& body = BodyModelManager::Instance();
    if (row.OverrideSourceName.empty() || !body.Exists(row.MuscleId) || !body.Exists(row.BoneId)) return name;
    const std::string translated = row.English();
    return name + ", " + (translated.empty() ? row.OverrideSourceName : translated);
}

const std::string& OtherEndId(const ModelObject& object, const HierarchyIO& row) {
    return object.GetParentSystemType() == BodySystemsType::Skeletal ? row.MuscleId : row.BoneId;
}

}  // namespace atlas::Attachments
