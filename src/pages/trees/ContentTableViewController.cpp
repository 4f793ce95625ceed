/*
 * Turns a structure and a level into rows, and taps on rows into another level, an opened or
 * closed branch, or scene actions. Setup picks the content; SetupFor stores it, has SetupData
 * build the rows, then renders and scrolls. RenderCell ties a cell's buttons to DidSelectRow and
 * its toggle to SwitchModelColor. Executed Colorize actions come back to OnSceneActionExecuted,
 * which reads the coloured structures from the body again and refreshes the cells.
 */
#include "pages/trees/ContentTableViewController.h"

#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/model/BodyModelManager.h"
#include "content/rows/IBodySystemMemberPart.h"
#include "engine/base/Log.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/selection/BodySceneActionController.h"
#include "interaction/selection/Selector.h"
#include "pages/trees/RowObjects.h"
#include "ui/lists/WhenShown.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

using VisibleState = TreeNode::VisibleState;

namespace {

// Looks through the children of the node's parent, so the node must have one. The result is null
// when none is expanded; when several are, it is the last of them, after a log entry.
TreeNode* OpenSiblingOf(const TreeNode& node) {
    TreeNode* open = nullptr;
    for (TreeNode* sibling : node.Parent()->Children()) {
        if (sibling->State != VisibleState::Expanded) continue;
        if (open) engine::LogError("tableview WARNING: multiple expanded parts on the same level.");
        open = sibling;
    }
    return open;
}

}  // namespace

// --- what the table follows ---

void ContentTableViewController::OnCreated() {
    BodyModelManager::OnModelObjectsReplaced().Add(this, &ContentTableViewController::MapModelObjects);
    LocalizationManager::Instance().OnLanguageChanged.Add(this, &ContentTableViewController::OnLanguageChanged);
}

void ContentTableViewController::Init(const ModelObjectList& colorized) {
    _colorizedList.Init(colorized);
    // Later calls only replace the list. A second subscription would handle each action twice.
    if (_sceneActions) return;
    _sceneActions = BodySceneActionController::OnSceneActionExecuted().Add(
        this, &ContentTableViewController::OnSceneActionExecuted);
}

void ContentTableViewController::OnSceneActionExecuted(SceneAction action) {
    if (action != SceneAction::Colorize) return;
    _colorizedList.Init(BodyModelManager::Instance().ColorizedObjects());  // an undo gives colours back, too
    // Without a structure the list is still brought up to date, but the cells are left alone.
    if (_modelObject) RefreshCells();
}

void ContentTableViewController::OnLanguageChanged() {
    // The rows are built again for the same content and level, so the table stays where it was.
    if (_modelObject) SetupFor(_modelObject, _currentContent, _currentContentItemType);
}

// The rows belong to the content that the old body was made from.
void ContentTableViewController::MapModelObjects(const ModelObjectMapping& mapping) {
    _colorizedList.MapModelObjects(mapping);
    _currentContent = _overrideContent = nullptr;
    _modelObject = mapping(_modelObject);
    // An empty list takes the old rows out, whereas an absent one would leave them.
    ModelHelper().Setup(CellSize, ContentList(), false, nullptr, false);
    // Starts again at the structures, whatever level was listed before. If the mapping gave null,
    // the table stays empty.
    if (_modelObject) SetupFor(_modelObject, _modelObject->Texts(), ContentItemType::Part);
}

// --- rows ---

void ContentTableViewController::Setup(const ModelObjectPtr& modelObject, ContentItemType contentItemType,
                                       bool forceSetup) {
    if (!modelObject) return engine::LogError("model object not set");
    // ForgetModelObject makes this test fail, so the next call goes through without force.
    if (modelObject == _modelObject && !forceSetup) return;
    // The override serves one set-up. It is taken only after the early returns above, so a call
    // that ends there leaves it for the next one.
    ContentPtr content = std::exchange(_overrideContent, nullptr);
    if (!content) content = modelObject->Texts();
    if (!content) return engine::LogError("muscular content object null for: " + modelObject->ObjectId());
    SetupFor(modelObject, std::move(content), contentItemType);
}

void ContentTableViewController::SetupFor(ModelObjectPtr modelObject, ContentPtr contentObject,
                                          ContentItemType contentItemType) {
    if (!modelObject) return engine::LogError("model object not set");
    EnsureCreated();
    // Must be worked out before the members below change and the content is moved away: it
    // compares the new level with the old one and searches the old rows. The scroll position is
    // kept only if the level is the same and the row was listed already. Going from sub groups to
    // structures therefore resets it.
    const bool staysInList = contentItemType == _currentContentItemType && ModelHelper().FindRow(*contentObject);
    _modelObject = modelObject;
    _currentContent = std::move(contentObject);
    _currentContentItemType = contentItemType;
    SetupData();

    const bool hasRows = GetNumberOfCells() > 0;
    if (!hasRows) engine::LogError("There is no content cells for modelObject with id: " + modelObject->ObjectId());
    _colorizedList.Init(
        BodyModelManager::Instance()
            .ColorizedObjects());  // not all clearing is a scene action, and not every table hears those
    // Render reloads the list first, so that the row to scroll to is looked for among the new
    // cells.
    WhenShown::Render(*GetTableView().GetNode(), [this, resetScroll = !staysInList || !hasRows] {
        Render(resetScroll);
        ScrollToCurrentContent();
    });
}

