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
    TreePtr<TreeNode> reached = &row;
    while (reached->Parent() && reached->Parent()->Parent())
        reached = reached->Parent()->ChangeState(VisibleState::Expanded, false);
    return reached;
}

TreePtr<TreeNode> TableModel::WithDescription(TreeNode& row, TableNodeCellView& cellView) {
    constexpr float descriptionWidth = 520;
    const std::string text = row.GetDescription();
    if (text.empty()) return &row;
    const int height = static_cast<int>(std::lround(cellView.GetDescriptionHeight(text, descriptionWidth)));
    const TreePtr<TreeNode> description =
        row.CreateInstance({row.Content(), VisibleState::Description, height, row.GlobalId, {}, row.Parent()});
    TreeNodeList children{description.get()};
    for (TreeNode* child : row.Children())
        if (child->State != VisibleState::Description) children.push_back(child);
    return row.ChangeChildren(std::move(children), true);
}

}  // namespace atlas
