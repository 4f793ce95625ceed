// Whether muscles, vessels, nerves and ligaments are as whole as their rows say, and muscles reach their bones.
#pragma once

#include "output/Structures.h"
#include "sculpt/Build.h"

namespace sample {

// Those are torn at once when a neighbour is cut out of them.
bool MustBeWhole(const Structure& structure);

// One line for each structure in another number of pieces than its row says, and for each muscle that stays away from a
// bone or from its area there, with the size of the gap. `models` are the structures' own, and the bones with their
// areas.
std::string WhatIsTorn(const std::vector<Structure>& structures, const std::vector<Model>& models);

}  // namespace sample
