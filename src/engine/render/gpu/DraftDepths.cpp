#include "engine/render/gpu/DraftDepths.h"

#include <epoxy/gl.h>

#include "engine/render/gpu/GpuObject.h"

namespace engine {

namespace {

constexpr std::uint32_t Farthest = 0xFFFFFF;

// Each value becomes the highest of itself and those up to `reach` further on, `step` apart.
void SpreadHighest(std::vector<float>& values, std::size_t step, int reach) {
    for (int done = 1; done <= reach; done *= 2) {
        const std::size_t further = step * static_cast<std::size_t>(std::min(done, reach + 1 - done));
        for (std::size_t i = 0; i + further < values.size(); ++i) values[i] = std::max(values[i], values[i + further]);
    }
}

}  // namespace

void DraftDepths::Read(int width, int height, const PixelArea& area, const Matrix4& viewProjection) {
    Forget();
    if (GpuContext::IsEmbedded() || area.IsEmpty()) return;  // the former reads no depths
    static std::vector<std::uint32_t> pixels;                // the lowest eight bits are the stencil's
    pixels.resize(static_cast<std::size_t>(area.Width()) * static_cast<std::size_t>(area.Height()));
    glReadPixels(area.left, area.bottom, area.Width(), area.Height(), GL_DEPTH_STENCIL, GL_UNSIGNED_INT_24_8,
                 pixels.data());

    _columns = (width + CellSize - 1) / CellSize;
    _rows = (height + CellSize - 1) / CellSize;
    std::vector<std::uint32_t> farthest(static_cast<std::size_t>(_columns * _rows));
    const std::uint32_t* pixel = pixels.data();
    for (int y = area.bottom; y < area.top; ++y)
        for (int x = area.left; x < area.right; ++x, ++pixel) {
            std::uint32_t& cell = farthest[static_cast<std::size_t>(y / CellSize * _columns + x / CellSize)];
            cell = std::max(cell, *pixel);
        }
    _depths.resize(farthest.size());
    for (int row = 0; row < _rows; ++row)
        for (int column = 0; column < _columns; ++column) {
            const int left = column * CellSize, bottom = row * CellSize;
            const bool isRead = left >= area.left && bottom >= area.bottom && left + CellSize <= area.right &&
                                bottom + CellSize <= area.top;
            const auto cell = static_cast<std::size_t>(row * _columns + column);
            _depths[cell] = static_cast<float>(isRead ? farthest[cell] >> 8 : Farthest) * 2 / Farthest - 1;
        }
    const Vector3 half(Vector2(width, height) / static_cast<float>(CellSize) / 2.0f, 1);
    _worldToCells = glm::scale(glm::translate(Matrix4(1), {half.x, half.y, 0}), half) * viewProjection;
}

bool DraftDepths::AllowFor(float pixels) {
    constexpr float Most = 24;
    if (!IsKnown() || pixels > Most) return false;
    _reach = std::max(static_cast<int>(std::ceil(pixels / static_cast<float>(CellSize))), 1);
    // Beside the picture there is nothing to be seen, so it does not matter that rows run into each other.
    _around = _depths;
    SpreadHighest(_around, 1, 2 * _reach);
    SpreadHighest(_around, static_cast<std::size_t>(_columns), 2 * _reach);
    return true;
}

bool DraftDepths::IsCovered(Vector2 low, Vector2 high, float depth) const {
    // What was spread begins at the lower left of each cell's surroundings.
    const auto reach = static_cast<float>(_reach);
    if (!(low.x >= reach && low.y >= reach && high.x < static_cast<float>(_columns) - reach &&
          high.y < static_cast<float>(_rows) - reach))
        return false;
    const int left = static_cast<int>(low.x) - _reach, right = static_cast<int>(high.x) - _reach;
    const int bottom = static_cast<int>(low.y) - _reach, top = static_cast<int>(high.y) - _reach;
    for (int row = bottom; row <= top; ++row)
        for (int column = left; column <= right; ++column)
            if (!(depth > _around[static_cast<std::size_t>(row * _columns + column)])) return false;
    return true;
}

}  // namespace engine
