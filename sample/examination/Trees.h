// Whether arteries, veins and nerves hang together.
#pragma once

#include "examination/Solids.h"
#include "output/Faults.h"

namespace sample {

// Each of the three is one tree, down to the last piece of a structure that has several.
std::vector<Fault> HangingOnNothing(const Solids& solids);

}  // namespace sample
