// Whether the muscles cover each other in the order of their layers.
#pragma once

#include "output/Faults.h"
#include "output/Solids.h"

namespace sample {

// Muscles that lie over one of a higher layer that they touch, seen from the skin over the place.
std::vector<Fault> OverTheirCover(const Solids& solids);

}  // namespace sample
