/*
 * Answers questions about boxes and lines by sending rays at the body, and keeps each answer by
 * grid cell for as long as the object lives, so a moved view needs a new object.
 */
#include "annotation/labels/BodyOnScreen.h"

#include "annotation/labels/LabelViewBodyRaycaster.h"

namespace atlas {

using engine::Rect;
using engine::Vector2;

float BodyOnScreen::HiddenBy(const Rect& box) {
    // At least 2 points each way, as Count divides by one less; with cells of 10, a box of 100 by
    // 30 gets 5 by 2.
    const glm::ivec2 points = glm::max(glm::ivec2(glm::ceil(box.Size() / (2 * _cell))), 2);
    return static_cast<float>(Count(box, points)) / static_cast<float>(points.x * points.y);
}

float BodyOnScreen::Along(Vector2 from, Vector2 to) {
    const float step = 2 * _cell, length = glm::distance(from, to);
    float covered = 0;
    for (float at = 0; at < length; at += step) covered += step * IsAt(glm::mix(from, to, at / length));
    return covered;
}

int BodyOnScreen::Count(const Rect& area, glm::ivec2 points) {
    int count = 0;
    for (int row = 0; row < points.y; ++row)
        for (int column = 0; column < points.x; ++column)
            count += IsAt(area.Min() + Vector2(column, row) / Vector2(points - 1) * area.Size());
    return count;
}

bool BodyOnScreen::IsAt(Vector2 place) {
    const glm::ivec2 cell(glm::round(place / _cell));
    const auto [known, isNew] = _known.try_emplace({cell.x, cell.y});
    if (isNew) {
        // The ray goes through the middle of the cell, not the place asked for, so the answer does
        // not depend on who asks first.
        const auto hit = LabelViewBodyRaycaster::Pick(Vector2(cell) * _cell);
        known->second = hit && !hit->isFaded;
    }
    return known->second;
}

}  // namespace atlas
