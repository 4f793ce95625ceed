// Fills that paint an area of a drawing, and those that lock the brushes into it.
#pragma once

#include "annotation/paint/Drawing.h"

namespace atlas::ScreenPainterFill {

// Of each four: plain, with the threshold, by the mask, with both.
enum class Kind {
    FloodFill,
    FloodFillWithTreshold,
    FloodFillMaskOnly,
    FloodFillMaskOnlyWithThreshold,
    LockAreaFill,
    LockMaskFillWithThreshold,
    LockAreaFillMaskOnly,
    LockAreaFillWithThresholdMaskOnly,
    LockAreaFillWithThresholdMaskOnlyGetArea,
};

struct Area {
    int fullArea = 0;
    int filledArea = 0;  // of those, the pixels in the paint colour

    float PercentageFilled() const;
};

// The seed itself is reached only from its neighbours. A fill that does not start gives no area.
std::optional<Area> Fill(Drawing& drawing, Kind kind, Texel seed);

// By the drawing's switches.
void CallFloodFill(Drawing& drawing, Texel seed);
void CreateAreaLockMask(Drawing& drawing, Texel seed);

}  // namespace atlas::ScreenPainterFill
