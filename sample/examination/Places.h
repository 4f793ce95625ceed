// The places on a structure that a row of the courses is about: "below patella", "by aorta", "upper end".
#pragma once

#include <optional>

#include "examination/Points.h"
#include "examination/Solids.h"

namespace sample {

struct Place {
    std::string word;  // or an end
    std::optional<Named> other;
};
Place ReadPlace(const std::string& text);

// Those of the points that lie there.
Points Within(const Points& points, const Place& place, const Solid* other);

}  // namespace sample
