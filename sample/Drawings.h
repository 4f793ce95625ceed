// Pictures of the shapes, for whoever models them.
#pragma once

#include "Options.h"
#include "output/Structures.h"

namespace sample {

// Some structures together, from one or several sides.
int Preview(const Options& options, const std::vector<Structure>& structures, const std::filesystem::path& tables,
            const std::filesystem::path& lastBody);
// What lies around a place, in three cuts through the body made last.
int Section(const Options& options, const std::vector<Structure>& structures, const std::filesystem::path& tables,
            const std::filesystem::path& lastBody);
// Tells who touches whom there, and where.
int Neighbours(const Options& options, const std::vector<Structure>& structures, const std::filesystem::path& tables,
               const std::filesystem::path& lastBody);
// A picture for each muscle on its bones, or for each of the wanted structures.
int Sheet(const Options& options, const std::vector<Structure>& structures, const std::filesystem::path& tables);

}  // namespace sample
