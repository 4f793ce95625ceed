// The rows of a bone's chapter: the groups above it, its neighbours, the bone itself, and its parts.
#pragma once

#include "content/trees/SkeletalPartsTree.h"
#include "pages/rows/LearningRows.h"

namespace atlas::SkeletalRows {

using OpenGroups = std::set<std::string>;  // by their names

TreePtr<TreeNode> FindBone(const SkeletalPartsTree& hierarchy, const ModelObject& bone);  // may be none
// The groups above the bone are opened.
LearningCellModels Of(const SkeletalPartsTree& hierarchy, const ModelObject& bone, OpenGroups& open);

const SkeletalPartHierarchy& PartOf(const LearningCellModel& row);
bool IsDescriptionHeading(const LearningCellModel& row);

}  // namespace atlas::SkeletalRows
