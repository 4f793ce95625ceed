// One row of a list of structures: a row of a content tree, the structure that it stands for, and how it is shown.
// It keeps its tree alive.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "content/trees/TreeNode.h"
#include "state/ModelObjects.h"

namespace atlas {

using CellTypeEnum = AbstractObjectContent::CellTypeEnum;

struct RowFlags {
    bool IsOverview = false;  // compact, without description
    bool IsHighlighted = false;
    bool IsListObjectsTitle = false;
    bool UseOverviewGroupBackground = false;
    int DepthOffset = 0;  // levels of indentation that are left out
    bool HideHirarchy = false;
    bool Hidden = false;                            // its list leaves it out
    bool IsToggle = false;                          // opens and closes its children
    CellTypeEnum CellType = CellTypeEnum::Unknown;  // Unknown: the cell decides
    std::string Tag;
    bool Colorized = false;
};

class LearningCellModel : public RowFlags {
public:
    LearningCellModel(ModelObjectPtr modelObject, TreePtr<atlas::TreeNode> treeNode, RowFlags flags);
    // The button of the companion book.
    explicit LearningCellModel(bool isTabreloButton) : isTabrelo(isTabreloButton) {}

    const bool isTabrelo = false;
    const TreePtr<atlas::TreeNode> TreeNode;
    const ModelObjectPtr ModelObject;  // may be none
    // Rows with the same one have the same height. Empty for the book's button.
    const std::string Identifier;
    bool ForceHighlight = false;  // looks like a row with a structure, also without one
    bool Toggled = false;

    AbstractObjectContent* Content() const { return TreeNode ? TreeNode->Content().get() : nullptr; }
    void SetColorized(bool colorized) { Colorized = colorized; }
    void SetHidden(bool hidden) { Hidden = hidden; }

private:
    std::string MakeIdentifier() const;
};

using LearningCellModelPtr = std::shared_ptr<LearningCellModel>;
using LearningCellModels = std::vector<LearningCellModelPtr>;

namespace LearningHelper {
// Its structure is the first that the content names.
LearningCellModelPtr CreateLearningCellModel(TreePtr<TreeNode> treeNode, RowFlags flags = {});
}  // namespace LearningHelper

}  // namespace atlas
