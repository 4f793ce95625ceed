/*
 * Builds the list of rows for one bone from the tree of its group and the tree of its parts. Of
 * finds the bone's node, opens the collapsible groups above it, and then puts together the groups,
 * the neighbours, the bone, its parts and the notes. The set of open groups belongs to the caller
 * and decides which neighbours are hidden; Of adds to it, so it has to be kept between calls if
 * groups are to stay open.
 */
#include "learning/lists/SkeletalRows.h"

#include "body/model/ModelObject.h"
#include "common/LocalizationManager.h"
#include "content/rows/ObjectContents.h"

namespace atlas::SkeletalRows {

using LearningHelper::CreateLearningCellModel;
using LearningRows::Nodes;

namespace {

// This text and the next one stand in the place of a model object id and are compared as a whole.
// The first marks a group that can be collapsed, the second the heading that IsDescriptionHeading
// looks for.
constexpr std::string_view DontShowChildrenId = "[hide_children]";
constexpr std::string_view DescriptionId = "[description]";
constexpr std::string_view LandmarksFormat = "<style=\"headline_group\">{0}</style>{1}";
constexpr std::size_t RowsAboveTheList = 2;
constexpr int NoIndentation = 100;

const RowSystem& Bones() { return *RowSystemOf(BodySystemsType::Skeletal); }
bool IsCollapsible(const TreeNode& node) { return node.Content()->ModelObjectId() == DontShowChildrenId; }

void Append(LearningCellModels& rows, const LearningCellModels& further) {
    rows.insert(rows.end(), further.begin(), further.end());
}

// From the top; the tree's own root is none of them.
Nodes AncestorsOf(const TreeNode& node) {
    // Each ancestor is put in front of the earlier ones. For root, A, B and the bone the result is
    // A, B. The root is left out because it has no parent.
    Nodes ancestors;
    for (TreeNode* above = node.Parent(); above && above->Parent(); above = above->Parent())
        ancestors.insert(ancestors.begin(), above);
    return ancestors;
}

// Fills a new content, so that the group design set here does not reach the content in the shared
// tree. The new node gets the ancestor's parent and so the same place in the hierarchy.
LearningCellModelPtr GetDescriptionModelObject(const TreeNode& ancestor) {
    const AbstractObjectContent& group = *ancestor.Content();
    const ContentPtr content = Bones().emptyContent();
    content->SetEnglish(group.DecoratedName());
    content->SetEnglishDescription(group.EnglishDescription());
    content->SetLatin(group.DecoratedLatin());
    content->CustomHierarchy = group.CustomHierarchy;
    content->Parent = group.Parent;
    content->CellType = CellTypeEnum::Group;
    const TreePtr<TreeNode> node = LearningRows::CreateTreeNode(content);
    node->SetParent(ancestor.Parent());
    return CreateLearningCellModel(node);
}

LearningCellModelPtr GetDescriptionCellModel() {
    LearningCellModelPtr row = LearningRows::GetDescriptionCellModel(Bones());
    row->Content()->SetModelObjectId(std::string(DescriptionId));
    return row;
}

LearningCellModelPtr GetListTitle(bool areTeeth) {
    return areTeeth ? LearningRows::GetTitleCellModel(Bones(), Localized("Learning_List_Teeth"))
                    : LearningRows::GetMainListObjectsCellModel(Bones());
}

LearningCellModelPtr GetGeneralDescription(const Nodes& path, bool areTeeth) {
    // May be null if there is nothing to describe; Of removes such rows at the end.
    const LearningCellModelPtr row = LearningRows::CreateGeneralDescriptionCellModel(path, false);
    if (row && areTeeth) row->Content()->SetEnglish(Localized("GeneralDescription_Headline_Teeth"));
    return row;
}

LearningCellModelPtr GetLandmarksTitle(const ModelObject& bone) {
    const ContentPtr content = Bones().emptyContent();
    content->SetEnglish(engine::Format(LandmarksFormat, Localized("Learning_Landmarks") + " - ", bone.DecoratedName()));
    content->CellType = CellTypeEnum::Type5;
    return CreateLearningCellModel(LearningRows::CreateTreeNode(content));
}

// Whether no closed group, of those listed so far, has the name of the node or of one above it.
bool CheckParentsForVisibility(const TreeNode* node, const OpenGroups& closed) {
    for (; node->Parent(); node = node->Parent())
        if (closed.contains(node->Content()->GetName())) return false;
    return true;
}

// The main group's row stands for the first node.
LearningCellModels HierarchyRows(const Nodes& nodes, const OpenGroups& open) {
    LearningCellModels rows;
    OpenGroups closed;
    // Leaving out the first node requires that there is one; Of returns early when the list is
    // empty.
    for (const TreePtr<TreeNode>& node : std::span(nodes).subspan(1)) {
        // Asked before the group itself is entered as closed, so a closed group still shows its
        // own row and hides only what is below it.
        const bool isVisible = CheckParentsForVisibility(node.get(), closed);
        const LearningCellModelPtr row = rows.emplace_back(CreateLearningCellModel(
            node, {.IsOverview = true, .DepthOffset = 1, .Hidden = !isVisible, .IsToggle = IsCollapsible(*node)}));
        if (!row->IsToggle) continue;
        row->CellType = CellTypeEnum::Item;  // the design that has an arrow
        row->Toggled = open.contains(node->Content()->GetName());
        // Relies on parents being listed before their children. If A is closed and contains B, B
        // is hidden by A, so B need not be entered even if it is closed too.
        if (isVisible && !row->Toggled) closed.insert(node->Content()->GetName());
    }
    return rows;
}

}  // namespace

TreePtr<TreeNode> FindBone(const SkeletalPartsTree& hierarchy, const ModelObject& bone) {
    // The first node with the bone's normalized id is taken.
    for (const TreePtr<TreeNode>& node : hierarchy.GetFlattenList())
        if (node->Content()->ModelObjectId() == bone.GetNormalizedObjectId()) return node;
    return nullptr;
}

LearningCellModels Of(const SkeletalPartsTree& hierarchy, const ModelObject& bone, OpenGroups& open) {
    const Nodes nodes = hierarchy.GetFlattenList();
    if (nodes.empty()) return {};
    const TreePtr<TreeNode> boneNode = FindBone(hierarchy, bone);
    const bool areTeeth = boneNode && IsTooth(*boneNode->Content());

    LearningCellModels groups;
    // The path holds the tree's own nodes, from which the notes are made, while groups holds rows
    // that are copies for display.
    Nodes path;
    if (const auto mainGroup = LearningRows::GetMainGroupCellModel(Bones(), nodes.front()->Content()->MainGroup)) {
        mainGroup->TreeNode->OverrideCellType = CellTypeEnum::Group;
        groups.push_back(mainGroup);
        path.push_back(mainGroup->TreeNode);
    }
    for (const TreePtr<TreeNode>& ancestor : boneNode ? AncestorsOf(*boneNode) : Nodes()) {
        groups.push_back(GetDescriptionModelObject(*ancestor));
        path.push_back(ancestor);
        // Has to happen before HierarchyRows reads the set, or the bone's own row could be hidden
        // in a closed group.
        if (IsCollapsible(*ancestor)) open.insert(ancestor->Content()->GetName());
    }
    if (boneNode) path.push_back(boneNode);

    // At most two groups stand above the list and the others follow the description heading. With
    // three groups the split is two and one; with one group the minimum keeps the iterator within
    // the range.
    const auto lowerGroups = groups.begin() + static_cast<std::ptrdiff_t>(std::min(groups.size(), RowsAboveTheList));
    LearningCellModels rows(groups.begin(), lowerGroups);
    rows.push_back(GetListTitle(areTeeth));
    Append(rows, HierarchyRows(nodes, open));
    rows.push_back(GetDescriptionCellModel());
    Append(rows, {lowerGroups, groups.end()});
    // A bone that is not in the tree has no row of its own and no groups above it, but its
    // landmarks are still listed.
    if (boneNode) rows.push_back(CreateLearningCellModel(boneNode, {.DepthOffset = NoIndentation}));
    rows.push_back(GetLandmarksTitle(bone));
    const auto parts = SkeletalPartsTree::GetPartsTree(bone, SkeletalPartHierarchy::CoverType::All);
    for (const TreePtr<TreeNode>& part : parts->GetFlattenList()) rows.push_back(CreateLearningCellModel(part));
    rows.push_back(LearningRows::CreateClinicalNoteCellModel(path, false));
    rows.push_back(GetGeneralDescription(path, areTeeth));
    std::erase(rows, nullptr);
    return rows;
}

const SkeletalPartHierarchy& PartOf(const LearningCellModel& row) {
    // The cast to a reference throws std::bad_cast if the row is no part, so the caller must know
    // the kind of row.
    return dynamic_cast<const SkeletalPartHierarchy&>(*row.Content());
}

bool IsDescriptionHeading(const LearningCellModel& row) { return row.Content()->ModelObjectId() == DescriptionId; }

}  // namespace atlas::SkeletalRows
