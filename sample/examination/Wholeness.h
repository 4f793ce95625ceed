// Whether muscles, vessels, nerves and ligaments are as whole as their rows say, and muscles reach their bones.
#pragma once

#include "output/Faults.h"
#include "output/Structures.h"
#include "sculpt/Build.h"

namespace sample {

// Those are torn at once when a neighbour is cut out of them.
bool MustBeWhole(const Structure& structure);

// Structures in another number of pieces than their rows say, and muscles that stay away from a bone or from their area
// there. `models` are the structures' own, and the bones with their areas.
std::vector<Fault> WhatIsTorn(const std::vector<Structure>& structures, const std::vector<Model>& models);

// Pairs whose two shapes have no place in common, so that a label would point beside one of them.
std::vector<Fault> LabelsBeside(const std::vector<Structure>& structures, const std::vector<Model>& models);

}  // namespace sample
