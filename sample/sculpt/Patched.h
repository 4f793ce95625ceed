// Closes holes in a body with webs of its own stuff.
#pragma once

#include "sculpt/Loops.h"

namespace sample {

// As thick as the body is around them, and at least `thinnest`.
Field Patched(const Field& body, const std::vector<Loop>& holes, float thinnest);

}  // namespace sample
