// Who stands where among several labels, so that no line can be misread: none meets another label's point or box, or
// another line, and the labels beside each other stand in the order of their points. Knows places only, in any unit.
#pragma once

#include <vector>

#include "engine/base/Maths.h"

namespace atlas::LabelArrangement {

struct Place {
    engine::Rect box;
    engine::Vector2 point;  // of the label that stands here
    std::size_t label;      // its number, which goes where the point goes
};
using Places = std::vector<Place>;

// The lower, the better. Lines that meet something count most, then how long the lines are.
struct Tangle {
    int meetings = 0;
    float length = 0;
    auto operator<=>(const Tangle&) const = default;
};
Tangle Measure(const Places& places);

// Labels change places for as long as that makes the tangle less.
void Exchange(Places& places);
// The boxes move along their rows, too: up and down, or to and fro, each within this room and clear of the others.
void ExchangeAndMove(Places& places, engine::Vector2 along, const engine::Rect& room, float gap);

}  // namespace atlas::LabelArrangement
