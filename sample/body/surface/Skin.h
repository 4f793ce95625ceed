// The body's outline. Everything inside the body stays below it: `.Keep(Skin().Grown(-0.3f))` trims what sticks out.
#pragma once

#include "sculpt/Field.h"

namespace sample {

const Field& Skin();

}  // namespace sample
