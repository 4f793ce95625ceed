/*
 * Identifies a row by muscle, bone, type and part colour instead of its address or database id.
 */
#include "content/rows/HierarchyIO.h"

namespace atlas {

std::string HierarchyIO::NameId() const {
    const engine::Color color = PartColor();
    // Colours are rounded to three decimals: 0.5001 and 0.5004 both give 0.500, so rows that
    // Equals tells apart can share a NameId.
    return MuscleId + BoneId + engine::EnumName(EnumType) +
           engine::Format("RGBA({0:F3}, {1:F3}, {2:F3}, {3:F3})", color.r, color.g, color.b, color.a);
}

bool HierarchyIO::Equals(const AbstractObjectContent& other) const {
    // A row of another class gives null here and so is unequal.
    const auto* row = dynamic_cast<const HierarchyIO*>(&other);
    return row && MuscleId == row->MuscleId && BoneId == row->BoneId && EnumType == row->EnumType &&
           PartColor() == row->PartColor();
}

}  // namespace atlas
