/*
 * Does a list's arithmetic along one axis, so that the same code serves four directions. The
 * constructor picks a Way by the content's anchor; its step turns the spacer's distances into
 * vectors, and a dot product with it turns the view's vectors back into distances. The view and
 * the spacer are held by reference and must outlive the Flow.
 */
#include "ui/lists/Flow.h"

#include "engine/ui/ScrollView.h"
#include "engine/ui/TextAnchor.h"
#include "ui/lists/TableViewCell.h"

namespace atlas {

using engine::TextAnchor;
using engine::Vector2;

struct Flow::Way {
    Vector2 step;                  // from one row to the next
    Vector2 anchorMin, anchorMax;  // across the list, cells are as large as the content
    TextAnchor corner;             // of cell and content, where the first row begins
};

// By Direction.
const Flow::Way Flow::Ways[] = {
    {{0, -1}, {0, 1}, {1, 1}, TextAnchor::UpperLeft},
    {{0, 1}, {0, 0}, {1, 0}, TextAnchor::LowerLeft},
    {{1, 0}, {0, 0}, {0, 1}, TextAnchor::LowerLeft},
    {{-1, 0}, {1, 0}, {1, 1}, TextAnchor::LowerRight},
};

Flow::Direction Flow::DirectionOf(const engine::ScrollView& view) {
    const Vector2 anchor = view.Content()->AnchorMax();
    // An anchor at exactly 0.5 counts as right to left here, and as bottom to top below.
    if (view.Horizontal()) return anchor.x < 0.5f ? Direction::LeftToRight : Direction::RightToLeft;
    return anchor.y > 0.5f ? Direction::TopToBottom : Direction::BottomToTop;
}

// The direction's number is the index into Ways, so the enumeration and the table must keep one
// order.
Flow::Flow(const engine::ScrollView& view, const ISpacer& spacer)
    : _view(view), _spacer(spacer), _way(Ways[static_cast<int>(DirectionOf(view))]) {}

int Flow::ViewExtent() const {
    return static_cast<int>(std::ceil(glm::dot(_view.Viewport()->Size(), glm::abs(_way.step))));
}

void Flow::SizeContent() const {
    engine::RectTransform& content = *_view.Content();
    const Vector2 along = glm::abs(_way.step);
    // Only the size along the list is replaced: the factor is 1 across it and 0 along it.
    content.SetSizeDelta(content.SizeDelta() * (1.0f - along) + along * static_cast<float>(_spacer.TotalSize()));
}

void Flow::ConfigureCell(TableViewCell& cell, int index) const {
    engine::RectTransform& rect = *cell.GetNode()->Rect();
    rect.SetAnchors(_way.anchorMin, _way.anchorMax);
    rect.SetPivot({HorizontalFraction(_way.corner), VerticalFraction(_way.corner)});
    rect.SetSizeDelta(glm::abs(_way.step) * static_cast<float>(_spacer.GetSize(index)));
    cell.SetAnchors(_way.corner);
}

// In a list that runs down, a content moved up by 120 gives -(120 * -1) = 120.
int Flow::ViewStart() const { return engine::RoundToInt(-glm::dot(_view.Content()->AnchoredPosition(), _way.step)); }

Point Flow::GetVisibleCellRange() const { return _spacer.GetVisibleCellRange(ViewStart(), ViewStart() + ViewExtent()); }

// The row before it may still touch the view.
int Flow::FirstRow() const { return _spacer.GetVisibleCellRange(ViewStart() + 1, ViewStart() + 1).x; }

Vector2 Flow::GetCellOffset(int index, int padding) const {
    return _way.step * static_cast<float>(padding + _spacer.GetPosition(index));
}

std::optional<float> Flow::ScrollPositionOf(int index) const {
    const int hidden = _spacer.TotalSize() - ViewExtent();
    if (hidden <= 0) return std::nullopt;
    // A row that begins beyond the hidden length cannot reach the beginning of the view, so the
    // part stops at 1. Of 1000 with 400 in view, 600 are hidden; a row at 150 gives 0.25, and 0.75
    // in a list that runs down.
    const float part = static_cast<float>(std::min(hidden, _spacer.GetPosition(index))) / static_cast<float>(hidden);
    return _way.step.x + _way.step.y > 0 ? part : 1 - part;
}

}  // namespace atlas
