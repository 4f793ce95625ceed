// Measures the body, or some of its structures among their neighbours, and tells what is wrong with it.
#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "output/Structures.h"

namespace sample {

struct ExaminedBody {
    std::vector<Structure> structures;
    std::filesystem::path tables, shapes;  // `shapes`: the sources below `body/`
    std::filesystem::path last;            // where the body made last lies
};

// With `only`, what concerns these, and the neighbours that moved with them. Answers whether nothing is wrong.
bool Examine(const ExaminedBody& body, const std::string& only);
// The same for the body made last as it is: only how its structures lie to each other, but at once.
bool ExamineMade(const ExaminedBody& body, const std::string& only);

}  // namespace sample
