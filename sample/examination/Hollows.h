// What lies in a room where it does not belong, though it touches nothing there: a nerve in a joint's capsule, a muscle
// in the skull.
#pragma once

#include "examination/Solids.h"
#include "output/Faults.h"

namespace sample {

std::vector<Fault> WithinWalls(const Solids& solids);

}  // namespace sample
