// Brushes, and lines of them. They stay on the drawing, and inside its locked area while it has one.
#pragma once

#include "annotation/paint/Drawing.h"

namespace atlas::ScreenPainterDrawer {

using Brush = void (*)(Drawing& drawing, Texel centre);

// Discs whose radius is the brush size.
void DrawCircle(Drawing& drawing, Texel centre);
void DrawPatternCircle(Drawing& drawing, Texel centre);
void EraseWithImage(Drawing& drawing, Texel centre);
void EraseWithBackgroundColor(Drawing& drawing, Texel centre);
// The paint colour in the shape of the custom brush, which is pushed back where it would cross an edge.
void DrawCustomBrush(Drawing& drawing, Texel centre);

void DrawPoint(Drawing& drawing, Texel at);  // heeds no lock
void DrawPoint(Drawing& drawing, int byteIndex);
// Stamps a quarter of the brush size apart, or at every pixel with `hiQualityBrush`.
void DrawLine(Drawing& drawing, Texel start, Texel end, Brush brush = &DrawCircle);

std::uint8_t ByteLerp(std::uint8_t value1, std::uint8_t value2, float amount);

}  // namespace atlas::ScreenPainterDrawer
