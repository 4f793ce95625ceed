/*
 * Shows a selected structure either as a list of rows or as one rich text. Show and Select store
 * the structure and the chosen content, SetupModel turns them into _cellModels or _selectedBone,
 * and Render reads these, so it must come after. Systems with an entry in _tableViewLookup go to a
 * TableView, whose callbacks read _cellModels live; the rest go to RenderText. The tree, the last
 * beginning and the last highlight are kept between renderings, so that the same page shown again
 * is not treated as a new one.
 */
#include "info/brief/BriefTextController.h"

#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "common/LocalizationManager.h"
#include "common/Tracking.h"
#include "content/trees/SkeletalPartsTree.h"
#include "engine/base/Log.h"
#include "info/brief/BriefRows.h"
#include "interaction/selection/Selector.h"
#include "pages/texts/BriefContentBuilder.h"
#include "state/UIStateManager.h"
#include "ui/lists/TableView.h"
#include "ui/lists/WhenShown.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(BriefTextController);

namespace {

constexpr float PauseBeforeScrolling = 0.1f;
constexpr int HeightWithoutHeading = 10;

bool IsBone(const ModelObject& object) { return dynamic_cast<const SkeletalObjectContent*>(object.Texts().get()); }

// The row that stands in for a missing one has a text of its own, which only says so.
bool HasText(const AbstractObjectContent& content) {
    return content.EnglishDescription() != content.StoredText(ContentText::Description);
}

}  // namespace

void BriefTextController::OnCreated() {
    BodyModelManager::OnModelObjectsReplaced().Add(this, &BriefTextController::ForgetBody);
    // Some rows are made of the texts of one language.
    LocalizationManager::Instance().OnLanguageChanged.Add(this, [this](const LanguageEntry&) {
        if (!_modelObject) return;
        SetupModel();
        Render();
    });
}

// Drops what belongs to the replaced body. _treeKey may keep an old address, but without a tree
// TakeTree builds a new one whatever the key says.
void BriefTextController::ForgetBody() {
    _tree = nullptr;
    _modelObject = nullptr;
    _selectedContent = _selectedBone = nullptr;
    _cellModels.clear();
}

// --- the page ---

void BriefTextController::Show(const ModelObjectPtr& modelObject, const ContentPtr& selectedContent,
                               std::function<void()> onCompletionFinished) {
    if (onCompletionFinished) throw std::logic_error("onCompletion finished is not implemented");
    EnsureCreated();
    GetNode()->SetActive(true);
    // Stored before Select, since SetupModel reads it there. Select called by itself works with
    // the content of the last Show.
    _selectedContent = selectedContent;
    Select(modelObject);
}

void BriefTextController::Select(const ModelObjectPtr& modelObject) {
    if (!modelObject) return;
    SendAnalyticsEvent("Show Brief", {{"Model Id", modelObject->ObjectId()}});
    Tracking::Instance().Send(&ITrackingService::OnSelectionBrief);
    _modelObject = modelObject;
    GiveSelectedLook();
    SetupModel();
    Render();
}

// Also ends a display of the bone's parts.
void BriefTextController::GiveSelectedLook() const {
    auto& setter = ModelObjectMaterialSetter::Instance();
    _modelObject->SetSpecialType(setter, BodyModelManager::Instance().GetBodyModel(), SpecialSelection::Default);
    if (UIStateManager::CurrentBodySelection().IsIsolationMode()) return;
    const SelectionType marked = WithMark(_modelObject->GetSelectionType(), true);
    if (marked != _modelObject->GetSelectionType()) _modelObject->SetSelectionType(setter, marked);
}

void BriefTextController::Close(bool deactivatePanel) {
    // The delayed call holds a reference to the table and must not run once the page is closed.
    _scrolling.Cancel();
    if (deactivatePanel) GetNode()->SetActive(false);
    if (GlobalState::IsPhone()) SetActive(_scrollTextView.Get(), false);
    if (!UIStateManager::Instance().CurrentState().IsSelectedPanelOpened()) _tree = nullptr;
    if (!UIStateManager::CurrentBodySelection().IsAnythingSelected()) _shownHighlight.clear();
}

engine::Node* BriefTextController::TableNode() const {
    if (!_modelObject || !_modelObject->ObjectHierarchy()) return nullptr;  // the skin has no such row
    for (const TableViewPair& pair : _tableViewLookup)
        if (pair.SystemType == _modelObject->GetBodySystem()) return pair.TargetNode;
    return nullptr;
}

