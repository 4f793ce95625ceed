// A long tube that lies in coils because its room is too short for it, as the small intestine.
#pragma once

#include "sculpt/Field.h"

namespace sample {

struct Coils {
  float radius;       // of the tube
  size_t points;      // of the finished way; they stand a bit less than a radius apart
};

// Lets the way through `start` grow within `room` until it has its length. The ends stay where they are.
std::vector<Vec> Coiled(const std::vector<Vec>& start, const Field& room, const Coils& coils);

// The tube along such a way, between two of its points. Where coils press on each other they are flat, and never grow
// together.
Field CoiledTube(const std::vector<Vec>& way, size_t first, size_t last, float radius);

}  // namespace sample
