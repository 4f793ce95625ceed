/*
 * Draws a set of coloured boxes as plain quads, clipped to the graphic's own rect; handing over
 * the same set again causes no new drawing.
 */
#include "engine/ui/FieldMarks.h"

#include "engine/ui/Label.h"

namespace engine {

void FieldMarks::SetMarks(std::vector<Mark> marks) {
    if (_marks == marks) return;
    _marks = std::move(marks);
    MarkChanged();
}

void FieldMarks::Draw(const Paint& paint) {
    const auto clip = ClipToRect(paint, Rect()->LocalRect());
    for (const Mark& mark : _marks) {
        const auto corner = [&](float x, float y) {
            // x and y are fractions of the box: from 10 with a width of 40, an x of 1 gives 50.
            const Vector2 local = mark.box.Min() + mark.box.Size() * Vector2(x, y);
            return CanvasVertex{Vector2(paint.toScreen * Vector4(local, 0, 1)), Vector2(0),
                                mark.color.WithAlpha(mark.color.a * paint.color.a).To32()};
        };
        paint.list.AddQuad({corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0)}, nullptr,
                           CanvasBatch::Blend::Straight, clip);
    }
}

}  // namespace engine
