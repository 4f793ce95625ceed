/*
 * Sorts rows of a content tree into groups, sub groups and structures, and measures how far they
 * are indented. The node versions let OverrideCellType decide and otherwise ask the content
 * versions, which let CellType decide and only then judge by keys, ids and texts. IndentationDepth
 * uses these answers while it walks up the parents, so a change to them also moves rows.
 */
#include "pages/rows/RowKinds.h"

#include "content/rows/SkeletalPartHierarchy.h"

namespace atlas {

using enum AbstractObjectContent::CellTypeEnum;

namespace {

bool IsType5(const TreeNode& node) {
    return node.OverrideCellType == Type5 || (node.Content() && node.Content()->CellType == Type5);
}

}  // namespace

bool RowKinds::IsConnective(const AbstractObjectContent* content) {
    return dynamic_cast<const ConnectiveObjectContent*>(content) != nullptr;
}

bool RowKinds::IsGroup(const TreeNode* node) {
    if (!node) return true;
    return node->OverrideCellType == Unknown ? IsGroup(node->Content().get()) : node->OverrideCellType == Group;
}

bool RowKinds::IsGroup(const AbstractObjectContent* content) {
    if (!content) return true;
    if (content->CellType != Unknown) return content->CellType == Group;
    // A key that is not a number rules out a group, whatever the texts say.
    if (!content->CustomHierarchy.empty() && !engine::ParseInt(content->CustomHierarchy)) return false;
    if (const auto* muscle = dynamic_cast<const MuscularObjectContent*>(content))
        return muscle->DescriptionOrigin().empty() && muscle->DescriptionInsertion().empty() &&
               muscle->DescriptionFunction().empty() && muscle->DescriptionInnervation().empty();
    if (!IsConnective(content) && !dynamic_cast<const SkeletalPartHierarchy*>(content)) return false;
    return content->ModelObjectId().empty() &&
           (content->CustomHierarchy.empty() || !content->GeneralDescription().empty());
}

bool RowKinds::IsSubGroup(const TreeNode* node, bool ignoreModelObjectId) {
    if (!node) return false;
    if (node->OverrideCellType != Unknown) return node->OverrideCellType == SubGroup;
    return IsSubGroup(node->Content().get(), ignoreModelObjectId);
}

bool RowKinds::IsSubGroup(const AbstractObjectContent* content, bool ignoreModelObjectId) {
    if (!content) return false;
    if (content->CellType != Unknown) return content->CellType == SubGroup;
    const std::string& key = content->CustomHierarchy;
    if (!IsConnective(content) || key.empty()) return false;
    // With ignoreModelObjectId, a joint that has a structure still counts if its key has no dot: 3
    // does, 3.1 does not.
    return content->ModelObjectId().empty() || (ignoreModelObjectId && key.find('.') == std::string::npos);
}

bool RowKinds::IsGroupObject(const TreeNode* node, int referenceDepth) {
    return node && (node->Depth() <= referenceDepth || !node->Children().empty());
}

int RowKinds::IndentationDepth(const TreeNode* node, int minimumSubGroupDepth) {
    // Rows other than joints count the steps up to the child of the nearest group and add that
    // child's depth beyond 3: a muscle at depth 5 right below a group gets 0 + 2.
    constexpr int FirstIndentedDepth = 3;
    int count = 0;
    for (; node && node->Parent(); node = node->Parent(), ++count) {
        const TreeNode* parent = node->Parent();
        if (IsConnective(node->Content().get())) {
            if (node->Content()->CellType == Type5) return count;
            // The sub group's own indentation is added, raised to the minimum: with a count of 0,
            // a minimum of 1 and a parent at 0, the result is 2.
            if (IsSubGroup(parent, false))
                return count + 1 + std::max(IndentationDepth(parent, minimumSubGroupDepth), minimumSubGroupDepth);
            if (IsType5(*parent)) return count + (IsSubGroup(node, false) ? minimumSubGroupDepth : 0);
        }
        if (IsGroup(parent)) return count + std::max(node->Depth() - FirstIndentedDepth, 0);
    }
    return count;
}

}  // namespace atlas
