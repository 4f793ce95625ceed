/*
 * Builds the chain of groups around one structure and ties it to the selection in the body. The
 * rows come from walking up the content tree from the structure's node, so row 0 is the structure
 * and higher rows are wider groups. A tap marks a row, works out its members and selects them. In
 * the other direction, showing the page compares the selection with each row's members and marks
 * the row that fits. Both directions share the marked objects and the selected content, which is
 * null for row 0.
 */
#include "browsing/hierarchy/HierarchyController.h"

#include "body/model/BodyModelManager.h"
#include "content/trees/SkeletalPartsTree.h"
#include "interaction/selection/BodySceneActionController.h"
#include "pages/rows/RowSystems.h"
#include "selection/multiple/PhoneGroupStrip.h"
#include "state/UIStateManager.h"

namespace atlas {

REGISTER_CLASS(HierarchyController);

namespace {

BodyModelManager& Body() { return BodyModelManager::Instance(); }

// Null for content that stands in no tree.
std::shared_ptr<ITreeWrapper> TreeOf(const ModelObject& structure) {
    using enum BodySystemsType;
    // Skeletal content has a tree of its own and is tested first; other content goes through the
    // table of row systems.
    const AbstractObjectContent* content = structure.Texts().get();
    if (dynamic_cast<const SkeletalObjectContent*>(content))
        return SkeletalPartsTree::GetTreeForModelObject(structure, false);
    const RowSystem* system = RowSystemOf(content);
    if (!system) return nullptr;
    // Connective rows keep their subgroups. The main group is left out for three systems, so their
    // chains end one level earlier in the tree.
    const bool ignoreSubGroup = system->type != Connective;
    const bool addMainGroup = system->type != Muscular && system->type != Connective && system->type != Urogenital;
    return system->emptyTree().GetTree(content, ignoreSubGroup, AbstractObjectContent::VisibilityEnum::All, false,
                                       addMainGroup);
}

// A row that lists structures of other groups once more makes them no members.
bool IsRepetition(const AbstractObjectContent& content) {
    return content.Type == AbstractObjectContent::TypeEnum::Duplicate;
}

bool Names(const AbstractObjectContent& content, const ModelObject& structure) {
    if (IsRepetition(content)) return false;
    const std::vector<std::string> ids = content.ModelObjectIds();
    return std::any_of(ids.begin(), ids.end(),
                       [&](const std::string& id) { return engine::Trim(id) == structure.GetNormalizedObjectId(); });
}

// Takes the first node in the flattened order that lists the structure. Without a tree or such a
// node the result is null, and the page then has no rows.
TreeNode* NodeOf(const ITreeWrapper* tree, const ModelObject& structure) {
    if (!tree) return nullptr;
    for (const TreePtr<TreeNode>& node : tree->GetFlattenList())
        if (node->Content() && Names(*node->Content(), structure)) return node.get();
    return nullptr;
}

// With last = 2 and five rows, rows 0, 1 and 2 are highlighted and rows 3 and 4 are not.
void HighlightUpTo(const LearningCellModels& rows, std::size_t last) {
    for (std::size_t index = 0; index < rows.size(); ++index) rows[index]->IsHighlighted = index <= last;
}

// Order does not matter, but the number does: {a, b} equals {b, a}, while {a} differs from {a, b}.
// Two empty lists are equal.
bool AreSelected(const ModelObjectList& objects) {
    const ModelObjectList& selected = Body().SelectedObjects();
    return std::is_permutation(objects.begin(), objects.end(), selected.begin(), selected.end());
}

// Does nothing if exactly these objects are selected already. Otherwise the action gets a state
// with an empty selection and a closed panel, so the new objects replace the old ones instead of
// joining them. That state is a local and lives only for the call.
void SelectInBody(const ModelObjectList& objects) {
    if (AreSelected(objects)) return;
    const UIState& current = UIStateManager::Instance().CurrentState();
    const UIState emptied = current.ChangeBodySelectionState(current.BodySelectionState()->ChangeSelected(nullptr))
                                .ChangeIsMultipleSelectPanelOpened(false);
    BodySceneActionController::Instance().MakeAction(SceneAction::Select, objects, true, &emptied);
}

}  // namespace

// --- the rows ---

LearningCellModels HierarchyController::CreateCellModels() {
    LearningCellModels rows;
    std::size_t picked = 0;
    _tree = TreeOf(*_modelObject);
    // The nodes belong to _tree, so it has to be kept as long as the rows are. Nodes without
    // content are passed over but their parents are still visited.
    for (TreeNode* node = NodeOf(_tree.get(), *_modelObject); node; node = node->Parent()) {
        if (!node->Content()) continue;
        // The size before the push is the index this row will get. If no row matches, picked stays
        // 0 and only the structure is highlighted.
        if (_selectedContent && _selectedContent->DbId == node->Content()->DbId) picked = rows.size();
        rows.push_back(LearningHelper::CreateLearningCellModel(node, {.CellType = CellTypeEnum::Group}));
    }
    HighlightUpTo(rows, picked);
    return rows;
}

void HierarchyController::RenderCell(LearningCell& cell, int index) {
    cell.Render(_cellModels[index], index, [this](int row) { return DidSelectRow(row); });
}

// --- the marked row ---

void HierarchyController::Show(const ModelObjectPtr& modelObject, const ContentPtr& selectedContent,
                               std::function<void()> onCompletionFinished) {
    RowsPage::Show(modelObject, selectedContent, std::move(onCompletionFinished));
    MarkWhatIsSelected();
}

// Undo and redo widen and narrow the selection, too.
void HierarchyController::MarkWhatIsSelected() {
    // If the marked row still fits the selection, nothing changes. Otherwise the first row that
    // fits wins, which is the narrowest; if none fits, the old mark stays.
    if (AreSelected(_marked)) return;
    for (int index = 0; index < std::ssize(_cellModels); ++index) {
        if (!AreSelected(ObjectsOfRow(index))) continue;
        const ContentPtr before = _selectedContent;
        Mark(index);
        // Listeners hear of it only when the content really changed, unlike after a tap, which
        // always reports.
        if (_selectedContent != before && OnAbstractObjectContentSelected)
            OnAbstractObjectContentSelected(_selectedContent);
        return;
    }
}

// Sets content, objects and highlight together, as MarkWhatIsSelected relies on _marked belonging
// to the marked row.
void HierarchyController::Mark(int index) {
    _selectedContent = index == 0 ? nullptr : _cellModels[index]->TreeNode->Content();
    _marked = ObjectsOfRow(index);
    HighlightUpTo(_cellModels, index);
    ReloadTable(true);
}

// --- a tap ---

bool HierarchyController::DidSelectRow(int index) {
    if (!_modelObject || index >= std::ssize(_cellModels)) return true;
    Mark(index);
    // A copy, because the callback below may lead to another mark, which would replace _marked
    // before the selection is made.
    const ModelObjectList objects = _marked;
    if (OnAbstractObjectContentSelected) OnAbstractObjectContentSelected(_selectedContent);
    if (_selectedContent) PhoneGroupStrip::NameGroup(_selectedContent, objects);
    SelectInBody(objects);
    return true;
}

// The structure itself comes first, whether or not it passes the visibility tests for the others.
ModelObjectList HierarchyController::ObjectsOfRow(int index) const {
    ModelObjectList objects{_modelObject};
    if (index == 0) return objects;
    const TreeNode& group = *_cellModels[index]->TreeNode;
    // A group that lists the structure in its own row contributes just the ids of that row. A
    // group that merely contains it further down is followed through all its children.
    AddMembers(group, !Names(*group.Content(), *_modelObject),
               Body().GetVisibleModelsInSystemInRegion(_modelObject->GetBodySystem()), objects);
    return objects;
}

// Collects depth first and appends to the same list, so Contains removes duplicates across the
// whole branch. A repeating row ends its branch, children included.
void HierarchyController::AddMembers(const TreeNode& node, bool withChildren, const std::set<std::string>& visible,
                                     ModelObjectList& members) const {
    if (IsRepetition(*node.Content())) return;
    for (const std::string& listed : node.Content()->ModelObjectIds()) {
        const std::string id(engine::Trim(listed));
        // An id can stand for two objects, the clone and the plain one, and each is tested on its
        // own. FindBy may give null for either.
        for (const ModelObjectPtr& member : {Body().FindBy(id + "_CLONED"), Body().FindBy(id)})
            if (member && member->IsVisibleInSex() && visible.contains(member->ObjectId()) &&
                !Contains(members, member))
                members.push_back(member);
    }
    if (!withChildren) return;
    for (const TreeNode* child : node.Children()) AddMembers(*child, true, visible, members);
}

}  // namespace atlas
