// What belongs inside an organ, and comes out of it elsewhere than at its hilum.
#pragma once

#include "examination/Solids.h"
#include "output/Faults.h"

namespace sample {

std::vector<Fault> ComingOut(const Solids& solids, const std::filesystem::path& tables);

}  // namespace sample
