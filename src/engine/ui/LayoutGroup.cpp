/*
 * Works out where the children of a group go and how much room they need, one axis at a time.
 * Arrange sets places and sizes within the present rect, while ContentSize adds up what the
 * content would take, padding included. Both start from PlacedChildren, so they agree on who
 * counts. Distances run from the left or the top edge. The horizontal pass has to come first for
 * grids, because the number of columns, and with it the number of rows, follows from the width.
 */
#include "engine/ui/LayoutGroup.h"

#include <numeric>

#include "engine/ui/LayoutItem.h"

namespace engine {

REGISTER_CLASS(VerticalGroup);
REGISTER_CLASS(HorizontalGroup);
REGISTER_CLASS(GridGroup);

void LayoutGroup::SetPadding(Padding padding) { Change(_padding, padding); }
void LayoutGroup::SetAlignment(TextAnchor alignment) { Change(_alignment, alignment); }

std::vector<RectTransform*> LayoutGroup::PlacedChildren() const {
    std::vector<RectTransform*> placed;
    for (const Node* child : GetNode()->Children()) {
        // Looks at the child's own active flag, and passes over nodes without a rect.
        RectTransform* rect = child->ActiveSelf() ? child->Rect() : nullptr;
        const LayoutItem* item = rect ? ItemOf(*rect) : nullptr;
        if (rect && !(item && item->IsIgnored())) placed.push_back(rect);
    }
    return placed;
}

const LayoutItem* LayoutGroup::ItemOf(const RectTransform& child) {
    const LayoutItem* item = child.GetParts().layoutItem;
    // A disabled item counts as none, so neither its growth nor its ignoring applies.
    return item && item->Enabled() ? item : nullptr;
}

float LayoutGroup::SizeOf(const RectTransform& child, Axis axis) { return child.PresentSize()[static_cast<int>(axis)]; }

void LayoutGroup::Place(RectTransform& child, Axis axis, float distance, float size) {
    child.PlaceInGroup(static_cast<int>(axis), distance, size);
}

float LayoutGroup::PaddingAround(Axis axis) const {
    return axis == Axis::Horizontal ? _padding.left + _padding.right : _padding.top + _padding.bottom;
}

// Negative when the padding is larger than the rect; callers have to cope with that.
float LayoutGroup::RoomInside(Axis axis) const { return SizeOf(*GetNode()->Rect(), axis) - PaddingAround(axis); }

float LayoutGroup::AlignmentFraction(Axis axis) const {
    // Distances are counted from the top, against the direction of the vertical fraction, so that
    // one is turned round.
    return axis == Axis::Horizontal ? HorizontalFraction(_alignment) : 1 - VerticalFraction(_alignment);
}

// --- columns and rows ---

void LinearGroup::Arrange(Axis axis) {
    if (axis == Direction())
        ArrangeAlong(axis);
    else
        ArrangeAcross(axis);
}

float LinearGroup::ContentSize(Axis axis) const {
    const std::vector<RectTransform*> children = PlacedChildren();
    float size = 0;
    for (const RectTransform* child : children) {
        const float own = OwnSize(*child, axis);
        // Lengths add up along the line, and the largest counts across it. Heights of 20 and 30 in
        // a column with spacing 5 and padding 4 above and below give 63.
        size = axis == Direction() ? size + own : std::max(size, own);
    }
    return size + (axis == Direction() ? SpacingOf(children) : 0) + PaddingAround(axis);
}

float LinearGroup::SpacingOf(const std::vector<RectTransform*>& children) const {
    // The check for empty comes first because size() is unsigned, and 0 - 1 would wrap to a huge
    // number.
    return children.empty() ? 0 : _spacing * static_cast<float>(children.size() - 1);
}

float LinearGroup::GrowthOf(const RectTransform& child) const {
    // An enabled item decides alone: with growth 0 it keeps its child from being stretched even in
    // a group that stretches.
    if (const LayoutItem* item = ItemOf(child)) return item->Growth();
    return Stretches(Direction()) ? 1 : 0;
}

// What is stretched has no size of its own: otherwise it could never become smaller again.
float LinearGroup::OwnSize(const RectTransform& child, Axis axis) const {
    const bool isStretched = axis == Direction() ? GrowthOf(child) > 0 : Stretches(axis);
    return isStretched ? 0 : SizeOf(child, axis);
}

void LinearGroup::ArrangeAlong(Axis axis) {
    const std::vector<RectTransform*> children = PlacedChildren();
    // Room 100, spacing 10 and three children, one 30 long and two with growth 1 and 3: 100 - 20 -
    // 30 leaves 50, so 12.5 for each unit of growth, and the lengths are 30, 12.5 and 37.5.
    float room = RoomInside(axis) - SpacingOf(children);
    float growth = 0;
    for (const RectTransform* child : children) {
        room -= OwnSize(*child, axis);
        growth += GrowthOf(*child);
    }
    // When the others already take too much, growing children get 0 rather than a negative length.
    const float roomForEach = growth > 0 ? std::max(room, 0.0f) / growth : 0;
    // Growing children use up the room, so alignment matters only without them. Negative room then
    // lets centered content stick out equally on both sides.
    float distance = PaddingBefore(axis) + (growth > 0 ? 0 : room * AlignmentFraction(axis));
    for (RectTransform* child : children) {
        const float size = OwnSize(*child, axis) + roomForEach * GrowthOf(*child);
        Place(*child, axis, distance, size);
        distance += size + _spacing;
    }
}

void LinearGroup::ArrangeAcross(Axis axis) {
    const float room = RoomInside(axis);
    for (RectTransform* child : PlacedChildren()) {
        const float size = Stretches(axis) ? room : SizeOf(*child, axis);
        // Each child is aligned by itself; a stretched one fills the room, so nothing is left to
        // share.
        Place(*child, axis, PaddingBefore(axis) + (room - size) * AlignmentFraction(axis), size);
    }
}

// --- grids ---

int GridGroup::ColumnsFor(int cells) const {
    // Stretched cells keep to their columns, also where they do not fill a row.
    if (_stretchWidth && _columns > 0) return _columns;
    // A row has one gap fewer than cells, so one spacing is added before dividing: room 320 with
    // cells of 100 and spacing 10 gives 330 / 110 = 3. The 0.01 keeps rounding from losing a
    // column, and the lower bound of 1 avoids dividing by zero.
    const int wanted = _columns > 0 ? _columns
                                    : static_cast<int>((RoomInside(Axis::Horizontal) + _spacing.x + 0.01f) /
                                                       std::max(_cellSize.x + _spacing.x, 1.0f));
    // No more columns than cells, so that a short single row is aligned by its real width; at
    // least 1, since others divide by it.
    return std::clamp(wanted, 1, std::max(cells, 1));
}

float GridGroup::CellWidth(int columns) const {
    if (!_stretchWidth) return _cellSize.x;
    return (RoomInside(Axis::Horizontal) - _spacing.x * static_cast<float>(columns - 1)) / static_cast<float>(columns);
}

std::vector<float> GridGroup::ColumnWidths(int columns) const {
    std::vector<float> widths(static_cast<std::size_t>(columns), CellWidth(columns));
    // Shares count only if there is one for each column; otherwise all columns stay alike.
    if (!_stretchWidth || _columnShares.size() != widths.size()) return widths;
    const float all = std::reduce(widths.begin(), widths.end());
    const float shares = std::reduce(_columnShares.begin(), _columnShares.end());
    // Two columns of 100 with shares 1 and 3 become 50 and 150.
    std::ranges::transform(_columnShares, widths.begin(), [&](float share) { return all * share / shares; });
    return widths;
}

float GridGroup::BlockSize(Axis axis, int cells) const {
    const int columns = ColumnsFor(cells);
    // Rows are rounded up: 7 cells in 3 columns take 3.
    const int count = axis == Axis::Horizontal ? columns : (cells + columns - 1) / columns;
    const float cell = axis == Axis::Horizontal ? CellWidth(columns) : _cellSize.y;
    // Without cells there are no rows, and the spacing taken off would make the height negative.
    return std::max(
        0.0f, static_cast<float>(count) * (cell + _spacing[static_cast<int>(axis)]) - _spacing[static_cast<int>(axis)]);
}

void GridGroup::Arrange(Axis axis) {
    const std::vector<RectTransform*> children = PlacedChildren();
    const int cells = static_cast<int>(children.size());
    const int columns = ColumnsFor(cells);
    const std::vector<float> sizes = axis == Axis::Horizontal
                                         ? ColumnWidths(columns)
                                         : std::vector<float>(children.size() / columns + 1, _cellSize.y);
    // The block is aligned as a whole, so an incomplete last row still starts at the first column.
    std::vector<float> starts{PaddingBefore(axis) +
                              (RoomInside(axis) - BlockSize(axis, cells)) * AlignmentFraction(axis)};
    for (const float size : sizes) starts.push_back(starts.back() + size + _spacing[static_cast<int>(axis)]);
    for (int i = 0; i < cells; ++i) {
        // In 3 columns, the child with index 4 stands in column 1 and row 1, both counted from 0.
        const auto place = static_cast<std::size_t>(axis == Axis::Horizontal ? i % columns : i / columns);
        Place(*children[static_cast<std::size_t>(i)], axis, starts[place], sizes[place]);
    }
}

float GridGroup::ContentSize(Axis axis) const {
    return BlockSize(axis, static_cast<int>(PlacedChildren().size())) + PaddingAround(axis);
}

}  // namespace engine
