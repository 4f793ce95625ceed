// Labels in rows at the top and the foot of an upright screen, which has no room beside the body.
#pragma once

#include <vector>

#include "engine/base/Maths.h"

namespace atlas {

class LabelView;

namespace LabelRows {

// One after the other, from above to below. What is left between them, in drawn pixels.
engine::Rect Set(const std::vector<LabelView*>& labels);
// Those that point at something change places so that no line can be misread.
void Disentangle(std::vector<LabelView*>& labels);

}  // namespace LabelRows

}  // namespace atlas
