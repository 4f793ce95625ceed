// The long tendons of fingers and toes: cords from the wrist or ankle to the knuckles, then flat bands that lie on the bones.
#pragma once

#include <array>

#include "body/muscles/Flesh.h"

namespace sample {

enum class FingerTendon {
  Deep,         // in the palm, to the last bone
  Superficial,  // over the deep one; it splits, lets that pass, and ends on both sides of the middle bone
  Extensor,     // on the back, to the last bone: spread to a hood over each knuckle
};

// They leave the belly at the first of the places in `from`, and pass the others side by side, spreading. `outerBy` takes those
// of fingers 2 and 5 into a second layer there.
Flesh FingerTendons(FingerTendon kind, const std::vector<Vec>& from, Vec outerBy = Vec(0));
// The long flexor's tendon runs between these places along the thumb, in a sheath that holds it to the bones.
std::array<Vec, 2> AlongThumb();
Field ThumbSheath();
// The room around its bones.
Field OutsideThumb();
// The same tendons for some toes. On the back of the foot the bands begin on its instep.
Flesh ToeTendons(FingerTendon kind, const std::vector<Vec>& from, int firstToe = 2, int lastToe = 5);

}  // namespace sample
