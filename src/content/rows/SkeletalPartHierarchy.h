// One row of the bones' table: a bone, a group of bones, or an area of a bone (part, surface, landmark, foramen). Areas
// are found on the model by their colour in the bone's parts texture.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "common/ObjectIds.h"
#include "content/rows/ObjectContents.h"

namespace atlas {

class SkeletalPartHierarchy;
using SkeletalPartPtr = std::shared_ptr<SkeletalPartHierarchy>;
using SkeletalPartList = std::vector<SkeletalPartPtr>;

// A part as somebody picks it. Of a bone in the middle one row may tell of two openings: then the one that he sees.
struct PartOnSide {
    SkeletalPartPtr part;  // null: none
    bool isOnRight = false;

    PartOnSide(SkeletalPartPtr picked, bool right = false) : part(std::move(picked)), isOnRight(right) {}
};

// The lists that show a bone's row. One with neither flag is hidden.
enum class Visibility { None = 0, Landmark = 1, Learning = 2, LandmarkAndLearning = 3 };
BOOST_DESCRIBE_ENUM(Visibility, None, Landmark, Learning, LandmarkAndLearning)

class SkeletalPartHierarchy : public ColoredContent {
public:
    enum class CoverType {
        Part = 0,
        Surface = 1,
        Landmark = 2,
        Foramen = 3,
        All = 4,  // these two are filters of lists
        AllLearning = 5,
        Parent = 6,  // a group
        Bone = 7,
        IO = 8,  // where a muscle is attached
    };
    BOOST_DESCRIBE_NESTED_ENUM(CoverType, Part, Surface, Landmark, Foramen, All, AllLearning, Parent, Bone, IO)
    // An unknown text is a landmark.
    static CoverType GetCoverType(std::string_view text);
    static std::string_view GetCoverTypeString(CoverType type);

    std::string ParentPartId;  // the name of the row above
    std::string LatinTabrelo;  // the companion book's; shown in place of Latin
    std::string Comment;
    atlas::Visibility Visibility = atlas::Visibility::None;
    int HierarchyState = 0;

    int PartId() const { return DbId; }
    std::string Type() const { return _type; }
    void SetType(std::string type);
    virtual CoverType EnumCoverType() const { return _coverType; }
    virtual void SetEnumCoverType(CoverType type);
    std::string Description() const { return Text(ContentText::PartDescription); }
    void SetDescription(engine::OptionalText text) { SetText(ContentText::PartDescription, std::move(text)); }

    // The openings that belong to the row, by the ids of their structures.
    void SetExternalObjects(std::string ids) { _externalObjects = std::move(ids); }
    const std::string& GetNotNormalizedExternalObjects() const { return _externalObjects; }
    const std::vector<std::string>& GetExternalObjectsNormalized() const;

    // What other rows call this one when they name their parent.
    virtual std::string NameId() const;

    BodySystemsType GetBodySystem() const override { return BodySystemsType::Skeletal; }
    bool Equals(const AbstractObjectContent& other) const override;
    std::size_t GetHashCode() const override { return static_cast<std::size_t>(DbId); }

    // --- in the scene ---
    // The row's bone; none, and an error in the log, when it is not there.
    std::shared_ptr<IModelObject> GetParentModelObject(const IBodyModel& body) const;
    // The structures of all rows below this one.
    std::vector<std::shared_ptr<IModelObject>> GetChildrenModelObjects(const IBodyModel& body) const;
    // The row's openings, without those of the other side.
    std::vector<std::shared_ptr<IModelObject>> GetExternalModelObjects(const IBodyModel& body, PairedType side) const;
    // The name of the row's bone in parentheses.
    std::string GetSearchDescription(const IBodyModel& body) const override;

    // The first of the bones that has an area with this opening, and that area; of a pair the one on the opening's
    // side.
    struct ForamenOwner {
        std::shared_ptr<IModelObject> foundParent;
        SkeletalPartPtr relatedPart;
    };
    static ForamenOwner GetParentAndRelatedSkeletalPart(
        const IModelObject& selectedForamen, const std::vector<std::shared_ptr<IModelObject>>& potentialParents);

protected:
    engine::OptionalText ShownName() const override;
    engine::OptionalText ShownLatin() const override;
    std::string_view LocalizationKeyRoot() const override { return "skeletalpart"; }

private:
    std::string _type;
    CoverType _coverType = CoverType::Part;
    std::string _externalObjects;
    // Found at their first use, and kept.
    mutable std::optional<std::vector<std::string>> _externalObjectsNormalized;
    mutable std::string _nameId;
};

}  // namespace atlas
