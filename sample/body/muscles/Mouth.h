// The muscle that closes the mouth: an oval ring on the teeth's arch, from the nose to the fold above the chin, whose inner
// part has the lips' form.
#pragma once

#include "sculpt/Paint.h"

namespace sample {

Field MouthsRing();
// What its fibres run along, around the mouth.
Field MouthsFibres();

// Its fibres, and the red of the lips.
Painter MouthsPainter();

}  // namespace sample
