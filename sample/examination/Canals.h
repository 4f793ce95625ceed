// Vessels and nerves within bones: they enter the skull's bones by its openings, and run through no other bone.
#pragma once

#include "examination/Solids.h"
#include "output/Faults.h"

namespace sample {

std::vector<Fault> ThroughBones(const Solids& solids);

}  // namespace sample
