// Whether the muscles cover each other in the order of their layers.
#pragma once

#include "examination/Solids.h"
#include "output/Faults.h"

namespace sample {

// Muscles that lie over one of a higher layer that they touch, seen from the skin over the place, where covers.tsv does
// not say that it is right; and those that cross within a layer, where no row of courses/ tells how.
std::vector<Fault> FalseLayers(const Solids& solids, const std::filesystem::path& tables);

}  // namespace sample
