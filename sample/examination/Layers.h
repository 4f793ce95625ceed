// Whether the muscles cover each other in the order of their layers.
#pragma once

#include "examination/Solids.h"
#include "output/Faults.h"

namespace sample {

// Muscles that lie over one of a higher layer that they touch, seen from the skin over the place, and where covers.tsv
// does not say that it is right.
std::vector<Fault> OverTheirCover(const Solids& solids, const std::filesystem::path& tables);

}  // namespace sample
