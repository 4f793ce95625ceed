// Makes the rows of the lists that tell about a group of structures. Knows no panel.
#pragma once

#include <map>
#include <set>
#include <string>

#include "pages/rows/LearningCellModel.h"
#include "pages/rows/RowSystems.h"

namespace atlas::LearningRows {

using Nodes = std::vector<TreePtr<TreeNode>>;
using Ids = std::set<std::string>;
constexpr int DefaultSize = -1;

// A row of the content's own system, without relatives; none, and an error in the log, for content without lists.
TreePtr<TreeNode> CreateTreeNode(const ContentPtr& contentObject,
                                 TreeNode::VisibleState visibleState = TreeNode::VisibleState::Default,
                                 int defaultSize = DefaultSize);

// --- single rows ---
// With the children of the node, where one is given. None, and an error, unless there is exactly one such group.
LearningCellModelPtr GetMainGroupCellModel(const RowSystem& system, std::string_view mainGroup,
                                           const TreeNode* childrenOf = nullptr);
LearningCellModelPtr GetTitleCellModel(const RowSystem& system, const engine::OptionalText& title);
LearningCellModelPtr GetMainListObjectsCellModel(const RowSystem& system);
LearningCellModelPtr GetDescriptionCellModel(const RowSystem& system);
// A heading for a joint's row that is a sub group and a structure at once.
LearningCellModelPtr GetSubGroupForButton(const RowSystem& system, const TreeNode& node);

// --- what the nodes have to say together; none where that is nothing ---
// With `addMainSub`, the texts of their main group and sub group come first, where a node's tags ask for them.
ContentPtr CreateClinicalNotesContent(const Nodes& nodes, bool addMainSub);
ContentPtr CreateGeneralDescriptionContent(const Nodes& nodes, bool addMainSub);
ContentPtr GetClinicalObjectContent(const RowSystem& system, std::string text);
ContentPtr GetGeneralDescriptionObjectContent(const RowSystem& system, std::string text);
LearningCellModelPtr CreateClinicalNoteCellModel(const Nodes& nodes, bool addMainSub);
// On the brief page, the cell decides what kind of row that of muscles and bones is.
enum class Page { Learning, Brief };
LearningCellModelPtr CreateGeneralDescriptionCellModel(const Nodes& nodes, bool addMainSub, Page page = Page::Learning);
// The rows of the groups above these nodes, where a node's tags ask for their texts; each may be none.
struct AskedGroups {
    ContentPtr mainGroup, subGroup;
};
AskedGroups GroupsAskedFor(const Nodes& nodes);

// --- whole learning lists ---
// The tree to learn a structure by. Bones take it from the structure, all others from the content.
std::shared_ptr<ITreeWrapper> GetLearningTree(const RowSystem& system, const AbstractObjectContent& content,
                                              const ModelObject& modelObject);
// Main group; except for joints, the overview between the two titles; every node; notes; general description.
LearningCellModels GetCellModels(const RowSystem& system, const ITreeWrapper* tree, const Ids& selectedIds);
// The first row of each structure's id.
std::map<std::string, LearningCellModelPtr> MapModelObjectIds(const LearningCellModels& rows);

// --- questions ---
Ids NormalizedIds(const ModelObjectList& objects);
// Its structure is selected, or those of all its children.
bool IsHighlighted(const TreeNode& treeNode, const Ids& selectedObjectsIds);
Nodes GetFlatSubtree(TreeNode& node);  // the node first
Nodes GetAllChildrenRecursivelyWithModelObject(const TreeNode& node);
// The structure itself, or its counterpart on the side of the other one, if that has a side. None where there is no such.
ModelObjectPtr OnSideOf(const ModelObjectPtr& structure, const ModelObject& other);
std::string MirroredIdOf(const ModelObject& structure);
ModelObjectPtr OtherSideOf(const ModelObject& structure);  // none for what has no counterpart
// Adds the ids of what the content wants to be shown with the structure; of their copies `forClone`.
void GetRelatedObjects(const ModelObject& modelObject, Ids& result, bool forClone);
ModelObjectPtr GetRelatedObject(std::string_view relatedObjectId, bool isCloned);
ModelObjectPtr FindModelObjectInVisible(const LearningCellModel& cellModel, const ModelObjectList& visibleModelObjects);
// Of those that fit, such as both sides of a pair. None where none fits.
ModelObjectPtr SelectedOrFirst(const ModelObjectList& objects, const std::function<bool(const ModelObject&)>& fits);

}  // namespace atlas::LearningRows
