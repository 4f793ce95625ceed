/*
 * Fills a table with earlier selections and selects one of them again on a click. Initalize wires
 * the table's callbacks and follows the interface state; while the history is open, Render
 * rebuilds _cellModels from the states in UIStateManager and then reloads the table, which asks
 * back through CountCells and FillCell. A click travels from the cell through DidSelectRow to
 * SelectInWholeBody. The models have to be set up before the reload, since a row number is an
 * index into them.
 */
#include "selection/history/SelectionHistoryController.h"

#include "body/model/ModelObject.h"
#include "common/LocalizationManager.h"
#include "common/Tracking.h"
#include "engine/base/Log.h"
#include "engine/ui/Label.h"
#include "selection/SelectInWholeBody.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/lists/TableView.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(SelectionHistoryCell);
REGISTER_CLASS(SelectionHistoryController);
REGISTER_CLASS(PhoneSelectionHistoryController);

namespace {

// Of neighbours, the same structure counts once, and so does a selection of several that has grown or shrunk.
bool Repeats(const ModelObjectList& older, const ModelObjectList& newer) {
    // For selections of several only the sizes count, so {A, B} and {C, D} are a repeat as well;
    // {A} and {B} are not.
    return (older.size() > 1 && newer.size() > 1) || older == newer;
}

std::string NamesOf(const ModelObjectList& objects) {
    std::vector<std::string> names;
    for (const ModelObjectPtr& object : objects) names.push_back(object->DecoratedName());
    return "<b>" + Localized(ShortLocalizationKeys::MultipleSelection) + ":</b> " + engine::Join(names, ", ");
}

void ToggleHistory() { UIStateManager::Instance().ClickedOnHistoryButton(); }

}  // namespace

void SelectionHistoryCell::Render(const SelectionState& selectionState, int index, std::function<void(int)> onClick) {
    const ModelObjectList& selected = selectionState.Selected();
    const bool isOne = selected.size() == 1;
    // Each label is written in both cases, so a cell that showed one structure keeps no old name
    // when it now stands for several.
    SetText(title, isOne ? selected.front()->DecoratedName() : "");
    SetText(titleLatin, isOne ? selected.front()->DecoratedLatin() : "");
    SetText(titleOnly, isOne ? "" : NamesOf(selected));
    BindClick(button, this, [=] { onClick(index); });
}

void SelectionHistoryController::Initalize() {
    if (std::exchange(_initialized, true)) return;
    tableView->cellSize = GetHeightForRowInTableView();
    tableView->cellCountForTableView = [this](TableView&) { return CountCells(); };
    tableView->willShowCellAtIndex = [this](TableView&, TableViewCell& cell, int row) { FillCell(cell, row); };
    FollowState(this, [this](const UIState& state) { Follow(state); });
    BindClick(CloseButton, this, &ToggleHistory);
}

void SelectionHistoryController::Follow(const UIState& state) {
    // Render is called here only when ShowPanel returns false; a panel that begins to show renders
    // through OnBeginShow.
    if (!state.IsHistoryOpened())
        ClosePanel([this] { _cellModels.clear(); });
    else if (!ShowPanel())
        Render();
}

void SelectionHistoryController::OnBeginShow(const Callback& onComplete) {
    PanelController::OnBeginShow(onComplete);
    Tracking::Instance().Send(&ITrackingService::DoHistory);
    Render();
}

void SelectionHistoryController::Render() {
    SetupModel();
    tableView->Reload(true, true);
    SetActive(noHistorySelectionLabel, _cellModels.empty());
}

void SelectionHistoryController::SetupModel() {
    _cellModels.clear();
    const std::deque<UIState>& states = UIStateManager::Instance().States();
    // Index 0 is left out: of four states, 3, 2 and 1 are read. The limit counts the rows taken,
    // not the states looked at.
    for (std::size_t i = states.size() - 1; i > 0 && std::ssize(_cellModels) < _cellAmount; --i) {
        const UIState::Selection& selection = states[i].BodySelectionState();
        // This holds for an empty selection too, so states with nothing selected give no row.
        if (std::ranges::none_of(selection->Selected(), &ModelObject::IsVisibleInSex)) continue;
        // The comparison is with the last row taken, so {A}, nothing, {A} gives one row. Of {A},
        // {A, B}, {A, B, C} the last and the first remain.
        if (_cellModels.empty() || !Repeats(selection->Selected(), _cellModels.back()->Selected()))
            _cellModels.push_back(selection);
    }
}

int SelectionHistoryController::CountCells() const {
    engine::LogInfo("cell count: " + std::to_string(_cellModels.size()));
    return static_cast<int>(_cellModels.size());
}

void SelectionHistoryController::FillCell(TableViewCell& cell, int row) {
    // Closing clears the models without a reload, so the table may still ask for a row that has
    // none; at() would throw for it.
    if (row >= std::ssize(_cellModels)) return;
    cell.Get<SelectionHistoryCell>()->Render(GetCellModel(row), row, [this](int index) { DidSelectRow(index); });
}

void SelectionHistoryController::DidSelectRow(int index) {
    if (index >= std::ssize(_cellModels)) return;
    SelectInWholeBody(GetCellModel(index).Selected());
}

void PhoneSelectionHistoryController::DidSelectRow(int index) {
    // The choice comes first, because closing the panel clears the models that the index refers
    // to.
    SelectionHistoryController::DidSelectRow(index);
    ToggleHistory();
}

}  // namespace atlas
