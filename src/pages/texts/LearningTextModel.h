// One long learning text as a view shows it: the text, the tree rows of its entries in text order, and, once laid out,
// where each entry lies.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "content/trees/TreeNode.h"
#include "state/LearningPanelState.h"

namespace atlas {

// From an entry's anchor line to the next one's; measured from the top of the text, growing upwards.
struct LearningTextNode {
    int StartPositionY = 0;
    int EndPositionY = 0;
    bool operator==(const LearningTextNode&) const = default;
};

class LearningTextModel {
public:
    using Node = TreePtr<TreeNode>;

    LearningTextModel(std::string text, std::vector<Node> listNodes)
        : Text(std::move(text)), ListNodes(std::move(listNodes)) {}

    std::string Text;
    std::vector<Node> ListNodes;
    // One less than there are anchors: the last entry has none and is never found by its place.
    std::vector<LearningTextNode> TextNodes;

    // The entry that begins next below this distance from the top; -1 without any.
    int FindIndex(int textPosition) const;
    std::optional<std::pair<Node, LearningTextNode>> FindLearningTreeNode(int positionInText) const;

    // Whether a new selection still belongs to the learning content on the screen.
    static bool IsSameLearningTextModel(const LearningPanelState& oldState, const LearningPanelState& newState);
    static bool IsSameLearningTextModel(const ModelObject* a, const ModelObject* b);
};

}  // namespace atlas
