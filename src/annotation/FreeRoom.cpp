/*
 * Looks for a place where a box lies within the room and over none of the taken rectangles. Has is
 * the test, NearestInRow solves one height by sliding the box sideways, and Nearest tries that at
 * each promising height. Beside and Below are narrower searches that move along one axis only. No
 * search takes the place it finds; the caller does that with Take before asking for the next box.
 */
#include "annotation/FreeRoom.h"

namespace atlas {

using engine::Rect;
using engine::Vector2;

namespace {
constexpr float Rounding = 0.01f;  // what only touches does not overlap
}

bool FreeRoom::Has(const Rect& box) const {
    const bool isWithin = glm::all(glm::greaterThanEqual(box.Min(), _room.Min() - Rounding)) &&
                          glm::all(glm::lessThanEqual(box.Max(), _room.Max() + Rounding));
    // The box is shrunk by the tolerance on all sides, so a neighbour that shares an edge with it,
    // or overlaps by a rounding error, does not count.
    const Rect inner = Rect::FromCorners(box.Min() + Rounding, box.Max() - Rounding);
    return isWithin && std::ranges::none_of(_taken, [&](const Rect& other) { return other.Overlaps(inner); });
}

// To the left or to the right, past all that stands at this height.
std::optional<float> FreeRoom::NearestInRow(const Rect& box, float y) const {
    // A box 10 wide beside something from 20 to 50 may not have its left edge between 10 and 50.
    std::vector<std::pair<float, float>> taken;  // where the box's left edge may not be
    for (const Rect& other : _taken)
        if (other.y + Rounding < y + box.height && other.Max().y - Rounding > y)
            taken.emplace_back(other.x - box.width, other.Max().x);
    // For a box wider than the room the upper limit would fall below the lower one, which
    // std::clamp does not allow; hence the max.
    const float least = _room.x, most = std::max(_room.Max().x - box.width, _room.x),
                own = std::clamp(box.x, least, most);
    float right = own, left = own;
    std::ranges::sort(taken);
    // Sorted by their start, the ranges need one pass, as each jump can only run into later ones.
    // With (10, 50) and (45, 80) a box at 30 goes to 50 and then to 80. The pass to the left
    // mirrors this, sorted by the ends, and stops at 10.
    for (const auto& [from, to] : taken)
        if (right > from + Rounding && right < to - Rounding) right = to;
    std::ranges::sort(taken, std::greater(), &std::pair<float, float>::second);
    for (const auto& [from, to] : taken)
        if (left > from + Rounding && left < to - Rounding) left = from;
    const bool hasRight = right <= most + Rounding, hasLeft = left >= least - Rounding;
    if (!hasRight && !hasLeft) return std::nullopt;
    // The shorter way wins, and a tie goes to the left.
    return !hasLeft || (hasRight && right - box.x < box.x - left) ? right : left;
}

std::optional<Rect> FreeRoom::Beside(const Rect& box, float farthest) const {
    const std::optional<float> left = NearestInRow(box, box.y);
    if (!left || std::abs(*left - box.x) > farthest) return std::nullopt;
    // NearestInRow looks only at the width of the room, so Has must still refuse a height that
    // sticks out of it.
    const Rect place{*left, box.y, box.width, box.height};
    return Has(place) ? std::optional(place) : std::nullopt;
}

std::optional<Rect> FreeRoom::Below(Rect box) const {
    while (box.y >= _room.y) {
        if (Has(box)) return box;
        const auto hit = std::ranges::find_if(_taken, [&](const Rect& other) { return other.Overlaps(box); });
        if (hit == _taken.end()) return std::nullopt;  // it reaches over the sides
        // What it hit begins below the top of the box, so each step leads further down and the
        // loop ends.
        box.y = hit->y - box.height - Rounding;
    }
    return std::nullopt;
}

std::optional<Rect> FreeRoom::Nearest(const Rect& box, float farthest) const {
    if (Has(box)) return box;
    if (box.height > _room.height + Rounding || box.width > _room.width + Rounding) return std::nullopt;
    // Besides its own height, kept within the room, the box is tried directly below and directly
    // above each taken rectangle.
    std::vector<float> rows{std::clamp(box.y, _room.y, std::max(_room.Max().y - box.height, _room.y))};
    for (const Rect& other : _taken)
        for (const float row : {other.y - box.height, other.Max().y})
            if (row >= _room.y - Rounding && row + box.height <= _room.Max().y + Rounding) rows.push_back(row);
    std::ranges::sort(rows, {}, [&](float row) { return std::abs(row - box.y); });
    std::optional<Rect> nearest;
    float shortest = farthest;
    for (const float row : rows) {
        // The rows are sorted by distance, and the way is at least the distance to the row, so no
        // later row can be nearer.
        if (std::abs(row - box.y) >= shortest) break;
        const std::optional<float> left = NearestInRow(box, row);
        // Three units aside weigh 6 and five units up weigh 5, so the box moves up.
        const float way = left ? glm::length(Vector2(2 * (*left - box.x), row - box.y)) : engine::Infinity;
        if (way < shortest) shortest = way, nearest = Rect{*left, row, box.width, box.height};
    }
    return nearest;
}

}  // namespace atlas
