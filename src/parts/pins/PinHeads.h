// On which side of its place the head of a pin stands. The pins themselves point out of the bone; from most sides that
// is right, but a long pin on a small bone may then stand over what belongs to another.
#pragma once

#include <vector>

#include "parts/pins/LandmarkPin.h"

namespace atlas::PinHeads {

// For the present view: each head that is seen stands nearer to its own place than to another pin's, on the same side
// of the middle of the bone, over no other bone, and beside its own one where it can. That of the chosen pin, which is
// large, also leaves its place free. Only it may come out from behind the bone: the others there are hidden by it, or
// put away.
void Arrange(const std::vector<engine::Ref<LandmarkPin>>& pins);

}  // namespace atlas::PinHeads
