// The muscles between the long bones of hand and foot: two heads, one from each bone, whose fibres meet in a tendon like the barbs of a feather.
#pragma once

#include "body/muscles/Muscle.h"

namespace sample {

struct Interossei {
  std::vector<Vec> (*jointsOf)(int ray);
  std::array<float, 4> widths;  // half, of each muscle
  float begin;                  // from there on they fill the gap: 0 at the bases of the bones
  float firstPlace = 0.5f;      // of the first one, between the bones of the first two rays
  bool isWebbed = false;        // the first one spreads between the thumb, which stands off, and the next ray
};
Shape& AddInterossei(ShapeList& list, const std::string& id, size_t triangles, const Interossei& muscles);

}  // namespace sample
