// The rows of a table that shows a tree, whatever their class. Every change makes a new tree, and answers with the
// places of the rows that come or go, so that the table can move exactly those. TableModelHelper is the model of one
// class.
#pragma once

#include <optional>
#include <set>

#include "content/trees/TreeNode.h"

namespace atlas {

class TableNodeCellView;

class TableModel {
public:
    virtual ~TableModel() = default;

    // One row for each content, with the branch down to `selected` open. Without contents the rows stay.
    virtual void Setup(int cellSize, const std::optional<ContentList>& contents, bool isFullyExpanded,
                       const IBaseContentUnit* selected, bool sortAlphabetically) = 0;

    // --- the rows that are listed ---
    virtual int Count() const = 0;
    virtual TreeNode& RowAt(int index) const = 0;
    std::optional<int> IndexOf(const AbstractObjectContent& content) const;  // the first one
    virtual bool IsFullyExpanded() const = 0;
    // Also below closed rows; null when there is none.
    virtual TreeNode* FindRow(const IBaseContentUnit& content) const = 0;

    // --- changes ---
    // Opens a row; gives the places of its description, which the cell measures, and of its children.
    virtual std::set<int> ExpandDescription(TableNodeCellView* cellView, TreeNode& row, bool isFullyExpanded,
                                            bool sortAlphabetically) = 0;
    // Closes a row; gives the places of the rows that were listed below it.
    virtual std::set<int> Compress(TreeNode& row, bool sortAlphabetically) = 0;

protected:
    // These give a row of the changed tree.
    static TreePtr<TreeNode> WithAncestorsExpanded(TreeNode& row);
    static TreePtr<TreeNode> WithDescription(TreeNode& row, TableNodeCellView& cellView);
};

}  // namespace atlas
