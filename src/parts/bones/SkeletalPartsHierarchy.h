// The parts of a bone as a numbered outline, and the plain cell for a row of it. The page lists them flat instead.
#pragma once

#include <map>

#include "content/rows/SkeletalPartHierarchy.h"
#include "engine/ui/ImageView.h"
#include "engine/ui/Label.h"
#include "ui/lists/TableViewCell.h"

namespace atlas {

struct SkeletalHierarchyTreeNode {
    SkeletalPartPtr part;
    const SkeletalHierarchyTreeNode* parent = nullptr;
};

namespace SkeletalPartsHierarchyBuilder {

using Nodes = std::vector<const SkeletalHierarchyTreeNode*>;

// The children of the parent by their keys, each followed by its own.
Nodes flattenTree(const Nodes& nodes, const SkeletalHierarchyTreeNode* parent);
// By the name that other rows call them; the first one wins.
std::map<std::string, const SkeletalHierarchyTreeNode*> GetMapping(const Nodes& nodes);
bool IsParent(const SkeletalPartHierarchy& parent, const SkeletalPartHierarchy& child);

}  // namespace SkeletalPartsHierarchyBuilder

class SkeletalPartsCell : public TableViewCell {
public:
    engine::Ref<engine::Label> title;
    engine::Ref<engine::Label> latinTitle;
    engine::Ref<engine::ImageView> partImageColor;
    float treeDepthPadding = 3;

    void Render(const SkeletalPartHierarchy& part, bool isSelected);

    BOOST_DESCRIBE_CLASS(SkeletalPartsCell, (TableViewCell), (title, latinTitle, partImageColor, treeDepthPadding), (),
                         ())
};

}  // namespace atlas
