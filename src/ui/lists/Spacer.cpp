/*
 * Turns a scroll window into a range of rows, by division where all rows are equally long,
 * otherwise by binary search in a list of running sums. That list holds one entry more than there
 * are rows, begins at 0 and never falls, and inserting or removing a row shifts all later entries.
 */
#include "ui/lists/Spacer.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace atlas {

Point UniformSpacer::GetVisibleCellRange(int screenStart, int screenEnd) const {
    if (_cellCount == 0 || _cellSize <= 0) return EmptyRange;
    // With rows of 100 and ten of them, a window from 250 to 480 gives rows 2 to 4.
    return {std::max(0, screenStart / _cellSize), std::min(screenEnd / _cellSize, _cellCount - 1)};
}

NonUniformSpacer::NonUniformSpacer(SizeForIndex sizeForIndex, int cellCount) : _sizeForIndex(std::move(sizeForIndex)) {
    _positions.reserve(static_cast<std::size_t>(std::max(cellCount, 0)) + 1);
    for (int row = 0; row < cellCount; ++row) _positions.push_back(_positions.back() + SizeOf(row));
}

// A negative size counts as 0, which keeps the positions sorted for the searches.
int NonUniformSpacer::SizeOf(int index) const { return std::max(0, _sizeForIndex(index)); }

int NonUniformSpacer::GetSize(int index) const {
    if (!Has(index)) {
        engine::LogError("trying to get size of non existing");
        return 0;
    }
    const auto row = _positions.begin() + index;
    return row[1] - row[0];
}

int NonUniformSpacer::GetPosition(int index) const {
    constexpr int PositionOfNone = 1000;
    if (Has(index)) return _positions[static_cast<std::size_t>(index)];
    engine::LogError(engine::Format("trying to get size of non existing: {0} of {1}", index, NumberOfSizes()));
    return PositionOfNone;
}

void NonUniformSpacer::Insert(int index) {
    // The owner is asked for the size under the new index, so its data must already hold the row.
    // With positions 0, 100, 150, a row of 30 at index 1 gives 0, 100, 130, 180.
    const int size = SizeOf(index);
    const auto row = _positions.begin() + std::clamp(index, 0, NumberOfSizes());
    const auto next = _positions.insert(row, *row) + 1;
    std::for_each(next, _positions.end(), [&](int& position) { position += size; });
}

void NonUniformSpacer::Remove(int index) {
    // Taken from the stored positions, not from the owner, whose data may have lost the row
    // already.
    const int size = GetSize(index);
    if (!Has(index)) return;
    const auto next = _positions.erase(_positions.begin() + index);
    std::for_each(next, _positions.end(), [&](int& position) { position -= size; });
}

Point NonUniformSpacer::GetVisibleCellRange(int screenStart, int screenEnd) const {
    // The first row that ends in the window, and the last one that starts in it.
    const auto first = std::lower_bound(_positions.begin() + 1, _positions.end(), screenStart);
    // With positions 0, 100, 150, 230 and a window from 120 to 150, the first end not below 120 is
    // 150, hence row 1, and the last start not above 150 is row 2's. An empty list gives 0 and -1,
    // hence EmptyRange.
    const auto last = std::upper_bound(_positions.begin(), _positions.end() - 1, screenEnd);
    const Point range(first - _positions.begin() - 1, last - _positions.begin() - 1);
    return range.x <= range.y ? range : EmptyRange;
}

}  // namespace atlas
