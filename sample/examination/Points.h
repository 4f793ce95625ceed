// What all measures of the courses share: the points that are measured, and which way each direction leads from them.
#pragma once

#include <functional>
#include <map>

#include "sculpt/Field.h"

namespace sample {

using Points = std::vector<Vec>;

// How many centimetres are missing to what a row says, and where. Zero or less: it is true.
struct Measured {
    float off;
    Vec at;
    std::string found = {};  // the size, where the row is about one
};

// The least or most of something among the points, and where it is.
struct Extreme {
    float value;
    Vec at;
};
Extreme Least(const Points& points, const std::function<float(Vec)>& of);
Extreme Most(const Points& points, const std::function<float(Vec)>& of);

// "in front of", "lateral to": as they are for a place on either side of the body.
using Direction = Vec (*)(Vec at);
const std::map<std::string, Direction>& Directions();

}  // namespace sample
