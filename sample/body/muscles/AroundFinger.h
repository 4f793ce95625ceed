// How broad and high a finger is without its skin, for all that wraps it.
#pragma once

#include <functional>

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

// Where a place lies beside a finger.
struct BesideFinger {
  float along;  // counts the joints
  float turn;   // degrees around it: 0 is the middle of its back, 180 that of the palm's side
  float away;   // from the line of its joints
  float bone;   // the length of the bone there
  float Arc(float degrees) const { return glm::radians(degrees) * away; }
};
struct Relief {
  int ray;
  float from, to;  // along the finger
  Field bed;
  std::function<float(const BesideFinger&)> height;  // above the bed; far below it where there is nothing
  float within;  // how far from the bed its inner side is: below nothing it grows out of it
  bool isRinged = false;  // its fibres run around the finger, not along it
};
// What lies on a finger like a relief: bands, hoods and sheaths. At its borders it sinks into the bed.
Field OnFinger(const Relief& relief);

}  // namespace sample
