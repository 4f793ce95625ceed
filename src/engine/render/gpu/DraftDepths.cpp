/*
 * Tells whether a box of the picture lies behind what was drawn before, even if that has moved a
 * little since. Read fetches the depths of one picture, AllowFor turns them into a grid that holds
 * the farthest depth around each cell, and IsCovered compares a depth with that grid. They have to
 * come in this order, since each works on what the one before left in the members. Whatever is
 * unknown counts as farthest, so doubt leads to "not covered".
 */
#include "engine/render/gpu/DraftDepths.h"

#include <span>

#include <epoxy/gl.h>

#include "engine/base/AllCores.h"
#include "engine/render/gpu/GpuObject.h"

namespace engine {

namespace {

// Each value becomes the highest of itself and those up to `reach` further on, `step` apart.
void SpreadHighest(std::span<float> values, std::size_t step, int reach) {
    // The window doubles with each pass, and the last step is cut to fit: a reach of 4 takes steps
    // of 1, 2 and 1, for windows of 2, 4 and 5 values. Going upwards matters, as the value further
    // on must still be that of the last pass.
    for (int done = 1; done <= reach; done *= 2) {
        const std::size_t further = step * static_cast<std::size_t>(std::min(done, reach + 1 - done));
        for (std::size_t i = 0; i + further < values.size(); ++i) values[i] = std::max(values[i], values[i + further]);
    }
}

}  // namespace

void DraftDepths::Read(int width, int height, const PixelArea& area, const Matrix4& viewProjection) {
    Forget();
    if (GpuContext::IsEmbedded() || area.IsEmpty()) return;  // the former reads no depths
    _area = area;
    _pixels.resize(static_cast<std::size_t>(area.Width()) * static_cast<std::size_t>(area.Height()));
    glReadPixels(area.left, area.bottom, area.Width(), area.Height(), GL_DEPTH_STENCIL, GL_UNSIGNED_INT_24_8,
                 _pixels.data());
    // Rounded up, so a last cell that is only partly in the picture counts too.
    _columns = (width + CellSize - 1) / CellSize;
    _rows = (height + CellSize - 1) / CellSize;
    // Takes -1 to 1 across the picture to 0 to its size in cells, once divided by w; depth keeps
    // its scale.
    const Vector3 half(Vector2(width, height) / static_cast<float>(CellSize) / 2.0f, 1);
    _worldToCells = glm::scale(glm::translate(Matrix4(1), {half.x, half.y, 0}), half) * viewProjection;
}

bool DraftDepths::AllowFor(float pixels) {
    constexpr float Most = 24;
    constexpr int RowsAtOnce = 32;
    if (!IsKnown() || pixels > Most) return false;
    // After false, the old reach and grid stay as they were, so IsCovered has no valid answer for
    // this movement.
    _reach = std::max(static_cast<int>(std::ceil(pixels / static_cast<float>(CellSize))), 1);
    _around.resize(static_cast<std::size_t>(_columns * _rows));
    // Each part writes only its own rows of `_around`, so the cores need no lock.
    OnAllCores(static_cast<std::size_t>((_rows + RowsAtOnce - 1) / RowsAtOnce), [&](std::size_t part) {
        const int first = static_cast<int>(part) * RowsAtOnce;
        LookAround(first, std::min(first + RowsAtOnce, _rows));
    });
    return true;
}

// What was not read may be as far as anything.
void DraftDepths::FindFarthest(int row, float* cells) const {
    constexpr float Farthest = 0xFFFFFF;
    std::fill_n(cells, _columns, 1.0f);
    const int bottom = row * CellSize;
    if (bottom < _area.bottom || bottom + CellSize > _area.top) return;
    const auto depth = [](std::uint32_t pixel) { return static_cast<float>(static_cast<int>(pixel >> 8)); };
    // Only cells that lie wholly inside the area are filled in; the others keep 1.
    const int first = (_area.left + CellSize - 1) / CellSize, end = _area.right / CellSize;
    const std::uint32_t* low =
        &_pixels[static_cast<std::size_t>((bottom - _area.bottom) * _area.Width())] + (first * CellSize - _area.left);
    const std::uint32_t* high = low + _area.Width();
    for (int column = first; column < end; ++column, low += CellSize, high += CellSize) {
        // The depth is in the upper 24 bits. These four pixels are a whole cell only while
        // CellSize is 2.
        const float farthest =
            std::max(std::max(depth(low[0]), depth(low[1])), std::max(depth(high[0]), depth(high[1])));
        cells[column] = farthest * 2 / Farthest - 1;
    }
}

void DraftDepths::LookAround(int firstRow, int endRow) {
    const auto columns = static_cast<std::size_t>(_columns);
    // The windows of the last rows reach into the next part, so its first rows are worked out here
    // as well, but not copied.
    const int lastRow = std::min(endRow + 2 * _reach, _rows);  // within reach
    static thread_local std::vector<float> cells;              // kept for its memory
    cells.resize(static_cast<std::size_t>(lastRow - firstRow) * columns);
    for (int row = firstRow; row < lastRow; ++row) {
        const std::span rowOfCells(&cells[static_cast<std::size_t>(row - firstRow) * columns], columns);
        FindFarthest(row, rowOfCells.data());
        SpreadHighest(rowOfCells, 1, 2 * _reach);
    }
    SpreadHighest(cells, columns, 2 * _reach);
    std::copy_n(cells.begin(), static_cast<std::size_t>(endRow - firstRow) * columns,
                _around.begin() + static_cast<std::ptrdiff_t>(firstRow) * _columns);
}

bool DraftDepths::IsCovered(Vector2 low, Vector2 high, float depth) const {
    // What was spread begins at the lower left of each cell's surroundings.
    const auto reach = static_cast<float>(_reach);
    // Keeps the whole window inside the grid; written so that NaN fails as well.
    if (!(low.x >= reach && low.y >= reach && high.x < static_cast<float>(_columns) - reach &&
          high.y < static_cast<float>(_rows) - reach))
        return false;
    // With a reach of 2, a point at 10.7 looks up column 8, which stands for columns 8 to 12.
    const int left = static_cast<int>(low.x) - _reach, right = static_cast<int>(high.x) - _reach;
    const int bottom = static_cast<int>(low.y) - _reach, top = static_cast<int>(high.y) - _reach;
    for (int row = bottom; row <= top; ++row)
        for (int column = left; column <= right; ++column)
            if (!(depth > _around[static_cast<std::size_t>(row * _columns + column)])) return false;
    return true;
}

}  // namespace engine
