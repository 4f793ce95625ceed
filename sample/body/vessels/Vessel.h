// How vessels and nerves are laid: along a way of a few places, around the bones and under the skin.
#pragma once

#include <optional>

#include "sculpt/Shape.h"

namespace sample {

enum class Laid {
  Deep,   // beside the bones and out of the fat
  Flat,   // right under the skin
  Free,   // as the places say
};

// One tube of a tree.
struct Run {
  std::vector<Vec> way;
  float first, last;         // radii
  std::optional<Laid> laid;  // when not as the whole tree
};

Field Tree(const std::vector<Run>& runs, Laid laid = Laid::Deep);
// With as many triangles as its length needs.
Shape& AddTree(ShapeList& list, const std::string& id, const std::vector<Run>& runs, Laid laid = Laid::Deep);

// Ways that vessels and nerves share. In the groove under each rib from the third to the eleventh, `lower` centimetres further down.
std::vector<std::vector<Vec>> UnderRibs(float lower);
// From the palm along both sides of every finger, `up` centimetres further out of the palm.
std::vector<std::vector<Vec>> AlongFingers(float up);
Vec InHand(float x, float y, float z);  // in the hand's axes, from the middle of the wrist

std::vector<Run> Runs(const std::vector<std::vector<Vec>>& ways, float first, float last);
// A piece of a long way, from one of its places to another: where a vessel goes on under another name, no corner shows.
std::vector<Vec> Stretch(const std::vector<Vec>& way, size_t from, size_t to);
std::vector<Vec> Beside(std::vector<Vec> way, Vec by);
std::vector<Vec> Mirrored(std::vector<Vec> way);
std::vector<Run> Mirrored(std::vector<Run> runs);

}  // namespace sample
