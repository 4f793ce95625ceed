// What a band holds down, by the rows of courses/: whatever is `deep to` it, or it is `superficial to`.
#pragma once

#include <map>
#include <string>

#include "sculpt/Field.h"

namespace sample {

using Coverings = std::multimap<std::string, std::string>;  // by what covers: what lies beneath it
// Before the first band is asked for its shape.
void SetCoverings(Coverings coverings);

// Bones, tendons, vessels and nerves, as they lie there.
Field Beneath(const std::string& band);

}  // namespace sample
