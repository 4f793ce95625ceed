/*
 * Lays out bookmarks as cards in a scroll view and keeps cells only for the rows in view. Arranged
 * works out columns and sizes from the width of the viewport; Refresh uses them to set the height
 * of the content, frees cells that have left the view and places one for each visible bookmark.
 * Scrolling and changes of the list or the selection all end in Refresh. Cells that are free keep
 * waiting in _cells for their next bookmark.
 */
#include "bookmarks/gallery/EPosterGrid.h"

#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollView.h"

namespace atlas {

using engine::ScrollView;
using engine::Vector2;

REGISTER_CLASS(EPosterGrid);

constexpr float Top = 4;  // for the frame of a selected cell

void EPosterGrid::OnCreated() { Get<ScrollView>()->OnValueChanged.Add(this, &EPosterGrid::Refresh); }

void EPosterGrid::Reload(BookmarkList bookmarks) {
    _bookmarks = std::move(bookmarks);
    // Freeing every cell makes even a bookmark that stays in the list load its preview again.
    // Select below does the refresh.
    for (const auto& cell : _cells) cell->Bind(nullptr);
    Get<ScrollView>()->StopMovement();
    Get<ScrollView>()->Content()->SetAnchoredPosition({0, 0});
    Select(nullptr);
}

void EPosterGrid::Remove(const BookmarkPtr& bookmark) {
    std::erase(_bookmarks, bookmark);
    Select(nullptr);
}

void EPosterGrid::Select(BookmarkPtr bookmark) {
    _selected = std::move(bookmark);
    Refresh();
    OnSelectionChanged.Raise();
}

void EPosterGrid::BringIntoView(const BookmarkPtr& bookmark) {
    const auto found = std::ranges::find(_bookmarks, bookmark);
    if (found == _bookmarks.end()) return;
    const Arrangement cards = Arranged();
    const float top = cards.PlaceOf(static_cast<int>(found - _bookmarks.begin())).y;
    engine::RectTransform& content = *Get<ScrollView>()->Content();
    const float lowest = top + cards.size.y + _gap - Get<ScrollView>()->Viewport()->Size().y;
    // With a view of 600, a gap of 16 and a card of 240 at 964, lowest is 620 and the upper limit
    // 960. A scroll of 0 becomes 620, 2000 becomes 960, and 700 stays. If the card is higher than
    // the view, its top wins.
    const float scrolled = std::min(std::max(content.AnchoredPosition().y, lowest), top - Top);
    Get<ScrollView>()->StopMovement();
    content.SetAnchoredPosition({content.AnchoredPosition().x, scrolled});
    Refresh();
}

EPosterGrid::Arrangement EPosterGrid::Arranged() const {
    // One gap is added because the last column needs none. A view of 1000 gives 952 + 16 = 968,
    // and 968 / 288 makes 3 columns, each 322 - 16 = 306 wide. The lower bound ensures at least
    // one column.
    const float room = std::max(Get<ScrollView>()->Viewport()->Size().x - 2 * _margin, _leastCellWidth) + _gap;
    const int columns = static_cast<int>(room / (_leastCellWidth + _gap));
    const float width = std::floor(room / static_cast<float>(columns)) - _gap;
    const Vector2 size(width, std::round(width / _pictureRatio) + _textHeight);
    return {.columns = columns, .first = {_margin, Top}, .size = size, .step = size + _gap};
}

void EPosterGrid::Refresh() {
    const Vector2 view = Get<ScrollView>()->Viewport()->Size();
    engine::RectTransform& content = *Get<ScrollView>()->Content();
    const int count = static_cast<int>(_bookmarks.size());
    const Arrangement cards = Arranged();
    const auto& [columns, start, size, step] = cards;
    // Rows are rounded up: 7 cards in 3 columns need 3. The gap after the last row gives way to
    // the margin.
    content.SetHeight(Top + static_cast<float>((count + columns - 1) / columns) * step.y - _gap + _margin);

    const auto firstOfRowAt = [&](float depth, int further) {
        // Clamped, as scrolling past either end would give indices outside the list. With rows of
        // 275, 3 columns and 7 cards, a depth of 300 begins at card 3, and 900 with one row
        // further gives 12, cut to 7.
        return std::clamp((static_cast<int>(std::floor(depth / step.y)) + further) * columns, 0, count);
    };
    const float scrolled = content.AnchoredPosition().y - Top;
    const int first = firstOfRowAt(scrolled, 0), end = firstOfRowAt(scrolled + view.y, 1);
    const std::span inView(_bookmarks.begin() + first, _bookmarks.begin() + end);
    // Before the loop below, so that it can use these cells again instead of copying new ones.
    for (const auto& cell : _cells)
        if (cell->GetBookmark() && std::ranges::count(inView, cell->GetBookmark()) == 0) cell->Bind(nullptr);

    for (int index = first; const BookmarkPtr& bookmark : inView) {
        EPosterCell& cell = CellOf(bookmark);
        const Vector2 place = cards.PlaceOf(index);
        cell.GetNode()->Rect()->SetSizeDelta(size);
        cell.GetNode()->Rect()->SetAnchoredPosition({place.x, -place.y});
        cell.ShowSelected(bookmark == _selected);
        ++index;
    }
}

EPosterCell& EPosterGrid::CellOf(const BookmarkPtr& bookmark) {
    const auto showing = [&](const BookmarkPtr& shown) {
        return std::ranges::find_if(_cells, [&](const auto& cell) { return cell->GetBookmark() == shown; });
    };
    // A cell that already shows the bookmark is kept, so scrolling does not load its preview anew.
    if (const auto cell = showing(bookmark); cell != _cells.end()) return **cell;
    const auto idle = showing(nullptr);
    EPosterCell& cell = idle != _cells.end() ? **idle : MakeCell();
    cell.Bind(bookmark);
    return cell;
}

EPosterCell& EPosterGrid::MakeCell() {
    EPosterCell* cell = engine::Node::Copy(_cellTemplate, _cellTemplate->Parent())->Get<EPosterCell>();
    // The bookmark is asked for when the event comes, since the same cell shows different ones
    // over time.
    cell->OnSelected.Add(this, [this, cell](bool isOn) { Select(isOn ? cell->GetBookmark() : nullptr); });
    cell->OnOpen.Add(this, [this] { OnOpen.Raise(); });
    _cells.emplace_back(cell);
    return *cell;
}

}  // namespace atlas
