// Labels in rows at the top and the foot of an upright screen, which has no room beside the body.
#pragma once

#include <vector>

#include "engine/base/Maths.h"

namespace atlas {

class LabelView;

namespace LabelRows {

// What the cards leave free, from those at the foot of the screen to those at its top, in drawn pixels.
engine::Rect Room();
// One after the other, from above to below. What is left between them.
engine::Rect Set(const std::vector<LabelView*>& labels, engine::Rect room);
// Those that point at something change places so that no line can be misread.
void Disentangle(std::vector<LabelView*>& labels);

}  // namespace LabelRows

}  // namespace atlas
