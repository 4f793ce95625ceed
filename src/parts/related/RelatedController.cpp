/*
 * Shows what is related to the selected structure as a foldable table and keeps its highlights in
 * step with the body. RelatedRows makes the rows; _cellModels holds those now unfolded and starts
 * with the headings alone. A tap goes through DidSelectRow, which highlights the structures first
 * and marks the rows after. _selectedModels lists what this page has highlighted, and removals
 * work from that list. FollowBody runs after state changes and scene actions, and drops the marks
 * of rows whose highlight is gone.
 */
#include "parts/related/RelatedController.h"

#include "body/filters/RegionObjectDataManager.h"
#include "body/looks/HighlightRenderer.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/model/BodyModelManager.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/selection/BodySceneActionController.h"
#include "state/FollowState.h"

namespace atlas {

REGISTER_CLASS(RelatedController);

namespace {

constexpr float SecondsOfFolding = 0.3f;

bool IsDrawn(const ModelObjectPtr& object) {
    return HighlightRenderer::Instance().IsHightlightRendering(object->SceneNode());
}

void SetIsPointedAt(const ModelObjectPtr& object, bool isPointedAt) {
    RegionObjectDataManager::Instance().SetIsPointedAt(object->ObjectId(), isPointedAt);
    object->Decorate(ModelObjectMaterialSetter::Instance(), true);
}

void RemoveHighlight(const ModelObjectPtr& object) {
    HighlightRenderer::Instance().Remove(object->SceneNode());
    SetIsPointedAt(object, false);
}

void ShowHidden(ModelObjectList objects) {
    std::erase_if(objects, [](const ModelObjectPtr& object) { return !object->IsHiddenType(); });
    if (!objects.empty()) BodySceneActionController::Instance().MakeAction(SceneAction::Show, objects, true);
}

bool Holds(const LearningCellModels& rows, const LearningCellModelPtr& row) {
    return std::find(rows.begin(), rows.end(), row) != rows.end();
}

}  // namespace

void RelatedController::OnCreated() {
    FollowState(this, [this](const UIState&) { FollowBody(); });
    BodySceneActionController::OnSceneActionExecuted().Add(this, &RelatedController::FollowBody);
}

void RelatedController::Select(const ModelObjectPtr& modelObject) {
    const bool opens = !IsShown();
    RowsPage::Select(modelObject);
    FollowBody();
    if (opens) ReloadTable(true);
}

void RelatedController::Close(bool deactivatePanel) {
    RowsPage::Close(deactivatePanel);
    RemoveHighlights();
    Mark({});
}

void RelatedController::ForgetBody() {
    // The old objects have given their nodes to the new ones.
    for (const ModelObjectPtr& old : std::exchange(_selectedModels, {}))
        if (const ModelObjectPtr object = BodyModelManager::Instance().FindBy(old->ObjectId())) RemoveHighlight(object);
    // Both keep pointers to the old objects. The groups are read again at the next Find.
    _groups = {};
    _rows = {};
}

// --- the rows ---

LearningCellModels RelatedController::CreateCellModels() {
    // The highlights go before the rows that show them are replaced. _groups is handed over so
    // that the hierarchy is read once for many structures.
    RemoveHighlights();
    _rows = RelatedRows(*_modelObject, _groups);
    return _rows.Headings();
}

void RelatedController::RenderCell(LearningCell& cell, int index) {
    const LearningCellModelPtr row = _cellModels[index];
    const ModelObjectList objects = _rows.GetModels(*row->Content());
    row->SetColorized(!objects.empty() && objects.front()->IsColorized());
    // Rows above it may fold while the cell stays.
    const auto place = [this, row] {
        return static_cast<int>(std::find(_cellModels.begin(), _cellModels.end(), row) - _cellModels.begin());
    };
    dynamic_cast<RelatedCell&>(cell).Render(
        row, index, [this, place](int) { Fold(place()); }, [this, place](int) { return DidSelectRow(place()); },
        [this, row] { Colorize(*row); });
}

void RelatedController::Fold(int index) {
    // The place of a row that is no longer shown comes in as the size of _cellModels, and such a
    // call does nothing.
    if (index >= std::ssize(_cellModels)) return;
    const LearningCellModelPtr row = _cellModels[index];
    const auto reloadSoon = [this] { _reloadAfterFolding = Delay(SecondsOfFolding, [this] { ReloadTable(false); }); };
    // A reload still waiting from an earlier fold would otherwise fall into the movement of this
    // one.
    _reloadAfterFolding.Cancel();
    row->Toggled = !row->Toggled;
    const int countBefore = static_cast<int>(_cellModels.size());
    if (row->Toggled) {
        const LearningCellModels children = _rows.ChildrenOf(*row);
        _cellModels.insert(_cellModels.begin() + index + 1, children.begin(), children.end());
        std::set<int> places;
        // Two children unfolded below index 1 are inserted at 2 and 3.
        for (int child = 1; child <= std::ssize(children); ++child) places.insert(index + child);
        if (!places.empty()) _tableView->InsertCells(places, reloadSoon);
        return;
    }
    const LearningCellModels subtree = _rows.SubtreeOf(row);
    // Groups further down are shut as well, because unfolding inserts the direct children only.
    for (const LearningCellModelPtr& below : subtree) below->Toggled = false;
    // Only rows that are shown count: a heading with two children, one of them an open group of
    // three, loses five rows, and with that group shut it loses two. They lie directly below the
    // heading, so one range from index + 1 covers them.
    const auto gone = std::erase_if(
        _cellModels, [&](const LearningCellModelPtr& shown) { return shown != row && Holds(subtree, shown); });
    if (gone > 0) _tableView->RemoveCells(index + 1, static_cast<int>(gone), countBefore, reloadSoon);
}

// --- highlights ---

bool RelatedController::DidSelectRow(int index) {
    if (index >= std::ssize(_cellModels)) return true;
    const LearningCellModelPtr row = _cellModels[index];
    const bool wasHighlighted = row->IsHighlighted;
    // A second tap on a heading clears it by way of an empty selection. On a group or a single
    // structure it keeps the highlight and zooms there.
    const bool clears = wasHighlighted && row->CellType == CellTypeEnum::Group;
    const LearningCellModels tapped = clears ? LearningCellModels() : _rows.SubtreeOf(row);
    const ModelObjectList objects = _rows.ObjectsOf(tapped);
    Highlight(objects);
    Mark(tapped);
    if (wasHighlighted && !objects.empty()) ObjectZoomer().Zoom(objects, _modelObject);
    ReloadTable(false);
    return true;
}

void RelatedController::Highlight(const ModelObjectList& objects) {
    // The same structures in another order count as unchanged, so a second tap does not build the
    // highlights anew.
    if (std::is_permutation(objects.begin(), objects.end(), _selectedModels.begin(), _selectedModels.end())) return;
    RemoveHighlights();
    for (const ModelObjectPtr& object : objects) SetIsPointedAt(object, true);
    // Showing is a scene action and may call FollowBody at once. _selectedModels is still empty
    // then; were it filled already, its structures would be dropped for not being drawn yet.
    ShowHidden(objects);
    _selectedModels = objects;
    for (const ModelObjectPtr& object : objects)
        HighlightRenderer::Instance().Add(object->SceneNode(),
                                          object->Texts()->GetColor().WithAlpha(_relatedHightlightAlpha),
                                          HighlightRenderer::SeeThrough);
}

void RelatedController::RemoveHighlights() {
    for (const ModelObjectPtr& object : std::exchange(_selectedModels, {})) RemoveHighlight(object);
}

void RelatedController::Mark(const LearningCellModels& rows) {
    for (const LearningCellModelPtr& item : _rows.Items()) item->IsHighlighted = Holds(rows, item);
    MarkHeadings();
}

void RelatedController::MarkHeadings() {
    for (const LearningCellModelPtr& heading : _rows.Headings()) {
        const LearningCellModels children = _rows.ChildrenOf(*heading);
        // A heading is marked when all its direct children are, so a tap on an only child marks
        // the heading too.
        heading->IsHighlighted =
            !children.empty() &&
            std::all_of(children.begin(), children.end(), [](const auto& child) { return child->IsHighlighted; });
    }
}

// Others take highlights and colours away too: Home, an undo.
void RelatedController::FollowBody() {
    if (!IsShown() || !_modelObject) return;
    for (const ModelObjectPtr& object : _selectedModels)
        if (!IsDrawn(object)) RemoveHighlight(object);  // or it would come back with a structure that was hidden
    std::erase_if(_selectedModels, std::not_fn(IsDrawn));
    for (const LearningCellModelPtr& item : _rows.Items()) {
        const ModelObjectList objects = _rows.ObjectsOf({item});
        // The first object decides for the row, and a row that stands for no objects keeps its
        // mark.
        if (!objects.empty() && !Contains(_selectedModels, objects.front())) item->IsHighlighted = false;
    }
    MarkHeadings();
    ReloadTable(false);
}

// --- colours ---

void RelatedController::Colorize(const LearningCellModel& row) {
    const ModelObjectList objects = _rows.GetModels(*row.Content());
    ModelObjectList hidden;
    const auto colors = std::make_shared<SceneActionData>();
    for (const ModelObjectPtr& object : objects) {
        if (object->IsHiddenType()) hidden.push_back(object);
        // The two colour lists run parallel to objects. Each object is switched on its own: a
        // coloured one gets NullColor and another the colour of its texts, so in a partly coloured
        // row the two kinds swap.
        colors->previous.color.push_back(object->ColorizedColor());
        colors->current.color.push_back(object->IsColorized() ? NullColor : object->Texts()->GetColor());
    }
    BodySceneActionController& actions = BodySceneActionController::Instance();
    actions.MakeAction(SceneAction::Show, hidden, true);
    actions.MakeAction(SceneAction::Colorize, objects, true, nullptr, colors);
}

}  // namespace atlas
