// What lies on the bones of fingers and thumb. The hood of the extensors is a membrane over the knuckle, a slip and two side bands, between which the bone is bare.
#pragma once

#include "sculpt/Field.h"

namespace sample {

// Ray 1 is the thumb.
const Field& HoodOn(int ray);
Field FingerHoods(int first = 2, int last = 5);
// The bones of a finger between two of its places, with the flexors' tendons before them and what lies between, as one body; and the sheath around it.
Field WithFlexors(int ray, float from, float to, const Field& tendons);
Field FlexorSheath(int ray, float from, float to, const Field& within);

}  // namespace sample
