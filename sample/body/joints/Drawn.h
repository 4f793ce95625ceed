// A skin drawn tight over bones, as capsules and the ligaments in them lie.
#pragma once

#include "sculpt/Field.h"

namespace sample {

// The bones within `radius` of the joint's middle as one body, whose hollows are bridged wherever a ball of the size `bridged` would not go in.
Field DrawnOver(const Field& bones, Vec middle, float radius, float bridged);

}  // namespace sample
