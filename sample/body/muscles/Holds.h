// Where muscles hold on to the bones: the areas of the attachments table, found on the bones' surfaces.
#pragma once

#include <set>
#include <string>

#include "sculpt/Field.h"

namespace sample {

struct Hold {
  std::string muscle, bone;
  bool isInsertion;
  std::vector<Vec> line;  // in fractions of the bone's box
};
// Before the first muscle is asked for its shape.
void SetHolds(std::vector<Hold> holds);
std::set<std::string> HeldBones();
// For whoever will ask for the grips of many muscles: all bones at once, on all cores.
void PrepareHeldBones();

struct Grip {
  bool isInsertion;
  std::vector<Vec> line;  // on the left side of the body
  Vec out{0};             // of the bone, in the middle of the line

  Vec Middle() const { return CurveAt(line, 0.5f); }
  Vec NearestTo(Vec p) const;
  // Where a muscle of that length that ends near `p` holds on: in the middle, unless the line is long.
  Vec PlaceFor(Vec p, float length) const;
};
std::vector<Grip> GripsOf(const std::string& muscle);

}  // namespace sample
