// Where a muscle is attached to a bone: its origin or insertion, an area with a colour of its own in the bone's
// insertion-and-origin texture.
#pragma once

#include "content/rows/SkeletalPartHierarchy.h"

namespace atlas {

class HierarchyIO : public SkeletalPartHierarchy {
public:
    enum class IOType { Insertion = 0, Origin = 1 };
    BOOST_DESCRIBE_NESTED_ENUM(IOType, Insertion, Origin)

    std::string BoneId;
    std::string MuscleId;
    IOType EnumType = IOType::Insertion;
    // Shown for the muscle or bone at the row's other end when that is not in the scene.
    std::string OverrideSourceName;
    std::string OverrideSourceLatin;
    bool Hidden = false;

    // As the database stores it.
    int Type() const { return static_cast<int>(EnumType); }
    void SetType(int type) { EnumType = static_cast<IOType>(type); }

    CoverType EnumCoverType() const override { return CoverType::IO; }
    void SetEnumCoverType(CoverType) override {}
    // An attachment is an object of its own, never the bone or the muscle.
    std::string ModelObjectId() const override { return NameId(); }
    void SetModelObjectId(std::string) override {}
    // Follows every change of the row.
    std::string NameId() const override;
    engine::Color GetColor() const override { return PartColor(); }
    bool Equals(const AbstractObjectContent& other) const override;

protected:
    engine::OptionalText ShownName() const override { return NameId(); }
    std::string_view LocalizationKeyRoot() const override { return "io"; }
};

using HierarchyIOPtr = std::shared_ptr<HierarchyIO>;
using HierarchyIOList = std::vector<HierarchyIOPtr>;

}  // namespace atlas
