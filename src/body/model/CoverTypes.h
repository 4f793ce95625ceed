// Which special display of a bone or muscle shows the parts of a kind, and the reverse.
#pragma once

#include "content/rows/SkeletalPartHierarchy.h"

namespace atlas {

// With onlySingle the part is shown without the others of its kind.
constexpr SpecialSelection ConvertCovertType(SkeletalPartHierarchy::CoverType coverType, bool onlySingle) {
    using CoverType = SkeletalPartHierarchy::CoverType;
    // Landmarks and openings have one display each, so onlySingle changes nothing for them:
    // Landmark gives Landmarks either way, while Part gives PartOnly or Parts. Other kinds, All
    // among them, end at Default.
    switch (coverType) {
        case CoverType::Part:
            return onlySingle ? SpecialSelection::PartOnly : SpecialSelection::Parts;
        case CoverType::Surface:
            return onlySingle ? SpecialSelection::SurfaceOnly : SpecialSelection::Surfaces;
        case CoverType::Landmark:
            return SpecialSelection::Landmarks;
        case CoverType::Foramen:
            return SpecialSelection::Foramen;
        case CoverType::IO:
            return onlySingle ? SpecialSelection::InsertionOriginOnly : SpecialSelection::InsertionOrigin;
        default:
            return SpecialSelection::Default;
    }
}

constexpr SkeletalPartHierarchy::CoverType ConvertCovertType(SpecialSelection display) {
    using CoverType = SkeletalPartHierarchy::CoverType;
    // Both displays of a kind lead back to it, so the way back loses onlySingle: Surface becomes
    // SurfaceOnly with it and Surfaces without it, and either gives Surface again.
    switch (display) {
        case SpecialSelection::Parts:
        case SpecialSelection::PartOnly:
            return CoverType::Part;
        case SpecialSelection::Surfaces:
        case SpecialSelection::SurfaceOnly:
            return CoverType::Surface;
        case SpecialSelection::Landmarks:
            return CoverType::Landmark;
        case SpecialSelection::Foramen:
            return CoverType::Foramen;
        case SpecialSelection::InsertionOrigin:
        case SpecialSelection::InsertionOriginOnly:
            return CoverType::IO;
        // Displays that stand for no single kind, such as Default, give All. A kind that the
        // function above turns into Default therefore comes back as All and not as itself.
        default:
            return CoverType::All;
    }
}

}  // namespace atlas
