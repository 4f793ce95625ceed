// The trees of groups and structures of each body system, and the rows of which they are made. Panels choose what to do
// by these classes.
#pragma once

#include "content/rows/ObjectContents.h"
#include "content/trees/TreeWrapper.h"

namespace atlas {

template <class Tree, class Node, BodySystemsType System>
class GroupTreeOf : public TreeWrapper<Node> {
public:
    using typename TreeWrapper<Node>::Rows;

    explicit GroupTreeOf(const Rows& sourceParts = {}, bool isFullExpanded = false,
                         bool sortFlattenAlphabetically = false)
        : TreeWrapper<Node>(sourceParts, {.isFullExpanded = isFullExpanded,
                                          .sortFlattenListAlphabetically = sortFlattenAlphabetically,
                                          .showExpandedDescription = false,
                                          .opensDeeperGroups = true}) {}

    // A tree without rows, to call GetTree on.
    static const Tree& Empty() {
        static const Tree empty;
        return empty;
    }

    std::shared_ptr<TreeWrapper<Node>> CreateInstance(const Rows& sourceParts, bool isFullExpanded) const override {
        return std::make_shared<Tree>(sourceParts, isFullExpanded);
    }
    BodySystemsType BodySystemType() const override { return System; }
};

#define GROUP_TREE(Node, Tree, Content, System)                            \
    class Node : public TreeNodeOf<Node, Content> {                        \
    public:                                                                \
        using TreeNodeOf::TreeNodeOf;                                      \
    };                                                                     \
    class Tree : public GroupTreeOf<Tree, Node, BodySystemsType::System> { \
    public:                                                                \
        using GroupTreeOf::GroupTreeOf;                                    \
    }

GROUP_TREE(ArterialTreeNode, ArterialGroupTree, ArterialObjectContent, Arterial);
GROUP_TREE(CNSTreeNode, CNSGroupTree, CNSObjectContent, CNS);
GROUP_TREE(DigestiveTreeNode, DigestiveGroupTree, DigestiveObjectContent, Digestive);
GROUP_TREE(EndocrynTreeNode, EndocrynGroupTree, EndocrynObjectContent, Endocryn);
GROUP_TREE(GeneralTreeNode, GeneralGroupTree, GeneralAnatomyObjectContent, GeneralAnatomy);
GROUP_TREE(MuscleTreeNode, MuscleGroupTree, MuscularObjectContent, Muscular);
GROUP_TREE(NervousTreeNode, NervousGroupTree, NervousObjectContent, Nervous);
GROUP_TREE(RespiratoryTreeNode, RespiratoryGroupTree, RespiratoryObjectContent, Respiratory);
GROUP_TREE(UrogenitalTreeNode, UrogenitalGroupTree, UrogenitalObjectContent, Urogenital);
GROUP_TREE(VenousTreeNode, VenousGroupTree, VenousObjectContent, Venous);

#undef GROUP_TREE

// The numbers of joints may stand between "@", which marks rows that only explain.
class ConnectiveJointNode : public TreeNodeOf<ConnectiveJointNode, ConnectiveObjectContent> {
public:
    using TreeNodeOf::TreeNodeOf;
    std::string CustomHierarchy() const override;
    std::string RawCustomHierarchy() const override { return TreeNode::CustomHierarchy(); }
    std::string ToDebugString() const override;
};
class ConnectiveJointTree : public GroupTreeOf<ConnectiveJointTree, ConnectiveJointNode, BodySystemsType::Connective> {
public:
    using GroupTreeOf::GroupTreeOf;
};

// A whole bone, in lists that are no trees.
class SkeletalTreeNode : public TreeNodeOf<SkeletalTreeNode, SkeletalObjectContent> {
public:
    using TreeNodeOf::TreeNodeOf;
};

// Structures of all systems side by side. Their rows may be those of their own systems.
class RelatedTreeNode : public TreeNodeOf<RelatedTreeNode, AbstractObjectContent, TreeNode> {
public:
    using TreeNodeOf::TreeNodeOf;
};

}  // namespace atlas
