// The classes of content, rows and trees that belong together: one line for each body system that has lists.
#pragma once

#include <memory>
#include <typeinfo>

#include "content/trees/TreeWrapper.h"

namespace atlas {

class ModelObject;

struct RowSystem {
    BodySystemsType type;
    const std::type_info* contentClass;  // of its rows; for bones that of the bones' table
    bool (*holds)(const AbstractObjectContent* content);
    bool (*grows)(const ITreeWrapper* tree);
    ContentPtr (*emptyContent)();
    TreePtr<TreeNode> (*createNode)(ContentPtr content, TreeNode::VisibleState state, int cellSize);
    const ITreeWrapper& (*emptyTree)();  // to call GetTree on
    // In the order of the hierarchy.
    std::shared_ptr<ITreeWrapper> (*makeTree)(const ContentList& rows, bool isFullExpanded);
};

// Each gives null for what has no lists. A whole bone's own content has none: its rows are those of the bones' table.
const RowSystem* RowSystemOf(BodySystemsType type);
const RowSystem* RowSystemOf(const AbstractObjectContent* content);
const RowSystem* RowSystemOf(const ITreeWrapper* tree);

// The one whose chapters speak of the structure, null for what has none, such as the skin.
const RowSystem* ChapterSystemOf(const ModelObject& structure);

}  // namespace atlas