void ContentTableViewController::SetupData() {
    const AbstractObjectContent& content = *_currentContent;
    const auto list = [this](const std::optional<ContentList>& rows, const AbstractObjectContent* selected) {
        ModelHelper().Setup(CellSize, rows, false, selected, false);
    };
    switch (_currentContentItemType) {
        case ContentItemType::MainGroup:
            return list(GetMainGroups(VisibilityEnum::Group, content.TagSet()), nullptr);
        case ContentItemType::SubGroup:
            // With no sub groups, absent or empty, the rows that stand there remain. The other two
            // levels hand on whatever they get, an empty list included.
            if (const auto rows = GetSubGroups(content.MainGroup, VisibilityEnum::Group); rows && !rows->empty())
                list(rows, nullptr);
            return;
        case ContentItemType::Part:
            return list(GetContentObjectsForSubGroup(content.MainGroup, content.SubGroup, VisibilityEnum::Group),
                        &content);
        case ContentItemType::Unknown:
            return;
    }
}

void ContentTableViewController::ScrollToCurrentContent() {
    const std::optional<int> index = _currentContent ? ModelHelper().IndexOf(*_currentContent) : std::nullopt;
    // A row that is in view already does not move the list.
    if (index && !IsInside(GetTableView().visibleRange(), *index)) GetTableView().ScrollToItem(*index);
}

void ContentTableViewController::ClickedOnMainGroupButton() {
    // A copy, since Setup takes a reference and the member is assigned during the set-up.
    Setup(ModelObjectPtr(_modelObject), ContentItemType::MainGroup, true);
}

void ContentTableViewController::ClickedOnSubGroupButton() {
    if (GetNumberOfCells() == 0) return Setup(ModelObjectPtr(_modelObject), ContentItemType::SubGroup, false);
    // The first row's content supplies the main group whose sub groups are listed. From a list of
    // structures this leads one level up.
    SetupFor(_modelObject, ModelHelper().RowAt(0).Content(), ContentItemType::SubGroup);
}

// --- cells ---

// A cell is not filled anew while rows come and go before it, so its buttons find their row by its content.
void ContentTableViewController::RenderCell(TableViewCell& cell, int index) {
    // Throws std::bad_cast if the table has cells of another type.
    auto& view = dynamic_cast<ContentCellView&>(cell);
    TreeNode& node = ModelHelper().RowAt(index);
    const ContentPtr content = node.Content();
    view.Render(node, _currentContentItemType, LookOf(*content), [this, content](bool isOn) {
        // If the row has gone by the time of the click, nothing happens.
        if (const std::optional<int> row = ModelHelper().IndexOf(*content)) SwitchModelColor(isOn, *row);
    });

    const auto bind = [&](engine::Button* button, bool treatAsNotGroup) {
        BindClick(button, this, [this, content, treatAsNotGroup] {
            const std::optional<int> row = ModelHelper().IndexOf(*content);
            // Asked again at the tap, so that the answer of a subclass counts as it is then and
            // not as it was when the cell was filled.
            if (row && AnswersTaps(*content)) DidSelectRow(*row, treatAsNotGroup);
        });
    };
    view.Button->SetInteractable(AnswersTaps(*content) && LeadsSomewhere(node));
    // Has to follow view.Render, which sets the widgets that this answer is read from. When it is
    // true, a tap on the name selects the structure although the row is a group; the expand button
    // below still opens it.
    bind(view.Button, view.OpensByButtonOnly());
    bind(view.ExpandButton, false);
}

// A group within a list only heads its members.
bool ContentTableViewController::LeadsSomewhere(const TreeNode& node) const {
    // On the two upper levels every row leads down. Among the structures, a row needs either a
    // branch to open or a structure to select.
    return _currentContentItemType != ContentItemType::Part || (node.IsGroup() && !node.IsDeeperGroup()) ||
           RowObjects(*node.Content(), _modelObject).GetCandidantForSelection();
}

ContentCellView::Look ContentTableViewController::LookOf(const AbstractObjectContent& row) const {
    const bool isFocused = IsFocused(row);
    return {.isFocused = isFocused,
            .isColorized = RowObjects(row, _modelObject).IsColorized(_colorizedList, isFocused)};
}

bool ContentTableViewController::IsFocused(const AbstractObjectContent& target) const {
    return RowObjects(target, _modelObject).HasPageObject();
}

// --- taps ---

