/*
 * Builds the list of rows that the brief page shows for one tree node. Of makes a short-lived
 * BriefRows and picks the group to describe; the Add methods then append to the shared _rows in
 * display order, so the order of their calls is the order on the page. Descriptions are no nodes
 * of the tree, so AddBeside wraps them in fresh content first. For muscles and joints,
 * _addsMainGroup alters the choice of the group and adds rows for the main one.
 */
#include "info/brief/BriefRows.h"

#include "body/model/BodyModelManager.h"
#include "pages/rows/SystemCells.h"

namespace atlas {

using LearningHelper::CreateLearningCellModel;
using LearningRows::GetFlatSubtree;
using LearningRows::Nodes;

namespace {

// One child with a model object id is enough. Null is allowed, so a climb through the parents can
// end at the root.
bool ListsStructures(const TreeNode* group) {
    const auto isStructure = [](const TreeNode* node) {
        return node->Content() && !node->Content()->ModelObjectId().empty();
    };
    return group && group->Content() && std::any_of(group->Children().begin(), group->Children().end(), isStructure);
}

bool HeadsJoints(const TreeNode& node) {
    return !node.Children().empty() && RowKinds::IsSubGroup(node.Content().get(), false);
}

}  // namespace

BriefRows::BriefRows(const RowSystem& system, const LearningCell& cell, TreeNode& node)
    : _system(system),
      _cell(cell),
      _highlightNode(node),
      _addsMainGroup(system.type == BodySystemsType::Muscular || system.type == BodySystemsType::Connective) {}

LearningCellModels BriefRows::Of(const RowSystem& system, const LearningCell& cell, TreeNode& node, bool isChosen) {
    BriefRows list(system, cell, node);
    // Three cases: a node that is no group object shows the group it belongs to, a chosen one
    // whose id is not in the body shows its own text and notes, and the rest show their own
    // subtree.
    if (!RowKinds::IsGroupObject(&node, list._addsMainGroup ? 3 : 1))
        list.AddGroupObject(list.ListedGroup());
    else if (isChosen && !BodyModelManager::Instance().Exists(node.Content()->ModelObjectId()))
        list.AddSelectedContentGroupObject();
    else
        list.AddGroupObject(node);
    // Null rows go before the closing row is added, so the caller gets a list without nulls.
    std::erase(list._rows, nullptr);
    list._rows.push_back(std::make_shared<LearningCellModel>(true));
    // The move is needed: a member of a local is not moved by itself on return, and the rows would
    // be copied.
    return std::move(list._rows);
}

// The parent; for organs, vessels and nerves the highest of the groups above that list structures.
TreeNode& BriefRows::ListedGroup() const {
    TreeNode* group = _highlightNode.Parent();
    while (!_addsMainGroup && ListsStructures(group->Parent())) group = group->Parent();
    return *group;
}

void BriefRows::AddGroupObject(TreeNode& rootNode) {
    const Nodes nodes = GetFlatSubtree(rootNode);
    if (nodes.size() == 1)
        AddOwnDescription(rootNode);
    else
        AddMembers(nodes);
    if (_addsMainGroup) AddMainGroup(rootNode);
    AddNotes(nodes, true);
}

void BriefRows::AddSelectedContentGroupObject() {
    AddOwnDescription(_highlightNode);
    AddNotes(GetFlatSubtree(_highlightNode), false);
}

// Each node gets its cell type set anew, Unknown included, because the caller may keep the tree
// and an earlier Type5 would stay.
void BriefRows::AddMembers(const Nodes& nodes) {
    const LearningRows::AskedGroups groups = LearningRows::GroupsAskedFor(nodes);
    AddGroupDescription(*nodes.front(), groups.mainGroup.get());
    AddGroupDescription(*nodes.front(), groups.subGroup.get());

    // First, because the depths follow from it.
    for (const TreePtr<TreeNode>& node : nodes)
        node->OverrideCellType = HeadsJoints(*node) ? CellTypeEnum::Type5 : CellTypeEnum::Unknown;
    // The smallest depth in the group is the common offset: depths 2, 3 and 3 give 2. Nodes
    // without content count here, though they get no row.
    int depthOffset = std::numeric_limits<int>::max();
    for (const TreePtr<TreeNode>& node : nodes) depthOffset = std::min(depthOffset, _cell.GetDepth(node.get()));
    for (const TreePtr<TreeNode>& node : nodes)
        if (node->Content()) AddNode(node, depthOffset, false);
}

// The first row of the whole tree, and its first group where that heads joints.
void BriefRows::AddMainGroup(TreeNode& node) {
    Nodes nodes = GetFlatSubtree(*node.TopRoot());
    std::erase_if(nodes, [](const TreePtr<TreeNode>& row) { return !row->Content(); });
    AddNode(nodes.front(), 0, true);
    const auto group = std::find_if(nodes.begin(), nodes.end(),
                                    [](const TreePtr<TreeNode>& row) { return RowKinds::IsGroup(row.get()); });
    if (group == nodes.end() || !HeadsJoints(**group)) return;
    (*group)->OverrideCellType = CellTypeEnum::Type5;
    // Where the first group is also the first row, it is already in the list.
    if (group != nodes.begin()) AddNode(*group, 0, true);
}

void BriefRows::AddNotes(const Nodes& nodes, bool addMainSub) {
    _rows.push_back(LearningRows::CreateClinicalNoteCellModel(nodes, addMainSub));
    _rows.push_back(LearningRows::CreateGeneralDescriptionCellModel(nodes, addMainSub, LearningRows::Page::Brief));
}

void BriefRows::AddNode(const TreePtr<TreeNode>& node, int depthOffset, bool hideHierarchy) {
    _rows.push_back(CreateLearningCellModel(
        node,
        {.IsHighlighted = node->Equals(&_highlightNode), .DepthOffset = depthOffset, .HideHirarchy = hideHierarchy}));
}

// --- descriptions ---

std::string BriefRows::SentenceOf(const AbstractObjectContent* content) const {
    // NextCharacter moves second past the first character, so "the bone" splits after "t" and
    // becomes "The bone". Empty text and text of a single character come back as they are.
    const std::string text = _cell.DescriptionOf(content);
    std::size_t second = 0;
    if (!text.empty()) engine::NextCharacter(text, second);
    return second == text.size() ? text : engine::ToUpper(text.substr(0, second)) + text.substr(second);
}

void BriefRows::AddGroupDescription(const TreeNode& node, const AbstractObjectContent* group) {
    if (group) AddBeside(node, group->DecoratedName(), SentenceOf(group), CellTypeEnum::Group);
}

// It stands as the name of a sub group, and undoes the bold letters of such names. A name would end at a plain star.
void BriefRows::AddOwnDescription(const TreeNode& node) {
    const std::string text = engine::Replace(SentenceOf(node.Content().get()), "*", "∗");
    if (text.empty()) return;
    const bool isJoint = _system.type == BodySystemsType::Connective;
    AddBeside(node, isJoint ? engine::Format("</b>\n{0}{1}<b>", text, InvisibleLine) : "</b>" + text + "<b>", "",
              CellTypeEnum::SubGroup);
}

void BriefRows::AddBeside(const TreeNode& node, std::string name, std::string description, CellTypeEnum cellType) {
    const ContentPtr content = _system.emptyContent();
    content->SetEnglish(std::move(name));
    content->SetEnglishDescription(std::move(description));
    // Content and tree row have separate parent links. Both are taken from the node, so the new
    // row stands as its sibling; the node must have content.
    content->Parent = node.Content()->Parent;
    content->CellType = cellType;
    const TreePtr<TreeNode> row = LearningRows::CreateTreeNode(content);
    row->SetParent(node.Parent());
    _rows.push_back(CreateLearningCellModel(row, {.DepthOffset = 1}));
}

}  // namespace atlas
