// A long tube that lies in coils because its room is too short for it, as the small intestine.
#pragma once

#include "sculpt/Field.h"

namespace sample {

struct Coils {
  float radius;       // of the tube
  size_t points;      // of the finished way; they stand about one radius apart
};

// Lets the way through `start` grow within `room` until it has its length. The ends stay where they are.
std::vector<Vec> Coiled(const std::vector<Vec>& start, const Field& room, const Coils& coils);

}  // namespace sample
