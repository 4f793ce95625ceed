// Ducts that run over other organs, muscles and vessels.
#pragma once

#include "sculpt/Field.h"

namespace sample {

// The way with many more places, lifted towards `up` wherever a tube of that radius would run through one of the bodies.
// It is stretched like a string: it makes no dents between two places that hold it up. Its first place stays.
std::vector<Vec> LaidOver(const std::vector<Field>& bodies, const std::vector<Vec>& way, Vec up, float radius);

}  // namespace sample
