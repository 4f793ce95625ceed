// Whether arteries and veins open into what they join.
#pragma once

#include "examination/Solids.h"
#include "output/Faults.h"

namespace sample {

// Blunt ends that are seen beside another vessel of their kind, instead of hidden in it.
std::vector<Fault> Stubs(const Solids& solids);

}  // namespace sample
