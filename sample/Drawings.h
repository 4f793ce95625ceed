// Pictures of the shapes, for whoever models them.
#pragma once

#include "Options.h"
#include "output/Structures.h"

namespace sample {

// Some structures together, from one or several sides.
int Preview(const Options& options, const std::vector<Structure>& structures, const std::filesystem::path& tables,
            const std::filesystem::path& lastBody);
// A picture for each muscle on its bones, or for each of the wanted structures.
int Sheet(const Options& options, const std::vector<Structure>& structures, const std::filesystem::path& tables);

}  // namespace sample
