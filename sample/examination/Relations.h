// How a structure, or a place on it, lies to another one: "touches", "runs along", "behind".
#pragma once

#include "examination/Points.h"
#include "sculpt/Solid.h"

namespace sample {

inline constexpr const char* LiesIn = "lies in";  // only from enclosures.tsv

bool IsRelation(const std::string& name);
// `cm`: the limit; 0: the usual one.
Measured MeasureRelation(const std::string& name, const Points& points, const Solid& other, float cm);

}  // namespace sample
