/*
 * Turns the group of a structure into rows, leaves on the body what those rows cover, and then
 * keeps list and body in step. `Open` has to come before `Setup`, as it stores the host and the
 * row system that the later steps read. `Setup` makes the rows, shows their structures, lights and
 * colours them and reloads the table, and each step reads what the one before has left in the row
 * lists and in `_visibleModelObjects`. A tap on a row moves the camera or changes the selection;
 * the selection is painted by `RenderModelSelectionChanged`. Derived lists replace single virtual
 * steps, not the sequence.
 */
#include "learning/lists/LearningSinglePanelController.h"

#include "body/looks/HighlightRenderer.h"
#include "body/model/BodyModelManager.h"
#include "common/CodeUtils.h"
#include "common/GlobalState.h"
#include "common/Tracking.h"
#include "content/rows/AbstractObjectHierarchy.h"
#include "interaction/camera/ObjectZoomer.h"
#include "state/UIStateManager.h"

namespace atlas {

REGISTER_CLASS(LearningSinglePanelController);

namespace {

// One shared bit is enough, so a structure of limb and trunk counts as one of the limbs. So does
// one without a hierarchy row, which therefore does not open both sides for this reason.
bool IsOfLimbs(const ModelObject& object) {
    constexpr int Limbs =
        static_cast<int>(IsolatedRegionEnum::UpperLimb) | static_cast<int>(IsolatedRegionEnum::LowerLimb);
    const AbstractObjectHierarchy* row = object.ObjectHierarchy();
    return !row || (row->IsolatedRegions() & Limbs);
}

constexpr int GroupPadding = 10;
constexpr float PauseBeforeFocus = 0.5f;  // the list gets out of the way first

// The list is taken by value because the routine goes on after its caller has returned. It must
// not be empty: `front` is read without a check once the pause is over.
engine::Routine FocusAfterPause(ModelObjectList objects) {
    co_await engine::Seconds(PauseBeforeFocus);
    const ModelObjectPtr& first = objects.front();
    if (objects.size() > 1)
        ChapterDisplay::Frame(objects);
    else if (const MemberPartPtr part = first->SpecialTypePart())
        ObjectZoomer().IsolationFocus(first, *part, false, false, false);
    else
        ObjectZoomer().Zoom(first);
}

}  // namespace

bool LearningSinglePanelController::Serves(BodySystemsType system) const {
    return std::find(_systems.begin(), _systems.end(), system) != _systems.end();
}

// --- from opening to closing ---

void LearningSinglePanelController::Open(ILearningHost& host, const RowSystem& system) {
    // Only the addresses are kept, so host and row system must outlive the use of the list.
    _host = &host;
    _system = &system;
    _dontScroll = _isToBeFramed = false;
    _visibleModelObjects.clear();
}

// The late focus is stopped first, or the camera could still move for a list that is closed.
// `_visibleModelObjects` stays filled until the next `Open`; `ClearSpecialType` needs it here to
// find the structures to reset.
void LearningSinglePanelController::Close() {
    _lateFocus.Stop();
    _clearedWay.End();
    ClearSpecialType();
    HighlightRenderer::Instance().Clear();
}

// The list must not be empty. Of several structures only the first stays selected, and rows, sides
// and colours all follow from it.
void LearningSinglePanelController::Setup(const ModelObjectList& modelObjects) {
    SendUsageEvent(modelObjects);
    const ModelObjectPtr first = modelObjects.front();
    if (modelObjects.size() > 1) ChapterDisplay::Select({first});
    Chapter chapter = CreateChapter(first);
    // A chapter set up during an isolation still has `_isToBeFramed` set when the isolation ends.
    // If its structure is among the shown ones, the list keeps its scroll position, while the
    // pending flag still lets the body be framed.
    if (_isToBeFramed && Contains(_visibleModelObjects, first)) chapter.isNew = false;  // it has been read alone
    // A leftover from a tap in the chapter before must not swallow the first scroll of this one.
    if (chapter.isNew) _dontScroll = false;
    // Has to be set before `RenderModelSelectionChanged` below, which compares it with the
    // selection and drops it when they differ.
    if (chapter.isNew) _openedWith = first->GetParentSystemType() == BodySystemsType::Skeletal ? first : nullptr;
    SetRows(std::move(chapter.rows));
    // Fills `_visibleModelObjects`, in which the colouring that follows looks up the structure of
    // each row.
    if (!_allCellModels.empty()) ShowChapterOnBody(*first, chapter.isNew);
    RenderModelSelectionChanged({first});
    ReloadTable(chapter.isNew);
}

void LearningSinglePanelController::SendUsageEvent(const ModelObjectList& objects) const {
    std::vector<std::string> ids;
    for (const ModelObjectPtr& object : objects) ids.push_back(object->ObjectId());
    SendAnalyticsEvent("Show Learning", {{"Panel", GetNode()->Name()}, {"Models", engine::Join(ids, ",")}});
}

// `isNew` keeps its default of true, so without an override each set-up scrolls to the top and
// asks for framing, unless `Setup` itself takes the flag back.
LearningSinglePanelController::Chapter LearningSinglePanelController::CreateChapter(const ModelObjectPtr& modelObject) {
    const auto tree = LearningRows::GetLearningTree(*_system, *modelObject->Texts(), *modelObject);
    return {LearningRows::GetCellModels(*_system, tree.get(), SelectedIds())};
}

std::map<std::string, LearningCellModelPtr> LearningSinglePanelController::MapModelObjectIds() const {
    return LearningRows::MapModelObjectIds(_allCellModels);
}

ModelObjectPtr LearningSinglePanelController::StandIn(const ModelObjectPtr& rowObject,
                                                      const ModelObject& modelObject) const {
    return LearningRows::OnSideOf(rowObject, modelObject);
}

void LearningSinglePanelController::AddOnShownSides(const ModelObjectPtr& object, const ModelObject& modelObject,
                                                    ModelObjectList& objects) const {
    if (!_showsBothSides) return objects.push_back(StandIn(object, modelObject));
    objects.push_back(object);
    objects.push_back(LearningRows::OtherSideOf(*object));
}

ModelObjectList LearningSinglePanelController::ListedObjects(const ModelObject& modelObject) const {
    ModelObjectList listed;
    for (const LearningCellModelPtr& row : _allCellModels)
        if (row->ModelObject) AddOnShownSides(row->ModelObject, modelObject, listed);
    std::erase(listed, nullptr);
    return listed;
}

ModelObjectList LearningSinglePanelController::CompanionsOf(const ModelObject& modelObject) const {
    ModelObjectList companions;
    for (const std::string& id : Companions())
        if (const ModelObjectPtr object = BodyModelManager::Instance().FindBy(id))
            AddOnShownSides(object, modelObject, companions);
    std::erase(companions, nullptr);
    return companions;
}

// A structure that has no side opens both, which stay while the chapter does. So does one of head or trunk: half a
// pelvic floor, or half a face over a whole jaw, would be torn.
void LearningSinglePanelController::ShowChapterOnBody(const ModelObject& modelObject, bool isNew) {
    // Must be settled before the next line, as both lists of the coverage are built through
    // `AddOnShownSides`, which reads it. A hand muscle opened anew gets one side; if it is
    // selected in a chapter that already shows both and is not new, both stay.
    _showsBothSides = !LearningRows::OtherSideOf(modelObject) || !IsOfLimbs(modelObject) || (_showsBothSides && !isNew);
    const ChapterDisplay::Coverage coverage(ListedObjects(modelObject), CompanionsOf(modelObject));
    _visibleModelObjects = KeepsRelatedObjects() ? coverage.withRelated : coverage.listed;
    // Or-ed, so that a request made during an isolation survives the return below and is met by
    // the first set-up after it.
    _isToBeFramed |= isNew;
    if (ChapterDisplay::IsIsolated()) return;

    _clearedWay.End();  // what had stepped aside in the chapter before is hidden with it
    ChapterDisplay::ShowOnly(coverage.withRelated);
    // The exchange uses the request up even when there turns out to be nothing to frame.
    if (!std::exchange(_isToBeFramed, false) || _visibleModelObjects.empty()) return;
    ModelObjectList listed = coverage.listed;
    // Brings the structure itself to the front of the list. The order of the others is not kept by
    // the partition.
    std::ranges::partition(listed, [&](const ModelObjectPtr& object) { return object.get() == &modelObject; });
    ChapterDisplay::Frame(coverage.withRelated, std::move(listed));
}

// --- the table ---

void LearningSinglePanelController::SetRows(LearningCellModels rows) {
    // Both lists hold the same row objects, so a row lit through `_allCellModels` is lit in the
    // table too. Hidden rows still count for body and highlighting, but an index from the table
    // fits `_visibleCellModels` only.
    _visibleCellModels = _allCellModels = std::move(rows);
    std::erase_if(_visibleCellModels, [](const LearningCellModelPtr& row) { return row->Hidden; });
    // Comes last because it is built from `_allCellModels`.
    _modelObjectIdToModels = MapModelObjectIds();
}

void LearningSinglePanelController::ReloadTable(bool resetScroll) {
    _cellTemplate->SetUseForCalculations(true);
    _tableView->cellCountForTableView = [this](TableView&) { return static_cast<int>(_visibleCellModels.size()); };
    _tableView->sizeForCellInTableView = [this](TableView&, int index) { return SizeForCell(GetCellModel(index)); };
    _tableView->willShowCellAtIndex = [this](TableView&, TableViewCell& cell, int index) {
        // `GetCellModel` throws for an index past the end, so a cell that is asked for beyond the
        // current rows is left as it is.
        if (index >= std::ssize(_visibleCellModels)) return;
        static_cast<LearningCell&>(cell).Render(GetCellModel(index), index, [this](int tapped) {
            TapRow(tapped);
            return true;
        });
    };
    _tableView->Reload(true, resetScroll);
}

// A row without cached heights is rendered into the template first, and the getters are asked
// after that. The description is rounded up and the heading cut off: 12.3 and 20.7 with a padding
// of 8 give 13 + 8 + 20 = 41. A group row takes the size of the cell instead of heading and
// padding, and gets `GroupPadding` when it has a description or is connective: a size of 40 with
// the same description gives 40 + 13 + 10 = 63.
int LearningSinglePanelController::SizeForCell(const LearningCellModelPtr& row) const {
    LearningCell& cell = *_cellTemplate;
    if (!cell.HasHeightValuesCached(row)) cell.Render(row, 0);
    const int description = static_cast<int>(std::ceil(cell.GetDescriptionHeight(row, false)));
    const int heading = static_cast<int>(cell.GetHeadingCurrentHeight(row, false));
    if (!RowKinds::IsGroup(row->TreeNode.get())) return description + cell.GetCurrentPadding(row) + heading;
    const bool isPadded = description >= 1 || RowKinds::IsConnective(row->Content());
    return cell.size + description + (isPadded ? GroupPadding : 0);
}

// Searches from the bottom, so of several fitting rows the lowest wins. An empty list starts at -1
// and ends at once.
void LearningSinglePanelController::ScrollToLast(const std::function<bool(const LearningCellModel&)>& fits) {
    for (int index = static_cast<int>(_visibleCellModels.size()) - 1; index >= 0; --index)
        if (fits(*GetCellModel(index))) return _tableView->ScrollToItem(index);
}

// --- rows and structures ---

bool LearningSinglePanelController::Names(const AbstractObjectContent& content, const std::string& id) {
    // A local vector, so that `begin` and `end` belong to the same one.
    const std::vector<std::string> ids = content.ModelObjectIds();
    return std::find(ids.begin(), ids.end(), id) != ids.end();
}

LearningRows::Ids LearningSinglePanelController::SelectedIds() {
    return LearningRows::NormalizedIds(UIStateManager::CurrentBodySelection().Selected());
}

// Goes by all the ids that the texts of the row's structure name, not just by its own, and
// compares them with normalized ids. Only shown structures are searched, so a row whose structure
// is not on the body gives null.
ModelObjectPtr LearningSinglePanelController::KeptObject(const LearningCellModel& row) const {
    if (!row.ModelObject) return nullptr;
    const std::vector<std::string> ids = row.ModelObject->Texts()->ModelObjectIds();
    return LearningRows::SelectedOrFirst(_visibleModelObjects, [&](const ModelObject& object) {
        return std::ranges::find(ids, object.GetNormalizedObjectId()) != ids.end();
    });
}

// Ids without a row, and rows without a shown structure, are passed over silently, so the list may
// come back as it was.
void LearningSinglePanelController::AddKeptObjects(const TreeNode& node, ModelObjectList& objects) const {
    if (!node.Content()) return;
    for (const std::string& id : node.Content()->ModelObjectIds()) {
        const auto row = _modelObjectIdToModels.find(id);
        if (ModelObjectPtr object = row == _modelObjectIdToModels.end() ? nullptr : KeptObject(*row->second))
            objects.push_back(std::move(object));
    }
}

bool LearningSinglePanelController::IsModelContained(const ModelObjectList& models) const {
    return std::any_of(models.begin(), models.end(),
                       [this](const ModelObjectPtr& model) { return Contains(_visibleModelObjects, model); });
}

bool LearningSinglePanelController::ClickedOnModelObjectFilter(const ModelObjectPtr& model) {
    return Contains(_visibleModelObjects, model);
}

// Reaches only what is in `_visibleModelObjects` now, so it has to run before a new chapter
// replaces that list.
void LearningSinglePanelController::ClearSpecialType() {
    for (const ModelObjectPtr& object : _visibleModelObjects)
        ChapterDisplay::SetSpecial(*object, SpecialSelection::Default);
}

// --- following the selection ---

void LearningSinglePanelController::RenderModelSelectionChanged(const ModelObjectList& currentSelection) {
    // Before the return, so that rows are lit in an isolation too while the colours on the body
    // are left alone. `ColorizeRow` also depends on the flags set here.
    HighlightRows(currentSelection);
    if (ChapterDisplay::IsIsolated()) return;
    HighlightRenderer::Instance().Clear();
    for (const ModelObjectPtr& object : _visibleModelObjects)  // of two sides a row colours only one
        if (!Contains(currentSelection, object)) ChapterDisplay::Uncolor(*object);
    for (const LearningCellModelPtr& row : _allCellModels) ColorizeRow(*row);
    // A chapter of bones opens with all that it speaks of.
    if (currentSelection != ModelObjectList{_openedWith}) _openedWith = nullptr;
    _clearedWay.Keep(_openedWith ? ModelObjectList() : currentSelection);
}

// A row is lit when its own structure is selected or when all structures below it are. With three
// muscles under a heading, two selected leave it dark and the third lights it. The check for
// `empty` is needed because `all_of` is true for no elements, which would light each leaf.
void LearningSinglePanelController::HighlightRows(const ModelObjectList& selection) {
    const Ids selected = LearningRows::NormalizedIds(selection);
    const auto isSelected = [&](const AbstractObjectContent& content) {
        const std::vector<std::string> ids = content.ModelObjectIds();
        return std::any_of(ids.begin(), ids.end(), [&](const std::string& id) { return selected.contains(id); });
    };
    for (const LearningCellModelPtr& row : _allCellModels) {
        const LearningRows::Nodes below = LearningRows::GetAllChildrenRecursivelyWithModelObject(*row->TreeNode);
        const bool isWhole = !below.empty() && std::all_of(below.begin(), below.end(), [&](const auto& node) {
            return isSelected(*node->Content());
        });
        row->IsHighlighted = isWhole || (row->ModelObject && isSelected(*row->ModelObject->Texts()));
        // Or-ed, so that a value the row already has is not lost.
        row->ForceHighlight |= isWhole;
    }
}

// An unlit row takes the colour off its structure again. This is done for rows one by one, so
// `HighlightRows` must have run for the same selection.
void LearningSinglePanelController::ColorizeRow(const LearningCellModel& row) {
    const ModelObjectPtr object = KeptObject(row);
    if (!object) return;
    if (row.IsHighlighted) return ChapterDisplay::Highlight(*object, *object, *row.Content(), _highlighterAlpha);
    ChapterDisplay::Uncolor(*object);
    ChapterDisplay::SetType(*object, SelectionType::Default);
}

void LearningSinglePanelController::OnSelectionStateChanged() {
    _tableView->Refresh(true);
    // Read on a line of its own, so that the flag is used up even when the selection does not hold
    // exactly one structure. Otherwise it would suppress a later, unrelated scroll.
    const bool scrolls = !std::exchange(_dontScroll, false);
    if (scrolls && UIStateManager::CurrentBodySelection().Selected().size() == 1) ScrollToSelected();
}

void LearningSinglePanelController::ScrollToSelected() {
    const ModelObjectList& selected = UIStateManager::CurrentBodySelection().Selected();
    if (selected.empty()) return;
    ScrollToLast([&](const LearningCellModel& row) { return IsRowToScrollTo(row, *selected.front()); });
}

bool LearningSinglePanelController::IsRowToScrollTo(const LearningCellModel& row, const ModelObject& selected) const {
    return row.ModelObject && row.ModelObject->ObjectId() == selected.GetNormalizedObjectId();
}

// --- taps on rows ---

void LearningSinglePanelController::TapRow(int index) {
    // A heading chooses nothing, so it leaves the opening bone in place. For another row the
    // condition also empties `_openedWith`, and the current selection is kept clear at once, even
    // if the tap does not change it.
    if (!IsHeading(*GetCellModel(index)) && std::exchange(_openedWith, nullptr))
        _clearedWay.Keep(UIStateManager::CurrentBodySelection().Selected());
    if (DidSelectRow(index)) _host->SwitchView();
}

bool LearningSinglePanelController::IsHeading(const LearningCellModel& row) {
    return RowKinds::IsGroup(row.TreeNode.get()) || RowKinds::IsSubGroup(row.TreeNode.get(), false);
}

void LearningSinglePanelController::UnlightRows() {
    for (const LearningCellModelPtr& row : _allCellModels) row->IsHighlighted = false;
}

// In an isolation, headings and lit rows do nothing; another row ends the isolation first and then
// goes on as usual.
bool LearningSinglePanelController::SelectOrFocus(const LearningCellModel& row, bool doesBoth) {
    if (ChapterDisplay::IsIsolated()) {
        if (!EndsIsolation(row)) return false;
        _host->ToggleIsolateSelectedObject();
        _tableView->ResetTweener();
    }
    // Set before the selection changes, since `OnSelectionStateChanged` reads it to leave the list
    // where the user has tapped.
    _dontScroll = true;
    // A lit row below a lit one is selected instead of focused, which narrows the selection down.
    // With a whole group of three lit, the first tap on one of them selects it alone; the group is
    // then dark, and a second tap moves the camera.
    if ((row.IsHighlighted || doesBoth) && !IsBelowLitRow(row)) {
        FocusOnRow(row);
        if (!doesBoth) return true;
    }
    return SelectRow(row, doesBoth);
}

bool LearningSinglePanelController::IsBelowLitRow(const LearningCellModel& row) const {
    for (const TreeNode* node = row.TreeNode->Parent(); node; node = node->Parent()) {
        const auto above = std::find_if(_allCellModels.begin(), _allCellModels.end(),
                                        [node](const LearningCellModelPtr& other) { return other->TreeNode == node; });
        // The climb ends at the first ancestor without a row, whatever may be lit above it.
        if (above == _allCellModels.end()) return false;
        if ((*above)->IsHighlighted) return true;
    }
    return false;
}

// The row's own structure is preferred, then the shown one that stands for it. A row with neither
// frames the shown structures of its direct children, not of deeper ones.
void LearningSinglePanelController::FocusOnRow(const LearningCellModel& row) const {
    if (const ModelObjectPtr object =
            Contains(_visibleModelObjects, row.ModelObject) ? row.ModelObject : KeptObject(row)) {
        ObjectZoomer().Zoom(object);
        return;
    }
    ModelObjectList children;
    for (const TreeNode* child : row.TreeNode->Children()) AddKeptObjects(*child, children);
    ChapterDisplay::Frame(children);
}

bool LearningSinglePanelController::SelectRow(const LearningCellModel& row, bool focusesLater) {
    if (IsHeading(row)) return false;  // it chooses nothing
    // The old lights go out at once; the new ones come with the next
    // `RenderModelSelectionChanged`.
    UnlightRows();
    ModelObjectList objects;
    if (ModelObjectPtr own = KeptObject(row)) objects.push_back(std::move(own));
    for (const auto& node : LearningRows::GetAllChildrenRecursivelyWithModelObject(*row.TreeNode))
        AddKeptObjects(*node, objects);
    if (objects.empty()) return true;
    ChapterDisplay::Choose(objects);
    // The row's own structure was added first, so it is the one in front if it is shown; otherwise
    // it is the first one found below the row.
    if (focusesLater && !row.TreeNode->IsGroup()) FocusLaterOnPhones({objects.front()});
    return true;
}

void LearningSinglePanelController::FocusLaterOnPhones(ModelObjectList objects) {
    if (!GlobalState::IsPhone() || objects.empty()) return;
    // Of several quick taps only the last one moves the camera.
    _lateFocus.Stop();
    _lateFocus = engine::RoutineRunner::Start(FocusAfterPause(std::move(objects)), this);
}

}  // namespace atlas
