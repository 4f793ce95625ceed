// How far one sees into the last draft. What lay well behind all that was seen there is left out of the next one.
// "Well" is further than anything has moved since, in every direction, so that whatever comes into view is drawn in
// time.
#pragma once

#include <vector>

#include "engine/base/Maths.h"
#include "engine/render/gpu/PixelArea.h"

namespace engine {

class DraftDepths {
public:
    // Of the solid surfaces, which have just been drawn into the frame that is bound.
    void Read(int width, int height, const PixelArea& area, const Matrix4& viewProjection);
    void Forget() { _area = {}; }
    bool IsKnown() const { return !_area.IsEmpty(); }

    // From the world to places in that draft: cells across and up, and the depth.
    const Matrix4& WorldToCells() const { return _worldToCells; }
    // How far things have moved against each other since, in pixels of that draft. False when that is too far to tell
    // anything.
    bool AllowFor(float pixels);
    // All that is seen from a covered place up to this distance, in pixels, lies in front of it.
    int Reach() const { return _reach * CellSize; }
    // Whether a rectangle of cells is, at this depth.
    bool IsCovered(Vector2 low, Vector2 high, float depth) const;

private:
    static constexpr int CellSize = 2;  // pixels

    void FindFarthest(int row, float* cells) const;
    void LookAround(int firstRow, int endRow);

    Matrix4 _worldToCells{1};
    PixelArea _area;                     // that was read
    std::vector<std::uint32_t> _pixels;  // its depths; the lowest eight bits are the stencil's
    int _columns = 0, _rows = 0;
    std::vector<float> _around;  // the farthest depth in each cell and those within reach
    int _reach = 0;              // in cells
};

}  // namespace engine
