// Keeps layout groups and content sizers up to date. What changes is marked and laid out once, before the frame is
// drawn, or at once when somebody reads a rect that waits for it.
#pragma once

#include "engine/ui/RectTransform.h"

namespace engine {

enum class Axis { Horizontal, Vertical };

class Layout {
public:
    // The size of this rect, or of its content, has changed or may have to.
    static void Mark(const RectTransform* rect);
    // For the frame loop.
    static void RebuildAll();

private:
    friend class RectTransform;

    // Lays out what the rect waits for, before it is read.
    static void Settle(const RectTransform* rect) {
        if (!_waiting.empty() && !_isRunning) SettleWaiting(*rect);
    }
    static void SettleWaiting(const RectTransform& rect);
    static void Rebuild(const RectTransform& rect);
    static void FitBelow(const RectTransform& rect, Axis axis);
    static void PlaceBelow(const RectTransform& rect, Axis axis);

    static inline std::vector<Ref<const RectTransform>> _waiting;  // those with their flag set
    static inline bool _isRunning = false;
};

}  // namespace engine
