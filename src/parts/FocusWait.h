// Holds the user's input while the body turns to an area of a bone. There is one such wait at most, whoever began it.
#pragma once

#include <functional>

#include "content/rows/SkeletalPartHierarchy.h"
#include "engine/scene/Component.h"

namespace atlas::FocusWait {

// In place of the pending one. `focus` starts the move and says how many seconds it takes; it is called when the moves
// under way have ended, since the camera would refuse it before. When the area's pin then stands off the
// screen, under a panel or behind the bone, the camera glides aside until it is seen.
void Begin(const engine::Component& page, SkeletalPartPtr area, std::function<float()> focus);
// Gives input back at once, when the wait is this page's.
void End(const engine::Component& page);

}  // namespace atlas::FocusWait
