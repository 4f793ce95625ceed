// Lists what was selected, the newest first, and selects it again. It keeps nothing itself: the rows are read from the
// earlier states of the interface.
#pragma once

#include "engine/ui/Button.h"
#include "state/UIState.h"
#include "ui/lists/TableViewCell.h"
#include "ui/panels/PanelController.h"

namespace engine {
class Label;
}

namespace atlas {

class TableView;

class SelectionHistoryCell : public TableViewCell {
public:
    void Render(const SelectionState& selectionState, int index, std::function<void(int)> onClick);

    BOOST_DESCRIBE_CLASS(SelectionHistoryCell, (TableViewCell), (), (), (button, title, titleLatin, titleOnly))

private:
    engine::Ref<engine::Button> button;
    engine::Ref<engine::Label> title;
    engine::Ref<engine::Label> titleLatin;  // may be absent
    engine::Ref<engine::Label> titleOnly;   // for several structures
};

class SelectionHistoryController : public PanelController {
public:
    void Initalize();
    void Render();
    void SetupModel();
    const std::vector<UIState::Selection>& CellModels() const { return _cellModels; }
    const SelectionState& GetCellModel(int index) const { return *_cellModels.at(static_cast<std::size_t>(index)); }
    int GetHeightForRowInTableView() const { return tableItemCellHeight; }  // the same for all
    virtual void DidSelectRow(int index);

    BOOST_DESCRIBE_CLASS(SelectionHistoryController, (PanelController), (), (),
                         (tableItemCellHeight, CloseButton, tableView, noHistorySelectionLabel, _cellAmount))

protected:
    void OnBeginShow(const Callback& onComplete) override;

private:
    void Follow(const UIState& state);
    int CountCells() const;
    void FillCell(TableViewCell& cell, int row);

    int tableItemCellHeight = 50;
    engine::Ref<engine::Button> CloseButton;
    engine::Ref<TableView> tableView;
    engine::Ref<engine::Node> noHistorySelectionLabel;
    int _cellAmount = 100;  // at most
    std::vector<UIState::Selection> _cellModels;
    bool _initialized = false;
};

// Closes after the choice, as it covers the body.
class PhoneSelectionHistoryController : public SelectionHistoryController {
public:
    void DidSelectRow(int index) override;

    BOOST_DESCRIBE_CLASS(PhoneSelectionHistoryController, (SelectionHistoryController), (), (), ())
};

}  // namespace atlas
