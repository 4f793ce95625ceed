// The lines of the help lines: a horizontal circle, a sagittal one, and perhaps a fan in the frontal plane.
#pragma once

#include <vector>

#include "engine/render/Overlay.h"

namespace engine {
class Node;
}

namespace atlas {

struct HelpLinesDrawer {
    int lineCount = 100;
    bool fill = false;
    engine::Color lineColor;

    // In pairs, around the origin. The circles grow with the progress, and are closed at 0.5.
    std::vector<engine::LinePoint> Lines(float radius, float drawingLerp) const;
    void DrawHelpLines(const engine::Node& place, float radius, float drawingLerp) const;  // after a camera
};

}  // namespace atlas
