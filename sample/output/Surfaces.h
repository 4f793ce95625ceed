// Whether the surfaces are sound: no holes that should not be there, no dark bites, nothing lost in the reduction; and
// whether vessels and nerves keep clear of the muscles.
#pragma once

#include "output/Courses.h"

namespace sample {

std::vector<Fault> UnsoundSurfaces(const std::vector<Structure>& structures, const std::vector<Model>& models);

// Where a course says that one pierces a muscle, it may.
std::vector<Fault> EmbeddedVessels(const std::vector<Structure>& structures, const std::vector<Statement>& courses,
                                   const Solids& solids);

}  // namespace sample
