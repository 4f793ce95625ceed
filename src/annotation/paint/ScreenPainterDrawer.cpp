/*
 * Puts brush marks into the pixels of a Drawing. Discs go through PaintDisc and the custom stamp
 * straight to PaintArea, which clips to the picture, skips what the lock forbids and marks the
 * rectangle as changed, so that it gets uploaded. DrawLine walks between two texels and calls a
 * brush at intervals. DrawPoint takes a path of its own, which the fills use.
 */
#include "annotation/paint/ScreenPainterDrawer.h"

#include "common/Utils3D.h"

namespace atlas::ScreenPainterDrawer {

using engine::Color32;

namespace {

// With the lock on but no mask made yet, the index lies beyond the empty mask and nothing may be
// painted.
bool MayPaint(const Drawing& drawing, Texel at) {
    if (!drawing.useLockArea) return true;
    const std::size_t index = drawing.IndexOf(at);
    return index < drawing.lockMaskPixels.size() && drawing.lockMaskPixels[index] == 1;
}

// Hands `paint` each pixel of the area that may be painted.
template <class Paint>
void PaintArea(Drawing& drawing, const TexelArea& wanted, Paint paint) {
    const TexelArea area = drawing.Clip(wanted);
    for (int y = area.min.y; y < area.max.y; ++y)
        for (int x = area.min.x; x < area.max.x; ++x)
            if (MayPaint(drawing, {x, y})) paint(Texel(x, y), drawing.pixels.At(x, y));
    // Marks the whole clipped rectangle, even where the lock held pixels back.
    drawing.MarkChanged(area);
}

template <class ColorAt>
void PaintDisc(Drawing& drawing, Texel centre, ColorAt colorAt) {
    const int radius = drawing.BrushSize;
    // The upper bound is exclusive, so offsets run from -radius to radius - 1. Size 1 paints three
    // pixels: the centre and its lower neighbour on each axis.
    PaintArea(drawing, {centre - radius, centre + radius}, [&](Texel at, Color32& pixel) {
        const Texel offset = at - centre;
        if (offset.x * offset.x + offset.y * offset.y <= radius * radius) pixel = colorAt(at);
    });
}

// With a room of 100 and a length of 10, a start of 95 becomes 90. A stamp longer than the room
// may start below zero, and PaintArea clips it.
int PushedInside(int start, int length, int lowest, int room) {
    return start < lowest ? lowest : std::min(start, room - length);
}

}  // namespace

void DrawCircle(Drawing& drawing, Texel centre) {
    PaintDisc(drawing, centre, [&](Texel) { return drawing.paintColor; });
}

void DrawPatternCircle(Drawing& drawing, Texel centre) {
    const std::vector<Color32>& pattern = drawing.customPattern.Pixels();
    const int width = drawing.customPattern.Width();
    // Also keeps a width of zero out of the remainders below.
    if (pattern.empty()) return;
    PaintDisc(drawing, centre, [&](Texel at) {
        // Tiles from the picture's origin and not from the disc, so overlapping discs fit
        // together. With a width of 4, texel (5, 2) reads index 2 + 1 * 4 = 6.
        return pattern[static_cast<std::size_t>(at.y % width + at.x % width * width) % pattern.size()];
    });
}

void EraseWithImage(Drawing& drawing, Texel centre) {
    if (!drawing.Covers(drawing.clearPixels)) return;
    PaintDisc(drawing, centre, [&](Texel at) { return drawing.clearPixels.At(at.x, at.y); });
}

void EraseWithBackgroundColor(Drawing& drawing, Texel centre) {
    PaintDisc(drawing, centre, [&](Texel) { return drawing.clearColor; });
}

void DrawCustomBrush(Drawing& drawing, Texel centre) {
    const engine::Image& stamp = drawing.customBrush;
    const Texel size(stamp.Width(), stamp.Height());
    const Texel corner(PushedInside(centre.x - size.x / 2, size.x, 0, drawing.pixels.Width()),
                       PushedInside(centre.y - size.x / 2, size.y, 1, drawing.pixels.Height()));
    PaintArea(drawing, {corner, corner + size}, [&](Texel at, Color32& pixel) {
        // The stamp's alpha only says whether a pixel is hit; how strongly it is covered comes
        // from the paint colour.
        if (stamp.At(at.x - corner.x, at.y - corner.y).a != 0 && pixel != drawing.paintColor)
            pixel = Utils3D::MixColors(pixel, drawing.paintColor).To32();
    });
}

void DrawPoint(Drawing& drawing, Texel at) {
    if (!drawing.Contains(at)) return;
    drawing.pixels.At(at.x, at.y) = drawing.paintColor;
    drawing.MarkChanged({at, at + 1});
}

void DrawPoint(Drawing& drawing, int byteIndex) {
    // Four bytes make a pixel: byte 92 at a width of 10 is pixel 23, texel (3, 2).
    const int width = drawing.pixels.Width(), pixel = byteIndex / 4;
    if (byteIndex >= 0 && width > 0) DrawPoint(drawing, Texel(pixel % width, pixel / width));
}

std::uint8_t ByteLerp(std::uint8_t value1, std::uint8_t value2, float amount) {
    // The difference is a signed int, so it can also run downwards: from 200 to 100 by 0.25 gives
    // 175.
    return static_cast<std::uint8_t>(static_cast<int>(static_cast<float>(value2 - value1) * amount + value1));
}

// Bresenham's walk, along one axis at a time.
void DrawLine(Drawing& drawing, Texel start, Texel end, Brush brush) {
    const Texel length = glm::abs(end - start), direction = glm::sign(end - start);
    // Size 10 gives a gap of 2, so the third, sixth and ninth texels of the walk are stamped.
    const int gap = drawing.hiQualityBrush ? 0 : drawing.BrushSize / 4;
    int error = length.x - length.y, sinceStamp = 0;
    for (Texel at = start;;) {
        if (++sinceStamp > gap) {
            brush(drawing, at);
            sinceStamp = 0;
        }
        if (at == end) return;
        // For a length of (3, 1) the error starts at 2 and falls to 1, 0 and -1 over three steps
        // in x; then -2 > -1 fails and the step in y reaches the end.
        if (2 * error > -length.y) {
            error -= length.y;
            at.x += direction.x;
        } else {
            error += length.x;
            at.y += direction.y;
        }
    }
}

}  // namespace atlas::ScreenPainterDrawer
