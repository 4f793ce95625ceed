// The pieces that the skin is made of. Each models the left half; the skin joins them and mirrors the whole.
#pragma once

#include "sculpt/Field.h"

namespace sample {

Field TrunkForm();
Field LegForm();
Field FootForm();
Field ArmForm();
Field HandForm();
Field NeckForm();
Field HeadForm();

}  // namespace sample
