// How large a structure is, how two compare, and how far a landmark rises or sinks: "is long", "is larger than".
#pragma once

#include "examination/Points.h"
#include "sculpt/Solid.h"

namespace sample {

// A structure, or a place on it.
struct Extent {
    Points points;
    const Solid& whole;  // the structure
};

bool IsSize(const std::string& relation);        // of a structure alone
bool IsComparison(const std::string& relation);  // of two
// Nothing but a whole structure has a volume.
bool IsOfTheWhole(const std::string& relation);

// `limit`: the column cm; 0: the usual one.
Measured MeasureSize(const std::string& relation, const Extent& one, float limit);
Measured Compare(const std::string& relation, const Extent& one, const Extent& other, float limit);

}  // namespace sample
