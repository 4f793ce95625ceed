// What lies within what, whatever the two are: tables/enclosures.tsv says what belongs into what, and the skin belongs
// around everything.
#pragma once

#include "examination/Solids.h"
#include "output/Faults.h"

namespace sample {

// "This may lie in that", or even must.
struct Enclosure {
    std::string structure, in;  // ids, patterns of them, groups, systems
    bool must;
};
std::vector<Enclosure> ReadEnclosures(const std::filesystem::path& tables);

std::vector<Fault> LyingInOthers(const std::vector<Enclosure>& allowed, const Solids& solids);
std::vector<Fault> ThroughTheSkin(const Solids& solids);

}  // namespace sample
