/*
 * Holds what a row of the bones' table works out for itself: its kind, the texts it shows, the id
 * other rows know it by, and its structures in the scene. The normalized openings and the name id
 * are computed at first use and then kept, so a row must be filled completely before either is
 * asked for.
 */
#include "content/rows/SkeletalPartHierarchy.h"

#include "engine/base/Log.h"

namespace atlas {

using engine::OptionalText;
using CoverType = SkeletalPartHierarchy::CoverType;

// Goes through GetCoverTypeString, so the spellings stand in one place. The two list filters, All
// and AllLearning, are left out because they are no kinds of a row.
CoverType SkeletalPartHierarchy::GetCoverType(std::string_view text) {
    const std::string kind = engine::ToLower(text);
    for (const CoverType type :
         {CoverType::Part, CoverType::Surface, CoverType::Foramen, CoverType::Parent, CoverType::Bone, CoverType::IO})
        if (kind == GetCoverTypeString(type)) return type;
    return CoverType::Landmark;
}

std::string_view SkeletalPartHierarchy::GetCoverTypeString(CoverType type) {
    switch (type) {
        case CoverType::Part:
            return "part";
        case CoverType::Surface:
            return "surface";
        case CoverType::Foramen:
            return "foramen";
        case CoverType::Parent:
            return "parent";
        case CoverType::Bone:
            return "bone";
        case CoverType::IO:
            return "io";
        default:
            return "landmark";
    }
}

// Keeps the text as given, even an unknown one, which then counts as a landmark. SetEnumCoverType
// goes the other way and writes the standard spelling.
void SkeletalPartHierarchy::SetType(std::string type) {
    _type = std::move(type);
    _coverType = GetCoverType(_type);
}

void SkeletalPartHierarchy::SetEnumCoverType(CoverType type) {
    _coverType = type;
    _type = GetCoverTypeString(type);
}

// "Foramen_Ovale, Canalis" becomes "foramen ovale" and "canalis". Ids compared with this list must
// be trimmed and in lower case too. An empty result is kept as well, so the work is done once.
const std::vector<std::string>& SkeletalPartHierarchy::GetExternalObjectsNormalized() const {
    if (_externalObjectsNormalized) return *_externalObjectsNormalized;
    std::vector<std::string> ids;
    if (!_externalObjects.empty())
        for (const std::string& id : engine::Split(engine::Replace(_externalObjects, "_", " "), ","))
            ids.push_back(engine::ToLower(engine::Trim(id)));
    return _externalObjectsNormalized.emplace(std::move(ids));
}

OptionalText SkeletalPartHierarchy::ShownLatin() const {
    return LatinTabrelo.empty() ? ColoredContent::ShownLatin() : LatinTabrelo;
}

// Without an English text the row shows its Latin, and there the companion book's wording goes
// first.
OptionalText SkeletalPartHierarchy::ShownName() const { return OriginalEnglish().empty() ? ShownLatin() : NameText(); }

// Takes the Latin, else the name, else the number of the row, so that rows without texts still
// differ. Trimming and lowering match GetOptimizedParentId of the tree nodes, by which children
// find their parent.
std::string SkeletalPartHierarchy::NameId() const {
    if (!_nameId.empty()) return _nameId;
    const std::string name = !GetLatin().empty() ? GetLatin() : GetName();
    _nameId = name.empty() ? engine::ToText(DbId) : engine::ToLower(engine::Trim(name));
    return _nameId;
}

// A row of another class fails the cast and is unequal. The number alone does not decide: the
// structure, the English text and the name id must agree too.
bool SkeletalPartHierarchy::Equals(const AbstractObjectContent& other) const {
    const auto* part = dynamic_cast<const SkeletalPartHierarchy*>(&other);
    return part && DbId == part->DbId && ModelObjectId() == part->ModelObjectId() &&
           StoredText(ContentText::English) == part->StoredText(ContentText::English) && NameId() == part->NameId();
}

// --- in the scene ---

std::shared_ptr<IModelObject> SkeletalPartHierarchy::GetParentModelObject(const IBodyModel& body) const {
    std::shared_ptr<IModelObject> bone = body.FindModelObject(ModelObjectId());
    if (!bone)
        engine::LogError(engine::Format("not able to find modelobject: {0} for skeletalPart: {1} {2}", ModelObjectId(),
                                        DbId, GetName()));
    return bone;
}

std::vector<std::shared_ptr<IModelObject>> SkeletalPartHierarchy::GetExternalModelObjects(const IBodyModel& body,
                                                                                          PairedType side) const {
    std::vector<std::shared_ptr<IModelObject>> objects;
    for (const std::string& id : GetExternalObjectsNormalized()) {
        const PairedType itsSide = GetPairedType(id);
        // An opening is dropped only when both sides are known and differ. For a row seen on the
        // right, a left opening goes, while right and unpaired ones stay; with NotPaired as the
        // side, all stay.
        const bool isOfOtherSide = side != PairedType::NotPaired && itsSide != PairedType::NotPaired && itsSide != side;
        if (isOfOtherSide) continue;
        if (auto object = body.FindForamen(id)) objects.push_back(std::move(object));
    }
    return objects;
}

std::string SkeletalPartHierarchy::GetSearchDescription(const IBodyModel& body) const {
    const std::shared_ptr<IModelObject> bone = GetParentModelObject(body);
    return bone ? "(" + bone->DecoratedName() + ")" : "";
}

}  // namespace atlas
