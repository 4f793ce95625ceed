// Vessels and nerves that are seen nowhere on a stretch of their way, since they lie wholly in something else.
#pragma once

#include "examination/Enclosures.h"

namespace sample {

std::vector<Fault> SwallowedTubes(const Allowances& allowed, const Solids& solids);

}  // namespace sample
