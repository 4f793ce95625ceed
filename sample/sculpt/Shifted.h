#pragma once

#include "sculpt/Field.h"

namespace sample {

// The body with every place moved its own way, `farthest` at most; neighbours must go nearly the same one.
Field Shifted(const Field& body, std::function<Vec(Vec)> way, float farthest);

}  // namespace sample
