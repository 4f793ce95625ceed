// The flat tendons on the back of the hand, from the wrist to the fingers and the thumb.
#pragma once

#include <optional>
#include <vector>

#include "sculpt/Field.h"

namespace sample {

// Where a tendon comes onto a finger: so far from its middle, and between these places along it. It may end on an area of the bone.
struct Into {
  int ray;
  float aside = 0, begins = 0.78f, ends = 0.96f;
  std::optional<Vec> area{};
};
// The rows of a flat tendon over the back of the hand, straight from a place at the wrist and drawn tight over the bones.
std::vector<std::vector<Vec>> OverBack(Vec from, const Into& into, float half);
Field FlatTendon(const std::vector<std::vector<Vec>>& rows);
// An oblique band from one such tendon to another, between these shares of their length.
Field TieBetween(const std::vector<std::vector<Vec>>& one, float alongOne, const std::vector<std::vector<Vec>>& other, float alongOther);

}  // namespace sample
