// The usual forms of ligaments.
#pragma once

#include "sculpt/Field.h"

namespace sample {

// A flat band through points; `side` is the direction of its width. Widths and thickness are whole.
Field Band(const std::vector<Vec>& points, float firstWidth, float lastWidth, float thickness, Vec side);
// A sleeve around a joint: the body, without the bones and what lies close to them.
Field Capsular(const Field& body, const std::vector<const char*>& bones, float slack = 0.08f);

}  // namespace sample
