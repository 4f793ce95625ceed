// The row model of the tables of one class of trees: the parts of a bone, attachments, the groups of a body system.
// Whatever answers with places has replaced the tree by then.
#pragma once

#include "content/rows/SkeletalPartHierarchy.h"
#include "content/trees/TreeHelper.h"
#include "engine/base/Log.h"
#include "pages/trees/TableModel.h"

namespace atlas {

template <class TTree, class TNode>
class TableModelHelper final : public TableModel {
public:
    using CoverType = SkeletalPartHierarchy::CoverType;
    using VisibleState = TreeNode::VisibleState;
    using Rows = std::vector<TreePtr<TNode>>;
    using TreePointer = std::shared_ptr<TTree>;

    explicit TableModelHelper(CoverType coverType = CoverType::All) : _coverType(coverType) {}

    CoverType GetCoverType() const { return _coverType; }        // the kind of parts of bones that the table lists
    const TreePointer& GetTreeWrapper() const { return _tree; }  // without rows before the first set-up
    // Of the present tree: copy what has to outlast a change.
    const Rows& CellModels() const { return _tree->FlattenedList(); }
    TreePtr<TNode> FindByContent(const IBaseContentUnit& content) const {
        return _tree->Find(content, ContentUnitCompareType::EqualsContent);
    }
    bool IsRoot(const TNode& node) const { return _tree->IsRoot(node); }

    int Count() const override { return static_cast<int>(CellModels().size()); }
    TNode& RowAt(int index) const override { return *CellModels().at(static_cast<std::size_t>(index)); }
    bool IsFullyExpanded() const override { return _tree->IsFullExpanded(); }
    TNode* FindRow(const IBaseContentUnit& content) const override { return FindByContent(content).get(); }

    // --- new rows ---
    void Setup(int cellSize, const std::optional<ContentList>& contents, bool isFullyExpanded,
               const IBaseContentUnit* selected, bool sortAlphabetically) override {
        if (!contents) return engine::LogError("no content parts parts!");
        const Rows nodes = SetupModel(cellSize, *contents);
        if (!OpenBranch(nodes, selected, isFullyExpanded, sortAlphabetically))
            _tree = std::make_shared<TTree>(nodes, isFullyExpanded, sortAlphabetically);
    }
    // Ready rows are all listed, unless there is a branch to open.
    void Setup(const Rows& nodes, bool isFullyExpanded, const IBaseContentUnit* selected, bool sortAlphabetically) {
        if (!OpenBranch(nodes, selected, isFullyExpanded, sortAlphabetically))
            _tree = std::make_shared<TTree>(nodes, true, sortAlphabetically);
    }
    static Rows SetupModel(int cellSize, const ContentList& contents) {
        Rows nodes;
        for (const ContentPtr& content : contents) nodes.push_back(CreateCellModel(cellSize, content));
        return nodes;
    }
    static TreePtr<TNode> CreateCellModel(int cellSize, ContentPtr content,
                                          VisibleState state = VisibleState::Default) {
        return TTree::CreateNewNode(std::move(content), state, cellSize);
    }
    // Null when no row stands for the structure of `selected`.
    static TreePointer CreateTreeWithExpandedBranch(const Rows& nodes, const IBaseContentUnit& selected,
                                                    bool isFullyExpanded, bool sortAlphabetically) {
        const TreePtr<TNode> found =
            TTree(nodes, true, sortAlphabetically).Find(selected, ContentUnitCompareType::EqualsModelObjectId);
        return found ? TreeAround(*WithAncestorsExpanded(*found), isFullyExpanded, sortAlphabetically) : nullptr;
    }

    // --- changes ---
    std::set<int> ExpandDescription(TableNodeCellView* cellView, TreeNode& row, bool isFullyExpanded,
                                    bool sortAlphabetically) override {
        TreePtr<TreeNode> open = row.ChangeState(VisibleState::Expanded, false);
        if (cellView && _tree->ShowExpandedDescription()) open = WithDescription(*open, *cellView);
        return ChangeTreeByInserting(TreeAround(*open, isFullyExpanded, sortAlphabetically), {Typed(*open)});
    }
    std::set<int> Compress(TreeNode& row, bool sortAlphabetically) override {
        const TreePtr<TreeNode> closed = row.ChangeState(VisibleState::Default, false);
        return ChangeTo(TreeAround(*closed, false, sortAlphabetically), {Typed(row)}).removed;
    }
    // Closes every open row; gives the places of the rows that go.
    std::set<int> RemoveAllDescriptionsAndChangeStateToDefault() {
        auto collapsed = Helper::RemoveAllDescriptionsAndChangeStateToDefaultOut(_tree);
        Rows changed = std::move(collapsed.changedOld);
        changed.insert(changed.end(), collapsed.changedNew.begin(), collapsed.changedNew.end());
        return ChangeTo(std::move(collapsed.tree), changed).removed;
    }
    // The places of the rows that only the new tree has.
    std::set<int> ChangeTreeByInserting(TreePointer newTree, const Rows& ignored = {}) {
        return ChangeTo(std::move(newTree), ignored).added;
    }
    // The places in the new tree of the rows that the present one lacks once `rowsToRemove` are gone from it.
    std::set<int> ChangeTreeByRemoving(TreePointer newTree, const Rows& rowsToRemove, const Rows& ignored) {
        const TreePointer before = std::exchange(_tree, std::move(newTree));
        return Helper::DeltaIndices(*_tree, *before, rowsToRemove, ignored).removed;
    }

private:
    using Helper = TreeHelper<TTree, TNode>;

    static TNode* Typed(TreeNode& row) { return &dynamic_cast<TNode&>(row); }
    static TreePointer TreeAround(TreeNode& row, bool isFullyExpanded, bool sortAlphabetically) {
        return TTree::template CreateWithTopRootFrom<TTree>(*Typed(row), isFullyExpanded, sortAlphabetically);
    }
    bool OpenBranch(const Rows& nodes, const IBaseContentUnit* selected, bool isFullyExpanded,
                    bool sortAlphabetically) {
        if (!selected) return false;
        const TreePointer tree = CreateTreeWithExpandedBranch(nodes, *selected, isFullyExpanded, sortAlphabetically);
        if (tree) _tree = tree;
        return tree != nullptr;
    }
    RowDelta ChangeTo(TreePointer newTree, const Rows& ignored) {
        const TreePointer before = std::exchange(_tree, std::move(newTree));
        return Helper::DeltaIndices(*before, *_tree, {}, ignored);
    }

    CoverType _coverType;
    TreePointer _tree = std::make_shared<TTree>(Rows(), false, false);
};

}  // namespace atlas
