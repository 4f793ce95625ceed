// Feeds the list below its node from the rows of a tree; subclasses have the rows and fill the cells.
#pragma once

#include "pages/trees/TableModel.h"
#include "ui/lists/TableView.h"

namespace atlas {

class TreeTable : public engine::Component {
public:
    int CellSize = TreeNode::DefaultCellSize;  // of the rows that the table makes

    virtual TableModel& ModelHelper() = 0;
    // Found and wired at its first use; throws when there is none.
    TableView& GetTableView();
    void SetupTableViewDelegate();
    int GetNumberOfCells() { return ModelHelper().Count(); }
    bool IsFullyExpanded() { return ModelHelper().IsFullyExpanded(); }

    BOOST_DESCRIBE_CLASS(TreeTable, (engine::Component), (CellSize), (), ())

protected:
    virtual void RenderCell(TableViewCell& cell, int index) = 0;

private:
    engine::Ref<TableView> _tableView;
};

}  // namespace atlas
