// How broad and high a finger is without its skin, for all that wraps it.
#pragma once

#include "sculpt/Field.h"

namespace sample {

// A place on the line of a finger's joints. Bones and joints together are as broad and high as if they were drawn tight.
struct AroundFinger {
  float along;     // counts the joints: 1 is the knuckle
  Vec at, side, back;
  float half, high;  // to the sides, and to the back
};
// Places at even distances, from one to another. Ray 1 is the thumb.
std::vector<AroundFinger> PlacesAround(int ray, float from, float to, float step);

// All its bones as one body, without gaps at the joints.
const Field& BonesOfFinger(int ray);

}  // namespace sample
