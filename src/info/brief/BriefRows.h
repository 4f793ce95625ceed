// The rows of the brief page for one row of a tree: its group or its own description, notes, and the book's button.
#pragma once

#include "pages/rows/LearningRows.h"

namespace atlas {

class LearningCell;

class BriefRows {
public:
    // The cell lays out the descriptions. `isChosen`: the user has chosen this row, and not a structure.
    static LearningCellModels Of(const RowSystem& system, const LearningCell& cell, TreeNode& node, bool isChosen);

private:
    BriefRows(const RowSystem& system, const LearningCell& cell, TreeNode& node);

    TreeNode& ListedGroup() const;
    void AddGroupObject(TreeNode& rootNode);
    void AddSelectedContentGroupObject();
    void AddMembers(const LearningRows::Nodes& nodes);
    void AddMainGroup(TreeNode& node);
    void AddNotes(const LearningRows::Nodes& nodes, bool addMainSub);
    void AddNode(const TreePtr<TreeNode>& node, int depthOffset, bool hideHierarchy);

    // Rows of their own, which stand beside the node.
    void AddGroupDescription(const TreeNode& node, const AbstractObjectContent* group);
    void AddOwnDescription(const TreeNode& node);
    void AddBeside(const TreeNode& node, std::string name, std::string description, CellTypeEnum cellType);
    std::string SentenceOf(const AbstractObjectContent* content) const;

    const RowSystem& _system;
    const LearningCell& _cell;
    TreeNode& _highlightNode;
    const bool _addsMainGroup;  // muscles and joints
    LearningCellModels _rows;
};

}  // namespace atlas