ContentItemType ContentTableViewController::DidSelectRow(int index, bool treatAsNotGroup) {
    const TreePtr<TreeNode> node = &ModelHelper().RowAt(index);  // the tap may replace the tree
    const ContentItemType level = _currentContentItemType;
    if (level == ContentItemType::MainGroup || level == ContentItemType::SubGroup) {
        SetupFor(_modelObject, node->Content(),
                 level == ContentItemType::MainGroup ? ContentItemType::SubGroup : ContentItemType::Part);
        // The level of the tapped row is announced, not the one now listed: a tap on a main group
        // gives MainGroup, while the table has gone on to SubGroup.
        return Announce(level);
    }
    if (node->IsGroup() && !node->IsDeeperGroup() && !treatAsNotGroup) {
        if (node->State == VisibleState::Default) DidSelectNonExpandedGroup(*node);
        if (node->State == VisibleState::Expanded) CompressExpandedPart(*node, [this] { RefreshCells(); });
        return Announce(ContentItemType::Unknown);
    }
    const ModelObjectPtr target = RowObjects(*node->Content(), _modelObject).GetCandidantForSelection();
    if (!target) {
        engine::LogInfo("There is no structure to select for the row: " + node->GetName());
        return Announce(ContentItemType::Unknown);
    }
    // In isolation mode branches still open and close, but no structure is selected.
    if (BodyModelManager::Instance().IsIsolationMode()) return Announce(ContentItemType::Unknown);
    Announce(ContentItemType::Part);  // first, so that the camera knows of a panel that makes way
    ClickedOnPart(node->Content(), target);
    return ContentItemType::Part;
}

ContentItemType ContentTableViewController::Announce(ContentItemType chosen) {
    OnCellSelected.Raise(chosen);
    return chosen;
}

// One group of a level is open at a time.
void ContentTableViewController::DidSelectNonExpandedGroup(const TreeNode& node) {
    TreeNode* open = OpenSiblingOf(node);
    if (!open) return Expand(*node.Content());
    // The open group closes first, and the new one opens on completion. It is found by its content
    // because its index shifts: with the open group at row 2 and its members at 3 to 5, a group at
    // row 6 is at row 3 once they are gone.
    CompressExpandedPart(*open, [this, content = node.Content()] { Expand(*content); });
}

void ContentTableViewController::Expand(const AbstractObjectContent& content) {
    const std::optional<int> index = ModelHelper().IndexOf(content);
    if (!index) return;
    // Null if there is no cell for the row or it is of another type; it is passed on as such.
    auto* cell = dynamic_cast<TableNodeCellView*>(GetTableView().GetTableViewCell(*index));
    const std::set<int> added = ModelHelper().ExpandDescription(cell, ModelHelper().RowAt(*index), false, false);
    if (added.empty()) return RefreshCells();
    // The refresh on completion also fills the cells that were there before, such as the group's
    // own with its side icon.
    GetTableView().InsertCells(added, [this] { RefreshCells(); });
}

void ContentTableViewController::CompressExpandedPart(TreeNode& node, std::function<void()> onCompletion) {
    // Counted in a statement of its own. The order in which arguments are evaluated is not fixed,
    // so within the call below Compress could run first.
    const int countBefore = GetNumberOfCells();
    GetTableView().RemoveCells(ModelHelper().Compress(node, false), countBefore, std::move(onCompletion));
}

void ContentTableViewController::ClickedOnPart(const ContentPtr&, const ModelObjectPtr& target) {
    // Masters of a hidden type are shown before the target is selected. A hidden target then goes
    // to the selector with force, and any other is selected by a scene action and zoomed to.
    ShowMasterObjectOf(*target);
    if (target->IsHidden())
        return BodyModelManager::Instance().GetSelector()->ClickedOn(target, {.forceToSelect = true});
    BodySceneActionController::Instance().MakeAction(SceneAction::Select, {target}, true);
    ObjectZoomer().Zoom(target);
}

void ContentTableViewController::ShowMasterObjectOf(const ModelObject& target) {
    BodyModel& body = BodyModelManager::Instance().GetBodyModel();
    ModelObjectList hidden = target.GetMasterObjectModels(body);
    std::erase_if(hidden, [](const ModelObjectPtr& object) { return !object->IsHiddenType(); });
    // Spares a Show action without targets.
    if (hidden.empty()) return;
    BodySceneActionController::Instance().MakeAction(SceneAction::Show, hidden, true);
    for (const ModelObjectPtr& object : hidden)
        object->SetSpecialType(ModelObjectMaterialSetter::Instance(), body, SpecialSelection::Default);
}

void ContentTableViewController::SwitchModelColor(bool shouldBeColorized, int index) {
    const RowObjects objects(*ModelHelper().RowAt(index).Content(), _modelObject);
    const ModelObjectPtr object = objects.GetCurrentSelectedForFixedSelection(_colorizedList, shouldBeColorized);
    // Null means that no structure of the row can take the change. The toggle has flipped itself
    // by then, and filling the cell again sets it from the list.
    if (!object) return GetTableView().Refresh(index);  // the toggle goes back
    // Both calls send a Colorize action, whose handler may fill the list anew. The structure is
    // held by a local pointer and so outlasts that.
    if (shouldBeColorized)
        _colorizedList.Add(object);
    else
        _colorizedList.Remove(object);
}

}  // namespace atlas
