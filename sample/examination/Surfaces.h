// Whether the surfaces are sound: no holes that should not be there, no dark bites, nothing lost in the reduction.
#pragma once

#include "output/Faults.h"
#include "output/Structures.h"
#include "sculpt/Build.h"

namespace sample {

std::vector<Fault> UnsoundSurfaces(const std::vector<Structure>& structures, const std::vector<Model>& models);

}  // namespace sample