LearningCell* BriefTextController::RowTemplate() const {
    const engine::Node* table = TableNode();
    // Each list node must have a child at this path: its cell measures the rows for BriefRows and
    // SizeForCell.
    return table ? table->Find("View/Measure")->Get<LearningCell>() : nullptr;
}

// --- what it shows ---

void BriefTextController::SetupModel() {
    // Cleared first, because some paths below fill neither: a system without a list, for example,
    // ends up as plain text.
    _selectedBone = nullptr;
    _cellModels.clear();
    const ContentPtr& content = _selectedContent ? _selectedContent : _modelObject->Texts();
    if (!_selectedContent && IsBone(*_modelObject)) return SetupSkeletalModel();
    const RowSystem* system = RowSystemOf(content.get());
    if (system && system->type != BodySystemsType::Skeletal && RowTemplate()) SetupTreeModel(*system, *content);
}

// The panel shows the page again at every change of the state.
template <class Make>
void BriefTextController::TakeTree(const AbstractObjectContent& content, Make make) {
    // The key is the address of the content and whether it was chosen. The same structure shown
    // twice gives an equal key and keeps the tree; going from unchosen to chosen flips the second
    // part and rebuilds it.
    const TreeKey key{&content, _selectedContent != nullptr};
    if (!_tree || key != _treeKey) _tree = make();
    _treeKey = key;
}

template <class Fits>
TreePtr<TreeNode> BriefTextController::FindInTree(Fits fits) const {
    if (!_tree) return nullptr;
    for (const TreePtr<TreeNode>& node : _tree->GetFlattenList())
        if (node->Content() && fits(*node->Content())) return node;
    return nullptr;
}

void BriefTextController::SetupTreeModel(const RowSystem& system, const AbstractObjectContent& content) {
    const bool isChosen = _selectedContent != nullptr;
    TakeTree(content, [&] {
        return system.emptyTree().GetTree(&content, isChosen, AbstractObjectContent::VisibilityEnum::Brief, false,
                                          false);
    });
    const TreePtr<TreeNode> node =
        FindInTree([&](const AbstractObjectContent& row) { return row.DbId == content.DbId; });
    if (node)
        _cellModels = BriefRows::Of(system, *RowTemplate(), *node, isChosen);
    else if (system.type == BodySystemsType::Connective)
        engine::LogError(
            engine::Format("Did not find node in connective object content tree for {0}.", content.DecoratedName()));
}

// The cast is unchecked, so this tree must hold SkeletalPartHierarchy rows. If none fits,
// _selectedBone stays null and RenderText falls back to the bone's own text.
void BriefTextController::SetupSkeletalModel() {
    TakeTree(*_modelObject->Texts(), [this] { return SkeletalPartsTree::GetTreeForModelObject(*_modelObject, false); });
    const TreePtr<TreeNode> node = FindInTree([&](const AbstractObjectContent& row) {
        return row.ModelObjectId() == _modelObject->GetNormalizedObjectId() &&
               static_cast<const SkeletalPartHierarchy&>(row).EnumCoverType() == SkeletalPartHierarchy::CoverType::Bone;
    });
    if (node) _selectedBone = std::static_pointer_cast<SkeletalPartHierarchy>(node->Content());
}

// --- showing it ---

void BriefTextController::Render() {
    _scrolling.Cancel();
    engine::Node* table = TableNode();
    // Nodes are compared, not systems: a list shared by two systems stays on even when the pair of
    // the other one is visited. Without a table all lists go off.
    for (const TableViewPair& pair : _tableViewLookup) pair.TargetNode->SetActive(pair.TargetNode.Get() == table);
    if (!table) return RenderText();
    SetActive(_scrollTextView.Get(), false);
    WhenShown::Render(*table, [this, table] { RenderLearning(*table->Get<TableView>()); });
}

// Stores the new beginning and tells whether it differs from the last: "A" after "B" gives true,
// "A" once more gives false.
bool BriefTextController::BeginsAnew(const std::string& beginning) {
    return std::exchange(_shownBeginning, beginning) != beginning;
}

void BriefTextController::RenderLearning(TableView& table) {
    _scrolling.Cancel();  // a rendering that had waited for the list to be shown may have come just before
    table.cellCountForTableView = [this](TableView&) { return static_cast<int>(_cellModels.size()); };
    table.sizeForCellInTableView = [this](TableView&, int index) { return SizeForCell(GetCellModel(index)); };
    table.willShowCellAtIndex = [this](TableView&, TableViewCell& cell, int index) {
        if (const LearningCellModelPtr row = GetCellModel(index))
            static_cast<LearningCell&>(cell).Render(row, index, [this](int tapped) { return SelectCell(tapped); });
    };
    // The first row's Identifier stands for the whole list. While it stays the same, the list
    // counts as the same one and the highlight is not forgotten.
    const bool beginsAnew = BeginsAnew(_cellModels.empty() ? "" : _cellModels.front()->Identifier);
    table.Reload(true, beginsAnew);
    if (beginsAnew) _shownHighlight.clear();
    ShowHighlighted(table);
}

