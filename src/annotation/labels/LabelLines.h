// The lines of several labels on the screen.
#pragma once

#include <vector>

#include "annotation/labels/LabelArrangement.h"

namespace atlas {

namespace LabelLines {

// How far these labels go up together so that no line meets what belongs to another one, or as little as possible; down
// is negative. They stay clear of all cards and of these other places. In drawn pixels.
float ClearWayUp(const LabelArrangement::Places& labels, const std::vector<engine::Rect>& others);

}  // namespace LabelLines

}  // namespace atlas
