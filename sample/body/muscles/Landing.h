// How muscles come to their bones: their ends are taken to the areas where they hold on, and where such an area is long,
// the muscle lies along it.
#pragma once

#include "body/muscles/Flesh.h"
#include "body/muscles/Holds.h"

namespace sample {

void Land(Flesh& flesh, const std::vector<Grip>& grips);

// Takes the tendons that begin or end in a belly to it.
void Join(Flesh& flesh);

// Where the width of a strand points at one of its places between the ends.
Vec BreadthOf(const Strand& strand, size_t i);

// The places of a strand or of a row of a layer, in order.
using Way = std::vector<Vec*>;
Way WayOf(Strand& strand);
Way WayOf(std::vector<Vec>& row);

}  // namespace sample
