#pragma once

#include "sculpt/Field.h"

namespace sample {

// The elbow's ends of the bones with capsule and ligaments, as one body without clefts: muscles, vessels and nerves pass outside.
const Field& ClosedElbow();

}  // namespace sample
