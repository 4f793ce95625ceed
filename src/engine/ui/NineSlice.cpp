/*
 * Transforms a grid of four by four points to the screen and adds up to nine textured pieces in
 * one call.
 */
#include "engine/ui/NineSlice.h"

namespace engine {

void NineSlice::Draw(const Graphic::Paint& paint, const std::shared_ptr<Texture>& texture,
                     CanvasBatch::Blend blend) const {
    const Color32 color = paint.color.To32();
    std::vector<CanvasVertex> points;
    for (std::size_t row = 0; row < 4; ++row)
        for (std::size_t column = 0; column < 4; ++column)
            points.push_back({Vector2(paint.toScreen * Vector4(x[column], y[row], 0, 1)), {u[column], v[row]}, color});
    std::vector<unsigned> triangles;
    for (unsigned row = 0; row < 3; ++row)
        for (unsigned column = 0; column < 3; ++column) {
            const bool isCenter = row == 1 && column == 1;
            // Pieces without width or height are left out, so borders may be zero.
            if (x[column] == x[column + 1] || y[row] == y[row + 1] || (isCenter && !hasCenter)) continue;
            // Points lie row by row, four to a row: row 1, column 2 starts at 6 and uses 6, 10, 11
            // and 6, 11, 7.
            const unsigned corner = row * 4 + column;
            triangles.insert(triangles.end(), {corner, corner + 4, corner + 5, corner, corner + 5, corner + 1});
        }
    if (!triangles.empty()) paint.list.AddTriangles(points, triangles, texture, blend, paint.clip);
}

}  // namespace engine
