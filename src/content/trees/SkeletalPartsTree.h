// Trees of bones: the groups to which a bone belongs, the parts of one bone, and one tree of all rows.
#pragma once

#include "content/rows/SkeletalPartHierarchy.h"
#include "content/trees/TreeWrapper.h"

namespace atlas {

class SkeletalPartsNode : public TreeNodeOf<SkeletalPartsNode, SkeletalPartHierarchy> {
public:
    using TreeNodeOf::TreeNodeOf;

    // Whether the row reacts to taps. A changed copy does, and the row that it was copied from does again.
    bool Clickable() const { return _clickable; }
    void SetClickable(bool clickable) { _clickable = clickable; }

    std::string GetOptimizedParentId() const override;
    std::string GetDescription() const override;
    std::string ToDebugString() const override;
    void DebugPrint(std::string_view suffix) const;
    TreePtr<TreeNode> CreateInstance(Parts parts) const override;

protected:
    std::size_t ContentHash() const override;

private:
    mutable bool _clickable = true;
};

class SkeletalPartsTree : public TreeWrapper<SkeletalPartsNode> {
public:
    using CoverType = SkeletalPartHierarchy::CoverType;

    explicit SkeletalPartsTree(const Rows& nodes = {}, bool isFullExpanded = true,
                               bool sortFlattenListAlphabetically = true, bool showExpandedDescription = true)
        : TreeWrapper(nodes, {isFullExpanded, sortFlattenListAlphabetically, showExpandedDescription}) {}
    static const SkeletalPartsTree& Empty();

    TreePtr<SkeletalPartsNode> CreateNode(ContentPtr content, VisibleState state, int cellSize) const override;
    std::shared_ptr<TreeWrapper> CreateInstance(const Rows& sourceParts, bool isFullExpanded) const override {
        return std::make_shared<SkeletalPartsTree>(sourceParts, isFullExpanded);
    }
    BodySystemsType BodySystemType() const override { return BodySystemsType::Skeletal; }

    static SkeletalPartPtr GetBone(std::string_view modelObjectId);
    static SkeletalPartList GetMainGroups();

    // The bones and groups of a bone's main group; only those of its sub group unless that is ignored.
    static std::shared_ptr<SkeletalPartsTree> GetTreeForModelObject(const IModelObject& modelObject,
                                                                    bool ignoreSubGroup);
    static SkeletalPartList GetSkeletalPartsForTree(const IModelObject& modelObject, bool ignoreSubGroup);
    // The parts of a bone that are learnt.
    static std::shared_ptr<SkeletalPartsTree> GetPartsTree(const IModelObject& modelObject, CoverType coverType);
    // Of one kind, by name; or of all kinds (All, Landmark), in the order of the table. With Visibility::None also
    // those that no list shows.
    static SkeletalPartList GetSkeletalParts(const IModelObject& modelObject, CoverType coverType,
                                             Visibility visibility);
    // The rows that the user finds, on the page of a bone's parts, on the bone and in the search: whoever may take a
    // row off the list still finds it there.
    static atlas::Visibility Listed();
    static bool ListsAny(const IModelObject& bone, CoverType kind);

    // The tree of all rows is made once, best before the user can wait for it.
    static void CashFullTree();
    // The row's id in that tree, and the structures of all rows below it.
    static std::vector<std::string> GetAllModelsInHierarchy(const SkeletalPartHierarchy& part);
};

}  // namespace atlas
