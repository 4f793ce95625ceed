#include "ui/lists/TableView.h"

#include "engine/app/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/input/PointerRouter.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollTweener.h"
#include "engine/ui/ScrollView.h"
#include "ui/lists/Poolers.h"

namespace atlas {

REGISTER_CLASS(TableView);

namespace {

std::string TitleOf(const TableViewCell& cell) {
    const auto* title = cell.GetNode()->GetBelow<engine::Label>(true);
    return title ? title->Text() : "";
}

}  // namespace

engine::ScrollView* TableView::View() const { return Get<engine::ScrollView>(); }
std::vector<IntKeyedPooler*> TableView::Poolers() { return GetNode()->GetAll<IntKeyedPooler>(); }
IntKeyedPooler* TableView::PoolerOf(int) { return Get<IntKeyedPooler>(); }

void TableView::OnEnabled() {
    if (View()) View()->OnValueChanged.Add(this, [this](engine::Vector2) { Refresh(false); });
    WatchSize();
}

void TableView::OnDisabled() {
    if (View()) View()->OnValueChanged.RemoveAllOf(this);
}

// --- cells ---

// The list may be filled before its panel is shown for the first time.
void TableView::Prepare(IntKeyedPooler& pooler) {
    pooler.EnsureCreated();
    pooler.didDequeueForKey = [this](Poolable* item, int row) { OnDidDequeueForKey(item, row); };
    pooler.willEnqueue = [this](Poolable* item) { OnWillEnqueue(item); };
}

void TableView::OnDidDequeueForKey(Poolable* item, int row) {
    auto* cell = item->Get<TableViewCell>();
    if (!cell) return engine::LogError("The template of the list's cells has no TableViewCell", GetNode());
    engine::Node* node = cell->GetNode();
    node->SetParent(View()->Content()->GetNode(), false);
    node->SetLocalScale({1, 1, 1});
    cell->SetAlpha(1);
    _flow->ConfigureCell(*cell, row);
    cell->Show(_flow->GetCellOffset(row));
    node->SetActive(true);
    FillCell(*cell, row);
}

void TableView::OnWillEnqueue(Poolable* item) {
    auto* cell = item->Get<TableViewCell>();
    if (!cell) return;
    CutMoveShort(*cell);
    if (willHideCell) willHideCell(*this, *cell);
}

// The move counts as ended. Whoever waits for it hears of it in the next frame, when the rows are in order again.
void TableView::CutMoveShort(TableViewCell& cell) {
    if (std::function<void()> moved = cell.TakeMovedCall()) Delay(0, std::move(moved));
    cell.StopMove();
}

void TableView::FillCell(TableViewCell& cell, int row) {
    if (!willShowCellAtIndex) return;
    const std::string before = TitleOf(cell);
    willShowCellAtIndex(*this, cell, row);
    if (TitleOf(cell) != before) engine::PointerRouter::Replace(*cell.GetNode());  // what else changes may be a mark
}

TableViewCell* TableView::GetTableViewCell(int index) {
    IntKeyedPooler* pooler = _flow && _spacer->Has(index) ? PoolerOf(index) : nullptr;
    const Poolable* item = pooler ? pooler->DequeueByKey(index) : nullptr;
    auto* cell = item ? item->Get<TableViewCell>() : nullptr;
    if (cell) cell->SetAlpha(1);
    return cell;
}

void TableView::ReturnCell(int row) {
    for (IntKeyedPooler* pooler : Poolers()) pooler->EnqueueByKey(row);
}

// --- what is in view ---

void TableView::Refresh(bool force) {
    if (!_flow) return;
    const Point range = _flow->GetVisibleCellRange();
    if (!force && range == _visibleRange) return;
    const Point before = std::exchange(_visibleRange, range);
    const int reloads = _reloads;  // the owner may reload the list while it fills a cell
    for (int row = before.x; row <= before.y && reloads == _reloads; ++row)
        if (!IsInside(range, row)) ReturnCell(row);
    for (int row = range.x; row <= range.y && reloads == _reloads; ++row) {
        TableViewCell* cell = GetTableViewCell(row);
        if (force && cell && reloads == _reloads) FillCell(*cell, row);
    }
}

void TableView::Refresh(int index) {
    if (TableViewCell* cell = GetTableViewCell(index)) FillCell(*cell, index);
}

void TableView::Reload(bool rebuildCells, bool resetScroll) {
    const double start = engine::Clock::Stopwatch();
    ++_reloads;
    if (rebuildCells) ReturnAllCells();
    _visibleRange = EmptyRange;
    if (!cellCountForTableView) return engine::LogError("cell count for table view is not set!: " + GetNode()->Name());
    if (!View() || !View()->Content()) return engine::LogError("The list has no scroll view with a content", GetNode());

    for (IntKeyedPooler* pooler : Poolers()) Prepare(*pooler);
    ReadRowTypes();
    _reloadedSize = GetNode()->Rect()->Size();
    _reloadedSizeDelta = GetNode()->Rect()->SizeDelta();
    std::unique_ptr<ISpacer> spacer = MakeSpacer();
    const bool isShorter = _spacer && spacer->TotalSize() < _spacer->TotalSize();
    _flow = std::make_unique<Flow>(*View(), *spacer);
    _spacer = std::move(spacer);
    _flow->SizeContent();
    if (resetScroll)
        ResetScroll();
    else if (isShorter)  // its end may lie above the view now
        View()->SetNormalizedPosition(View()->NormalizedPosition());
    PlaceKeptCells();
    Refresh(false);
    View()->TellAgain();  // the owner may still bring the list back to where it was
    const double milliseconds = (engine::Clock::Stopwatch() - start) * 1000;
    engine::LogWarning("--------------Time to reload table " + engine::ToFixed(milliseconds, 1));
}

std::unique_ptr<ISpacer> TableView::MakeSpacer() {
    const int count = cellCountForTableView(*this);
    if (!sizeForCellInTableView) return std::make_unique<UniformSpacer>(cellSize, count);
    return std::make_unique<NonUniformSpacer>([this](int row) { return sizeForCellInTableView(*this, row); }, count);
}

// Cells that stay with their rows are not filled again, but the rows may have another size and place now.
void TableView::PlaceKeptCells() {
    const Point range = _flow->GetVisibleCellRange();
    for (IntKeyedPooler* pooler : Poolers())
        for (const auto& [row, item] : std::map(pooler->Collection)) {
            auto* cell = item ? item->Get<TableViewCell>() : nullptr;
            if (!cell || !IsInside(range, row) || PoolerOf(row) != pooler) {
                pooler->EnqueueByKey(row);
                continue;
            }
            CutMoveShort(*cell);
            _flow->ConfigureCell(*cell, row);
            cell->Show(_flow->GetCellOffset(row));
        }
}

// Nobody hears any more of a change that was under way: its rows are gone.
void TableView::ReturnAllCells() {
    const std::vector<IntKeyedPooler*> poolers = Poolers();
    for (IntKeyedPooler* pooler : poolers) {
        for (const auto& [row, item] : pooler->Collection)
            if (auto* cell = item ? item->Get<TableViewCell>() : nullptr) cell->StopMove();
        pooler->EnqueueAll();
    }
    for (const engine::Ref<TableViewCell>& cell : std::exchange(_leaving, {})) {
        if (!cell) continue;
        cell->StopMove();
        poolers.front()->EnqueueScript(cell);
    }
}

// --- scrolling ---

void TableView::ScrollToItem(int index) { ScrollTo(index, Get<engine::ScrollTweener>()); }

void TableView::ScrollTo(int index, engine::ScrollTweener* tweener) {
    const std::optional<float> position = _flow ? _flow->ScrollPositionOf(index) : std::nullopt;
    if (!position) return;
    if (View()->Horizontal())
        tweener ? tweener->ScrollHorizontally(*position) : View()->SetHorizontalPosition(*position);
    else
        tweener ? tweener->ScrollVertically(*position) : View()->SetVerticalPosition(*position);
}

void TableView::ResetScroll() {
    ResetTweener();
    if (!View() || !View()->Content()) return;
    View()->StopMovement();
    View()->Content()->SetAnchoredPosition({0, 0});
}

void TableView::ResetTweener() {
    if (auto* tweener = Get<engine::ScrollTweener>()) tweener->Reset();
}

// --- the view's size ---

// A list that was filled for another size is filled anew, once the frame has settled.
void TableView::WatchSize() {
    if (!cellCountForTableView || !IsActiveAndEnabled() || _reloading.IsRunning()) return;
    if (GetNode()->Rect()->Size() != _reloadedSize) _reloading = StartRoutine(ReloadAtEndOfFrame());
}

engine::Routine TableView::ReloadAtEndOfFrame() {
    co_await engine::EndOfFrame();
    if (GetNode()->Rect()->Size() != _reloadedSize) ReloadInNewSize();
}

// A list that was given another size begins anew. One that only goes along with its panel keeps its place, and its
// first row where the rows have another length now.
void TableView::ReloadInNewSize() {
    if (!_flow || GetNode()->Rect()->SizeDelta() != _reloadedSizeDelta) return Reload(false, true);
    const int firstRow = _flow->FirstRow();
    const int length = _spacer->TotalSize();
    View()->SetNormalizedPosition(View()->NormalizedPosition());
    Reload(false, false);
    if (_spacer->TotalSize() != length && _spacer->Has(firstRow)) ScrollTo(firstRow, nullptr);
}

}  // namespace atlas
