// Whether the openings that can be chosen are openings of the bones.
#pragma once

#include "examination/Solids.h"
#include "output/Faults.h"

namespace sample {

// The structure of an opening lies in the bones that its rows in parts.tsv name, in a hole or at least a pit.
std::vector<Fault> FalseOpenings(const Solids& solids, const std::filesystem::path& tables);

}  // namespace sample
