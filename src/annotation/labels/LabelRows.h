// Labels in rows at the top and the foot of an upright screen, which has no room beside the body.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/base/Maths.h"

namespace atlas {

namespace LabelRows {

// What the cards leave free, from those at the foot of the screen to those at its top, in drawn pixels.
engine::Rect Room();
using ShowBody = std::function<void(const engine::Rect&)>;

struct Label {
    engine::Rect box;                      // in drawn pixels
    std::optional<engine::Vector3> point;  // in the world, of one that points at something
};
struct Rows {
    std::vector<engine::Vector2> corners;  // the lower left one of each label
    float scale = 1;                       // of all labels
};
// So that no line can be misread: if need be in more rows, or smaller. The body is shown anew in what each attempt
// leaves free between the rows, since that moves what the labels point at; the last time is the one that holds.
Rows Set(const std::vector<Label>& labels, const engine::Rect& room, const ShowBody& showBody);

}  // namespace LabelRows

}  // namespace atlas
