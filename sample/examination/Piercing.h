// Muscles that come through a bone, a membrane or a ligament, and so are seen on both sides of it.
#pragma once

#include "examination/Enclosures.h"

namespace sample {

std::vector<Fault> ComingThrough(const std::vector<Enclosure>& enclosures, const Solids& solids);

}  // namespace sample
