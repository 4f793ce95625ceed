/*
 * Turns its node a little each frame, in proportion to elapsed time, about a unit axis.
 */
#include "body/shapes/Rotate.h"

#include "engine/app/Clock.h"

namespace atlas {

REGISTER_CLASS(Rotate);

void Rotate::OnEnabled() { Axis = engine::Normalize(Axis); }

void Rotate::OnUpdate() { GetNode()->Rotate(Axis, Speed * engine::Clock::FrameTime(), RelativeTo == Space::Self); }

}  // namespace atlas
