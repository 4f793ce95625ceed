// Lines as if drawn with one stroke.
#pragma once

#include "sculpt/Field.h"

namespace sample {

// The line that bends least, with places in even steps: each may lie so far from its own as it has `room`.
std::vector<Vec> Stroke(const std::vector<Vec>& places, const std::vector<float>& room);

// The same tube with its places that far apart, or a little closer.
std::vector<Station> InEvenSteps(const std::vector<Station>& tube, float step);

}  // namespace sample
