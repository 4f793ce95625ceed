// Whether a row of a content tree is a group, a sub group or a structure, and how deep it is indented.
#pragma once

#include "content/trees/TreeNode.h"

namespace atlas {

struct RowKinds {
    // What is absent counts as a group.
    static bool IsGroup(const TreeNode* node);
    static bool IsGroup(const AbstractObjectContent* content);
    // Unless their cell type says so, only joints have sub groups.
    static bool IsSubGroup(const TreeNode* node, bool ignoreModelObjectId);
    static bool IsSubGroup(const AbstractObjectContent* content, bool ignoreModelObjectId);
    // It stands high in its tree, or has children.
    static bool IsGroupObject(const TreeNode* node, int referenceDepth);
    static bool IsConnective(const AbstractObjectContent* content);
    static int IndentationDepth(const TreeNode* node, int minimumSubGroupDepth);
};

}  // namespace atlas
