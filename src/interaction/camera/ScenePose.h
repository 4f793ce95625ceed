// Where the body and the main camera stand: taken to come back to it later.
#pragma once

#include "common/GlobalState.h"
#include "state/ModelObjects.h"

namespace atlas {

SceneSetup PresentPose();
SceneSetup GoalPose();                   // where the moves under way lead
SceneSetup LastingPose();                // the same without what merely passes (PassingMoves.h): to be stored
bool IsPresent(const SceneSetup& pose);  // as good as exactly
bool IsAtHome(const SceneSetup& pose);   // its camera, however the body is turned
void Take(const SceneSetup& pose);
// The lasting pose. The moves under way end here, so that others can go on from where everything is now, and nothing
// that has passed comes back.
SceneSetup TakeOverMoves();
// To one that lasts, as this window shows it; smoothly, in place of the moves under way. The body turns about these
// structures.
void MoveBackTo(const SceneSetup& lasting, const ModelObjectList& pivotObjects);

}  // namespace atlas
