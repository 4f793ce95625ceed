/*
 * Reads the numbers of joint rows without their marks and prints those rows for debugging.
 */
#include "content/trees/GroupTrees.h"

#include "engine/base/Log.h"

namespace atlas {

// The inner call strips the marks, the outer one the blanks they enclosed: "@ 1.2 @" gives "1.2".
std::string ConnectiveJointNode::CustomHierarchy() const {
    return engine::Trim(engine::Trim(RawCustomHierarchy(), '@'));
}

std::string ConnectiveJointNode::ToDebugString() const {
    const ConnectiveObjectContent* row = ContentObject();
    if (!row) return TreeNode::ToDebugString();
    return engine::Format("{0}. {1} : {2} : {3} : {4} : {5}", row->CustomHierarchy, row->DbId, row->MainGroup,
                          row->SubGroup, row->Parent, row->ModelObjectId());
}

}  // namespace atlas
