// Placeholder rows for development. A number that is not positive is replaced by a random one.
#pragma once

#include "content/rows/HierarchyIO.h"
#include "engine/base/Random.h"

namespace atlas {

// Makes a new row on each call and registers it nowhere. Row must be constructible without
// arguments.
template <std::derived_from<AbstractObjectContent> Row>
std::shared_ptr<Row> Dummy(int randomId) {
    const auto row = std::make_shared<Row>();
    // Two random rows may get the same id.
    row->DbId = randomId > 0 ? randomId : engine::Random::Int(1, 100000);
    const std::string number = std::to_string(row->DbId);
    // Tests for exactly HierarchyIO: a class derived from it would take the other branch and get
    // names instead of bone and muscle ids.
    if constexpr (std::is_same_v<Row, HierarchyIO>) {
        row->BoneId = "BoneId " + number;
        row->MuscleId = "MuscleId " + number;
    } else {
        row->SetModelObjectId("My ObjectId " + number);
        row->SetEnglish("Your English " + number);
        row->SetLatin("Her Latin " + number);
    }
    // Bone parts get their text as PartDescription, other rows as GeneralDescription.
    constexpr bool IsOfBone = std::derived_from<Row, SkeletalPartHierarchy>;
    row->SetText(IsOfBone ? ContentText::PartDescription : ContentText::GeneralDescription, "Lorem ipsum description");
    return row;
}

}  // namespace atlas
