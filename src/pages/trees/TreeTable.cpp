#include "pages/trees/TreeTable.h"

#include <stdexcept>

namespace atlas {

TableView& TreeTable::GetTableView() {
    if (_tableView) return *_tableView;
    _tableView = GetNode()->GetBelow<TableView>(true);  // a page may be filled before its panel is shown
    if (!_tableView)
        throw std::logic_error(GetNode()->Name() +
                               "does not have TableView in its children (or the TableView component is not active!");
    SetupTableViewDelegate();
    return *_tableView;
}

// While rows come or go the list may ask for one that the tree no longer has.
void TreeTable::SetupTableViewDelegate() {
    TableView& table = GetTableView();
    table.cellCountForTableView = [this](TableView&) { return GetNumberOfCells(); };
    table.sizeForCellInTableView = [this](TableView&, int index) {
        return index < GetNumberOfCells() ? ModelHelper().RowAt(index).CellSize : CellSize;
    };
    table.willShowCellAtIndex = [this](TableView&, TableViewCell& cell, int index) {
        if (index < GetNumberOfCells()) RenderCell(cell, index);
    };
}

}  // namespace atlas
