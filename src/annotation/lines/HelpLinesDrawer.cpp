/*
 * Turns a radius and a progress into pairs of line ends, and draws them in the space of a node.
 */
#include "annotation/lines/HelpLinesDrawer.h"

#include <numbers>

#include "engine/scene/Node.h"

namespace atlas {

using engine::Vector2;
using engine::Vector3;

std::vector<engine::LinePoint> HelpLinesDrawer::Lines(float radius, float drawingLerp) const {
    const auto count = static_cast<float>(lineCount);
    const auto onCircle = [&](int i) {
        const float angle = static_cast<float>(i) / count * 2 * std::numbers::pi_v<float>;
        return Vector2(std::cos(angle), std::sin(angle)) * radius;
    };
    std::vector<engine::LinePoint> points;
    const auto add = [&](Vector3 from, Vector3 to) {
        points.insert(points.end(), {{from, lineColor}, {to, lineColor}});
    };

    // The spokes do not depend on the progress; the whole fan is there from the start.
    for (int i = 0; fill && i < lineCount; ++i) add(Vector3(0), Vector3(onCircle(i), 0));
    // With 100 pieces a progress of 0.25 gives 50 of them, half a circle. The last piece ends at
    // onCircle(100), which is a full turn and so meets onCircle(0).
    for (int i = 0; i < lineCount && static_cast<float>(i) < 2 * drawingLerp * count; ++i) {
        const Vector2 from = onCircle(i + 1), to = onCircle(i);
        add({from.x, 0, from.y}, {to.x, 0, to.y});
        add({0, from.x, from.y}, {0, to.x, to.y});
    }
    return points;
}

void HelpLinesDrawer::DrawHelpLines(const engine::Node& place, float radius, float drawingLerp) const {
    // Each push needs its pop, or later overlays would be drawn in the space of this node.
    engine::Overlay::PushMatrix(place.LocalToWorld());
    engine::Overlay::DrawLines(Lines(radius, drawingLerp));
    engine::Overlay::PopMatrix();
}

}  // namespace atlas
