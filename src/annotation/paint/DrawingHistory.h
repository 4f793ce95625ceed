// Undo and redo of a drawing. A step keeps only the rectangle that it changed.
#pragma once

#include <deque>

#include "annotation/paint/Drawing.h"

namespace atlas {

class DrawingHistory {
public:
    // Starts from the drawing as it is now.
    DrawingHistory(Drawing& drawing, int capacity);

    // What has changed since the last call becomes one step, in place of those that were undone.
    void Record();
    void Undo();
    void Redo();
    // The drawing gets more paper (Drawing::Extend).
    void Extend(const TexelArea& area);

private:
    struct Step {
        TexelArea area;
        engine::Image other;  // the area as it was before the step, or after it while the step is undone
    };
    void Exchange(Step& step);

    Drawing& _drawing;
    std::size_t _capacity;
    engine::Image _recorded;  // the drawing after the last step that stands
    std::deque<Step> _steps;
    std::size_t _standing = 0;  // the steps from here on are undone
};

}  // namespace atlas
