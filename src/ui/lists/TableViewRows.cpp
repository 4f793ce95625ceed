// Rows that come and go, with their moves.
#include "engine/base/Log.h"
#include "ui/lists/Poolers.h"
#include "ui/lists/TableView.h"
#include "ui/motion/Tweener.h"

namespace atlas {

// Counts the moves that have not ended, and the call that starts them.
struct TableView::Change {
    int running = 1;
    std::function<void()> onCompleted;

    void EndOne() {
        if (--running == 0 && onCompleted) onCompleted();
    }
    // Calls `then` when the cell has moved.
    static void Await(const std::shared_ptr<Change>& change, TableViewCell& cell, Tweener* move,
                      std::function<void()> then = {}) {
        ++change->running;
        cell.WhenMoved(move, [change, then] {
            if (then) then();
            change->EndOne();
        });
    }
};

namespace {

struct Run {
    int start = 0;
    int length = 0;
};

// Stretches of rows that follow one another.
std::vector<Run> RunsOf(const std::set<int>& rows) {
    std::vector<Run> runs;
    for (const int row : rows) {
        if (runs.empty() || runs.back().start + runs.back().length != row) runs.push_back({row, 0});
        ++runs.back().length;
    }
    return runs;
}

}  // namespace

void TableView::InsertCells(const std::set<int>& indexSet, std::function<void()> onCompleted) {
    const std::vector<Run> runs = RunsOf(indexSet);
    if (runs.empty() || ChangeUnseen(onCompleted)) return;
    const auto change = std::make_shared<Change>(Change{.onCompleted = std::move(onCompleted)});
    if (_flow) InsertCellData(runs[0].start, runs[0].length, change);
    if (_flow) ApplyNewPositions(change);
    change->EndOne();
}

void TableView::RemoveCells(const std::set<int>& indexSet, int previousNumberOfCells,
                            std::function<void()> onCompleted) {
    const std::vector<Run> runs = RunsOf(indexSet);
    if (runs.size() > 1) engine::LogError("tableview: trying to remove multiple sequences - should be only one!");
    if (!runs.empty())
        RemoveCells(runs[0].start, runs[0].length, previousNumberOfCells, std::move(onCompleted));
    else if (onCompleted)
        onCompleted();
}

void TableView::RemoveCells(int startIndex, int length, int, std::function<void()> onCompletion) {
    if (ChangeUnseen(onCompletion)) return;
    const auto change = std::make_shared<Change>(Change{.onCompleted = std::move(onCompletion)});
    if (_flow) RemoveCellData(startIndex, length, change);
    if (_flow) ApplyNewPositions(change);
    change->EndOne();
}

// What nobody sees move has arrived.
bool TableView::ChangeUnseen(const std::function<void()>& onCompleted) {
    if (!_flow || IsActiveAndEnabled()) return false;
    Reload(true, false);
    if (onCompleted) onCompleted();
    return true;
}

// From this row on, cells go along with their rows, which have another number now. They are pinned where they are.
void TableView::RebindCells(int fromRow, int by) {
    for (IntKeyedPooler* pooler : Poolers()) {
        std::map<int, engine::Ref<Poolable>> rebound;
        for (const auto& [row, item] : pooler->Collection) {
            const bool moves = row >= fromRow;
            if (auto* cell = item && moves ? item->Get<TableViewCell>() : nullptr) cell->Pin(_flow->GetCellOffset(row));
            rebound.emplace(moves ? row + by : row, item);
        }
        pooler->Collection = std::move(rebound);
    }
}

// Rows that have come into view get a cell this far from their place, and go there with the others.
void TableView::FollowIntoView(int distance) {
    for (int row = _visibleRange.x; row <= _visibleRange.y; ++row) {
        const IntKeyedPooler* pooler = PoolerOf(row);
        if (!pooler || pooler->HasKey(row)) continue;
        if (TableViewCell* cell = GetTableViewCell(row)) cell->Pin(_flow->GetCellOffset(row, distance));
    }
}

// The new rows start behind the row above them, as one block.
void TableView::InsertCellData(int startIndex, int length, const std::shared_ptr<Change>& change) {
    RebindCells(startIndex, length);
    ReadRowTypes();
    const int sizeBefore = _spacer->TotalSize();
    for (int row = startIndex; row < startIndex + length; ++row) _spacer->Insert(row);
    const int blockSize = _spacer->TotalSize() - sizeBefore;
    _visibleRange = _flow->GetVisibleCellRange();
    for (int row = std::max(startIndex, _visibleRange.x); row < startIndex + length && row <= _visibleRange.y; ++row) {
        TableViewCell* cell = GetTableViewCell(row);
        if (!cell) continue;
        Tweener* move = cell->InsertBy(_flow->GetCellOffset(row), _flow->GetCellOffset(row, -blockSize));
        cell->GetNode()->SetAsFirstSibling();
        Change::Await(change, *cell, move, ReturnUnlessInView(*PoolerOf(row), row));
    }
    FollowIntoView(-blockSize);
}

// The removed rows go behind the row above them; those that come into view follow the ones before them.
void TableView::RemoveCellData(int startIndex, int length, const std::shared_ptr<Change>& change) {
    int blockSize = 0;
    for (int row = startIndex; row < startIndex + length; ++row) blockSize += _spacer->GetSize(row);
    for (IntKeyedPooler* pooler : Poolers())
        for (int row = startIndex; row < startIndex + length; ++row)
            if (pooler->HasKey(row)) RemoveCellView(*pooler, row, blockSize, change);
    RebindCells(startIndex + length, -length);
    ReadRowTypes();
    for (int row = startIndex + length; row-- > startIndex;) _spacer->Remove(row);
    _visibleRange = _flow->GetVisibleCellRange();
    FollowIntoView(blockSize);
}

void TableView::RemoveCellView(IntKeyedPooler& pooler, int row, int distance, const std::shared_ptr<Change>& change) {
    auto* cell = pooler.GetScript<TableViewCell>(row);
    pooler.Collection.erase(row);
    if (!cell) return;
    _leaving.emplace_back(cell);
    cell->GetNode()->SetAsFirstSibling();
    Tweener* move = cell->RemoveBy(_flow->GetCellOffset(row, -distance));
    Change::Await(change, *cell, move, [this, leaving = engine::Ref(cell), home = &pooler] {
        if (std::erase(_leaving, leaving) > 0 && leaving) home->EnqueueScript(leaving);
    });
}

// For the end of a cell's move.
std::function<void()> TableView::ReturnUnlessInView(IntKeyedPooler& pooler, int row) {
    return [this, row, home = &pooler, item = pooler.GetItem(row)] {
        if (!IsInside(_visibleRange, row) && home->GetItem(row) == item) home->EnqueueByKey(row);
    };
}

void TableView::ApplyNewPositions(const std::shared_ptr<Change>& change) {
    _flow->SizeContent();
    for (IntKeyedPooler* pooler : Poolers())
        for (const auto& [row, item] : std::map(pooler->Collection)) {
            auto* cell = item ? item->Get<TableViewCell>() : nullptr;
            Tweener* move = cell ? cell->Shift(_flow->GetCellOffset(row)) : nullptr;
            if (!move) {
                // The list may have been scrolled since the last refresh.
                if (!IsInside(_visibleRange, row) && !(cell && cell->IsMoving())) pooler->EnqueueByKey(row);
                continue;
            }
            Change::Await(change, *cell, move, ReturnUnlessInView(*pooler, row));
        }
}

}  // namespace atlas
