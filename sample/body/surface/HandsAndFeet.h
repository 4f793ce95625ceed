// What one sees on the skin of hands and feet.
#pragma once

#include "sculpt/Paint.h"

namespace sample {

// Nails, the lines in which palm and fingers fold, the clefts between the toes, and where blood shines through.
// `p` lies on the left side.
Paint OnHandsAndFeet(Vec p, Paint skin);
// Where the nail of the thumb looks.
Vec BackOfThumb();

}  // namespace sample
