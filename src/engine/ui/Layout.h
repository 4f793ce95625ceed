// Keeps layout groups and content sizers up to date. What changes is marked and laid out once, before the frame is drawn,
// or at once when somebody reads a rect that waits for it.
#pragma once

#include "engine/ui/RectTransform.h"

namespace engine {

class Layout {
public:
    // Sizes and places below the rect may have to change.
    static void Mark(const RectTransform* rect);
    // Lays out the rect and everything below it within the call.
    static void RebuildNow(RectTransform* rect);
    // For the frame loop.
    static void RebuildAll();

private:
    friend class RectTransform;

    // Lays out what the rect waits for, before it is read.
    static void Settle(const RectTransform* rect) {
        if (_isAnythingWaiting && !_isRunning) SettleWaiting(rect);
    }
    static void SettleWaiting(const RectTransform* rect);

    static inline bool _isAnythingWaiting = false;
    static inline bool _isRunning = false;
};

// What a component implements to place or size rects for the layout. Widths are settled before heights, because texts
// grow taller as they become narrower.
struct ILayoutController {
    enum Axis { Horizontal = 0, Vertical = 1 };
    virtual ~ILayoutController() = default;
    // Outer nodes are arranged before inner ones.
    virtual void Arrange(Axis axis) = 0;
    // The size that the content wants along the axis; negative when it does not care.
    virtual float ContentSize(Axis axis) const = 0;
};

}  // namespace engine