// Once: then the user may have scrolled on.
void BriefTextController::ShowHighlighted(TableView& table) {
    const auto highlighted = std::find_if(_cellModels.begin(), _cellModels.end(),
                                          [](const LearningCellModelPtr& row) { return row->IsHighlighted; });
    if (highlighted == _cellModels.end() || (*highlighted)->Identifier == _shownHighlight) return;
    const int index = static_cast<int>(highlighted - _cellModels.begin());
    // Rows at the edges count as out of view: with a range of 2 to 6, rows 3, 4 and 5 are in view.
    const bool isInView = index > table.visibleRange().x && index < table.visibleRange().y;
    _scrolling = Delay(PauseBeforeScrolling, [this, &table, index, isInView, id = (*highlighted)->Identifier] {
        // Remembered here and not before the pause, so that a cancelled scroll is tried again at
        // the next rendering.
        _shownHighlight = id;
        if (!isInView) table.ScrollToItem(index);
    });
}

// Of bones, and of what no list has, as the skin.
void BriefTextController::RenderText() {
    const AbstractObjectContent& content = *_modelObject->Texts();
    const auto* row =
        _selectedContent ? dynamic_cast<SkeletalPartHierarchy*>(_selectedContent.get()) : _selectedBone.get();
    std::string text;
    // A part's row, chosen or found for the bone, gives the skeletal text. Chosen content of a
    // bone that is no such part goes there too, with a null row.
    if (row || (_selectedContent && IsBone(*_modelObject)))
        text = BriefSkeletalContentBuilder::GetSkeletalContentText(row, _boneTitleFormat);
    else if (IsBone(*_modelObject) || HasText(content))
        text = BriefContentBuilder::GetOwnText(content, _boneTitleFormat);
    SetActive(_scrollTextView.Get(), !text.empty());
    SetText(RichText, text);
    // BeginsAnew stands first, so the text is remembered even without a scroll view. The same text
    // rendered again keeps its position.
    if (BeginsAnew(text) && _scrollTextView) _scrollTextView->SetVerticalPosition(1);
}

LearningCellModelPtr BriefTextController::GetCellModel(int index) const {
    return index >= 0 && index < std::ssize(_cellModels) ? _cellModels[static_cast<std::size_t>(index)] : nullptr;
}

// Outside groups the measured heights and the padding add up. In a group the heading counts with a
// fixed height: by the defaults, a description of 60 with a heading gives 60 + 100 + 20 = 180,
// without one 60 + 10 + 20 = 90. With no description it is just 100 or 10.
int BriefTextController::SizeForCell(const LearningCellModelPtr& row) const {
    LearningCell* cell = RowTemplate();
    if (!row || !cell) return 0;
    const int description = static_cast<int>(cell->GetDescriptionHeight(row, true));
    const int heading = static_cast<int>(cell->GetHeadingCurrentHeight(row, true));
    if (row->isTabrelo && description == 0) return 0;  // there is no book
    if (!RowKinds::IsGroup(row->TreeNode.get())) return description + heading + cell->GetCurrentPadding(row);
    const int base = heading >= 1 ? _groupHeadingHeight : HeightWithoutHeading;
    return description < 1 ? base : description + base + _groupPadding;
}

// Isolation mode gives false too, as no selection is made then. A structure that is not found on
// the side shown is logged and still gives true.
bool BriefTextController::SelectCell(int index) {
    const LearningCellModelPtr row = GetCellModel(index);
    if (!row || !row->ModelObject || BodyModelManager::Instance().IsIsolationMode()) return false;
    const ModelObjectPtr target = LearningRows::OnSideOf(row->ModelObject, *_modelObject);
    if (!target) {
        engine::LogError("ModelObjectId not found " + LearningRows::MirroredIdOf(*row->ModelObject));
        return true;
    }
    BodyModelManager& body = BodyModelManager::Instance();
    // A hidden target gets its whole system switched on before the click, so that the selection
    // does not land on something unseen.
    if (target->IsHidden()) body.GetBodySystemVisibilityState()->SetForRefresh(target->GetBodySystem(), true);
    body.GetSelector()->ClickedOn(target, {.forceToSelect = true});
    return true;
}

}  // namespace atlas
