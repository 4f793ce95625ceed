// The muscle that closes the mouth: an oval ring on the teeth's arch, from the nose to the fold above the chin, whose inner
// part has the lips' form.
#pragma once

#include "sculpt/Field.h"

namespace sample {

Field MouthsRing();
// What its fibres run along, around the mouth.
Field MouthsFibres();

// The height at which the lips meet.
float LipsMeetAt(float x);
// Below 1 in the red of the lips, seen from the front.
float InLips(Vec2 at);

}  // namespace sample
