// Collapses the open rows of a tree, and tells which rows a table must take out and put in to go from one version of a
// tree to the next.
#pragma once

#include <set>

#include "content/trees/TreeWrapper.h"

namespace atlas {

struct RowDelta {
    std::set<int> removed;  // places in the old list
    std::set<int> added;    // places in the new list
};
// A row that changed its state counts as removed and added, unless it is `ignored`: then it stays in its place.
RowDelta DeltaOfRows(const TreeNodeList& oldRows, const TreeNodeList& newRows, const TreeNodeList& rowsToRemove,
                     const TreeNodeList& ignored);

template <class Tree, class Node>
struct TreeHelper {
    using TreePointer = std::shared_ptr<Tree>;
    using Rows = std::vector<TreePtr<Node>>;

    struct Collapsed {
        TreePointer tree;
        Rows removedDescriptions;
        Rows changedOld;  // the collapsed rows, before and after
        Rows changedNew;
    };

    // Closes a row and drops its description.
    static Collapsed RemoveAllDescriptionsAndChangeStateToDefault(const TreePointer& tree, Node& row) {
        return Collapse(tree, {&row});
    }
    // The same for all open rows of the tree's list. Without any, the tree stays.
    static Collapsed RemoveAllDescriptionsAndChangeStateToDefaultOut(const TreePointer& tree) {
        Rows open;
        for (const TreePtr<Node>& row : tree->FlattenedList())
            if (row->State == TreeNode::VisibleState::Expanded) open.push_back(row);
        return Collapse(tree, open);
    }

    static RowDelta DeltaIndices(const Tree& oldTree, const Tree& newTree, const Rows& rowsToRemove = {},
                                 const Rows& ignored = {}) {
        return DeltaOfRows(PlainRows(oldTree.FlattenedList()), PlainRows(newTree.FlattenedList()),
                           PlainRows(rowsToRemove), PlainRows(ignored));
    }

private:
    // Each change builds on the one before it, which has replaced the rows above the changed one.
    static Collapsed Collapse(const TreePointer& tree, const Rows& rows) {
        Collapsed result{tree, {}, rows, {}};
        for (const TreePtr<Node>& listed : rows) {
            TreeNode* row = result.changedNew.empty() ? listed.get() : result.changedNew.back()->FindInTree(*listed);
            if (!row) continue;
            TreeNodeList rest;
            for (TreeNode* child : row->Children()) {
                if (child->State == TreeNode::VisibleState::Description)
                    result.removedDescriptions.emplace_back(static_cast<Node*>(child));
                else
                    rest.push_back(child);
            }
            const auto closed = row->Change(TreeNode::VisibleState::Default, std::move(rest), row->Parent(), false);
            result.changedNew.emplace_back(static_cast<Node*>(closed.get()));
        }
        if (!rows.empty())
            result.tree = TreeWrapper<Node>::template CreateWithTopRootFrom<Tree>(
                *result.changedNew.back(), tree->IsFullExpanded(), tree->SortFlattenListAlphabetically());
        return result;
    }
};

}  // namespace atlas
