// A list of any length that has nodes only for the rows in view. It stands beside a ScrollView that scrolls one way and
// an IntKeyedPooler, whose template is the cell. Its owner says how many rows there are, and fills a cell whenever one
// is about to show a row:
//
//     _table->cellCountForTableView = [this](TableView&) { return _rows.size(); };
//     _table->willShowCellAtIndex = [this](TableView&, TableViewCell& cell, int row) { Fill(cell, _rows[row]); };
//     _table->Reload(true, true);
#pragma once

#include <functional>
#include <memory>
#include <set>
#include <vector>

#include "engine/scene/Component.h"
#include "ui/lists/Flow.h"
#include "ui/lists/TableViewCell.h"

namespace engine {
class ScrollTweener;
class ScrollView;
}  // namespace engine

namespace atlas {

class IntKeyedPooler;
class Poolable;

class TableView : public engine::Component {
public:
    std::function<int(TableView&)> cellCountForTableView;
    std::function<void(TableView&, TableViewCell&, int row)> willShowCellAtIndex;
    // Without it every row is `cellSize` long. Along the scroll axis, in canvas units.
    std::function<int(TableView&, int row)> sizeForCellInTableView;
    std::function<void(TableView&, TableViewCell&)> willHideCell;
    int cellSize = 100;

    // After the data has changed. Without rebuilding, rows in view keep their cells as they are filled.
    void Reload(bool rebuildCells, bool resetScroll);
    // Brings the cells up to date with what is in view; forced, it has all of them filled again.
    void Refresh(bool force);
    // Fills the cell of one row.
    void Refresh(int index);
    // The row's cell; one that is not in view gets one. Null for a row that does not exist.
    TableViewCell* GetTableViewCell(int index);
    // The rows that have a cell.
    Point visibleRange() const { return _visibleRange; }

    // Brings the row to the beginning of the view, smoothly.
    void ScrollToItem(int index);
    void ResetScroll();  // to the first row, at once
    void ResetTweener();

    // Rows that have come or gone, after the owner has changed its data: new ones come out from under the row above
    // them, the others make room. Calls back when everything has moved, at once where nobody sees it; never when
    // another change or a reload comes first. Of a set, only the first run of consecutive rows counts.
    void InsertCell(int index, std::function<void()> onCompleted = {}) { InsertCells({index}, std::move(onCompleted)); }
    void InsertCells(const std::set<int>& indexSet, std::function<void()> onCompleted = {});
    void RemoveCells(int index) { RemoveCells(index, 1, 0); }
    void RemoveCells(const std::set<int>& indexSet, int previousNumberOfCells, std::function<void()> onCompleted = {});
    void RemoveCells(int startIndex, int length, int previousNumberOfCells, std::function<void()> onCompletion = {});

    void OnEnabled() override;
    void OnDisabled() override;
    void OnRectSizeChanged() override { WatchSize(); }

    BOOST_DESCRIBE_CLASS(TableView, (engine::Component), (cellSize), (), ())

protected:
    // The poolers of the cells, and the one for this row's kind.
    virtual std::vector<IntKeyedPooler*> Poolers();
    virtual IntKeyedPooler* PoolerOf(int row);
    // Before rows are counted anew.
    virtual void ReadRowTypes() {}

private:
    struct Change;

    engine::ScrollView* View() const;
    void Prepare(IntKeyedPooler& pooler);
    void FillCell(TableViewCell& cell, int row);
    void OnDidDequeueForKey(Poolable* item, int row);
    void OnWillEnqueue(Poolable* item);
    void ReturnCell(int row);
    void ReturnAllCells();
    void CutMoveShort(TableViewCell& cell);
    std::unique_ptr<ISpacer> MakeSpacer();
    void PlaceKeptCells();
    void WatchSize();
    engine::Routine ReloadAtEndOfFrame();
    void ReloadInNewSize();
    void ScrollTo(int index, engine::ScrollTweener* tweener);  // at once without one

    // --- rows that come and go (TableViewRows.cpp) ---
    void InsertCellData(int startIndex, int length, const std::shared_ptr<Change>& change);
    void RemoveCellData(int startIndex, int length, const std::shared_ptr<Change>& change);
    void RemoveCellView(IntKeyedPooler& pooler, int row, int distance, const std::shared_ptr<Change>& change);
    void ApplyNewPositions(const std::shared_ptr<Change>& change);
    void RebindCells(int fromRow, int by);
    void FollowIntoView(int distance);
    bool ChangeUnseen(const std::function<void()>& onCompleted);
    std::function<void()> ReturnUnlessInView(IntKeyedPooler& pooler, int row);

    std::unique_ptr<ISpacer> _spacer;
    std::unique_ptr<Flow> _flow;
    int _reloads = 0;
    Point _visibleRange{0, 0};
    engine::Vector2 _reloadedSize{0};
    engine::Vector2 _reloadedSizeDelta{0};
    engine::RoutineHandle _reloading;
    std::vector<engine::Ref<TableViewCell>> _leaving;  // removed and still moving
};

}  // namespace atlas
