/*
 * Runs a table of rows about one structure, while derived pages supply the rows and draw them.
 * Select connects the handlers once and rebuilds `_cellModels` if the structure has changed; the
 * table's callbacks then read that list by index.
 */
#include "pages/rows/RowsPage.h"

#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "common/LocalizationManager.h"
#include "common/Tracking.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/lists/WhenShown.h"

namespace atlas {

void RowsPage::Show(const ModelObjectPtr& modelObject, const ContentPtr& selectedContent, std::function<void()>) {
    _selectedContent = selectedContent;
    Select(modelObject);
}

// Needs a structure that is not null. The exchange stores the new one and compares the old:
// selecting A twice keeps the rows and their scroll position, A and then B rebuilds them.
void RowsPage::Select(const ModelObjectPtr& modelObject) {
    Connect();
    _isShown = true;
    GetNode()->SetActive(true);
    SendAnalyticsEvent(UsageEvent(), {{"Model Id", modelObject->ObjectId()}});
    Tracking::Instance().Send(&ITrackingService::OnSelectionParts);
    if (std::exchange(_modelObject, modelObject) != modelObject) SetupModels();
}

void RowsPage::Close(bool deactivatePanel) {
    _isShown = false;
    if (deactivatePanel) GetNode()->SetActive(false);
}

void RowsPage::Connect() {
    if (std::exchange(_isConnected, true)) return;
    _tableView->cellCountForTableView = [this](TableView&) { return static_cast<int>(_cellModels.size()); };
    _tableView->sizeForCellInTableView = [this](TableView&, int index) { return HeightOf(index); };
    _tableView->willShowCellAtIndex = [this](TableView&, TableViewCell& cell, int index) {
        // Keeps an index from an earlier, longer list from reading past the end.
        if (index < std::ssize(_cellModels)) RenderCell(dynamic_cast<LearningCell&>(cell), index);
    };
    FollowState(this, [this](const UIState&) { FollowSelection(); });
    LocalizationManager::Instance().OnLanguageChanged.Add(this, &RowsPage::SetupModels);
    BodyModelManager::OnModelObjectsReplaced().Add(this, [this](const ModelObjectMapping& mapping) {
        // The structure is mapped to the new body before the rows are made from it. If the mapping
        // gives null, the list becomes empty.
        ForgetBody();
        _selectedContent = nullptr;
        if (_modelObject) _modelObject = mapping(_modelObject);
        SetupModels();
    });
}

void RowsPage::SetupModels() {
    _cellModels = _modelObject ? CreateCellModels() : LearningCellModels();
    ReloadTable(true);
}

void RowsPage::ReloadTable(bool resetScroll) {
    WhenShown::Render(*_tableView->GetNode(), [this, resetScroll] { _tableView->Reload(true, resetScroll); });
}

void RowsPage::FollowSelection() {
    const UIState& state = UIStateManager::Instance().CurrentState();
    const ModelObjectList& selected = state.BodySelectionState()->Selected();
    const bool hasEnded = !state.IsSelectedPanelOpened() && selected.empty();
    if (hasEnded) _selectedContent = nullptr;
    // Clears the pointer but leaves the rows, so the next Select of the same structure builds them
    // anew. On a phone it is enough that this structure has left the selection.
    if (hasEnded || (GlobalState::IsPhone() && !Contains(selected, _modelObject))) _modelObject = nullptr;
}

int RowsPage::HeightOf(int index) {
    if (index >= std::ssize(_cellModels)) return static_cast<int>(tableItemCellHeight);
    const float heading = _measuringCell->GetHeadingCurrentHeight(_cellModels[index], true);
    // With the default sizes a heading of 40 gives 60, and one of 58.2 gives 63.2, rounded up to
    // 64.
    return static_cast<int>(std::ceil(std::max(heading + tableItemCellPadding, tableItemCellHeight)));
}

}  // namespace atlas
