// Bones as they are painted: light on what stands out, dark and warm in what is hollow.
#pragma once

#include "sculpt/Paint.h"

namespace sample {

// The painter's colours, darker where that bone keeps the light away; those of the skull also within orbits and nose.
Painter InHollows(const std::string& bone, Painter own);

}  // namespace sample
