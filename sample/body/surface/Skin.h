// The body's outline. Everything inside the body stays below it: `.Keep(Skin().Grown(-0.3f))` trims what sticks out.
#pragma once

#include "sculpt/Field.h"

namespace sample {

const Field& Skin();

// Where the way from `from` to `to` meets the skin, or a layer that lies `depth` below it.
Vec SkinPoint(Vec from, Vec to, float depth = 0);

}  // namespace sample
