/*
 * Finds rows by their content and builds the changed rows from which a new tree is made.
 * WithAncestorsExpanded climbs from a row to the root and creates each ancestor again, while the
 * siblings on the way are taken over. WithDescription goes one level down instead and puts a text
 * row in front of the children.
 */
#include "pages/trees/TableModel.h"

#include "pages/trees/TableNodeCellView.h"

namespace atlas {

using VisibleState = TreeNode::VisibleState;

std::optional<int> TableModel::IndexOf(const AbstractObjectContent& content) const {
    for (int index = 0; index < Count(); ++index)
        if (RowAt(index).EqualsContent(&content)) return index;
    return std::nullopt;
}

TreePtr<TreeNode> TableModel::WithAncestorsExpanded(TreeNode& row) {
    TreePtr<TreeNode> reached = &row, before = &row;
    for (TreePtr<TreeNode> above = row.Parent(); above; above = above->Parent()) {
        const bool isRoot = !above->Parent();
        TreeNodeList children = above->Children();
        // At first both pointers are the row itself, so nothing changes; from the second round on,
        // the old ancestor gives way to its new copy.
        std::ranges::replace(children, before.get(), reached.get());
        reached = above->CreateInstance({above->Content(), isRoot ? above->State : VisibleState::Expanded,
                                         above->CellSize, isRoot ? above->GlobalId : "", std::move(children)});
        // The old ancestor is not among these children, so its own parent link still leads the
        // loop upwards.
        for (TreeNode* child : reached->Children()) child->SetParent(reached.get());
        before = above;
    }
    return &row;
}

TreePtr<TreeNode> TableModel::WithDescription(TreeNode& row, TableNodeCellView& cellView) {
    constexpr float descriptionWidth = 520;
    const std::string text = row.GetDescription();
    if (text.empty()) return &row;
    const int height = static_cast<int>(std::lround(cellView.GetDescriptionHeight(text, descriptionWidth)));
    const TreePtr<TreeNode> description =
        row.CreateInstance({row.Content(), VisibleState::Description, height, row.GlobalId, {}, row.Parent()});
    TreeNodeList children{description.get()};
    // An earlier description is dropped, so that a row opened twice has just one.
    for (TreeNode* child : row.Children())
        if (child->State != VisibleState::Description) children.push_back(child);
    return row.ChangeChildren(std::move(children), true);
}

}  // namespace atlas
