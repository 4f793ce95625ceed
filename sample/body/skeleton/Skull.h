// The skull in one piece, without the lower jaw and with the gaps of no suture: to lay something against it.
#pragma once

#include "sculpt/Field.h"

namespace sample {

const Field& WholeSkull();
const Field& BrainRoom();  // its inside
// The slit between the wings of the left sphenoid, from back to front; it narrows outwards.
Field SuperiorFissure(float back, float front, float wide, float narrow);

}  // namespace sample
