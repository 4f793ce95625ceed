// Room for rectangles: within a larger one, and over none of those that are there already. Plain geometry, in any unit.
#pragma once

#include <optional>
#include <vector>

#include "engine/base/Maths.h"

namespace atlas {

class FreeRoom {
public:
    FreeRoom(const engine::Rect& room, std::vector<engine::Rect> taken) : _room(room), _taken(std::move(taken)) {}

    void Take(const engine::Rect& place) { _taken.push_back(place); }
    bool Has(const engine::Rect& box) const;
    // The nearest free place for a box of this size; none within this way. A step aside counts twice: what stands in a
    // column stays there.
    std::optional<engine::Rect> Nearest(const engine::Rect& box, float farthest = engine::Infinity) const;

    std::optional<engine::Rect> Beside(const engine::Rect& box, float farthest) const;  // at its height
    std::optional<engine::Rect> Below(engine::Rect box) const;                          // straight down

private:
    std::optional<float> NearestInRow(const engine::Rect& box, float y) const;

    engine::Rect _room;
    std::vector<engine::Rect> _taken;
};

}  // namespace atlas
