/*
 * Finds the extremes of a function over points, and gives the words for directions their vectors.
 * Sideways words turn with the sign of x, and those of depth ask TowardsSkin.
 */
#include "examination/Points.h"

#include "examination/Outwards.h"

namespace sample {

Extreme Least(const Points& points, const std::function<float(Vec)>& of) {
    // Without points this value comes back with the origin as its place, and from Most as -1e9.
    float least = 1e9f;
    Vec at(0);
    for (Vec p : points)
        if (const float value = of(p); value < least) least = value, at = p;
    return {least, at};
}

Extreme Most(const Points& points, const std::function<float(Vec)>& of) {
    // The greatest value is the least of the negated ones, so the sign is turned back afterwards.
    const Extreme most = Least(points, [&](Vec p) { return -of(p); });
    return {-most.value, most.at};
}

const std::map<std::string, Direction>& Directions() {
    static const std::map<std::string, Direction> directions = {
        {"in front of", [](Vec) { return Vec(0, 0, 1); }},
        {"behind", [](Vec) { return Vec(0, 0, -1); }},
        {"above", [](Vec) { return Vec(0, 1, 0); }},
        {"below", [](Vec) { return Vec(0, -1, 0); }},
        {"lateral to", [](Vec at) { return Vec(at.x < 0 ? -1 : 1, 0, 0); }},
        {"medial to", [](Vec at) { return Vec(at.x < 0 ? 1 : -1, 0, 0); }},
        {"superficial to", [](Vec at) { return TowardsSkin(at); }},
        {"deep to", [](Vec at) { return -TowardsSkin(at); }},
    };
    return directions;
}

}  // namespace sample
