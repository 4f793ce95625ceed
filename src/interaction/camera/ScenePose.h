// Where the body and the main camera stand: taken to come back to it later.
#pragma once

#include "common/GlobalState.h"
#include "state/ModelObjects.h"

namespace atlas {

SceneSetup PresentPose();
void Take(const SceneSetup& pose);
// Where the moves under way lead to. They end here, so that others can go on from where everything is now.
SceneSetup TakeOverMoves();
// Smoothly, in place of the moves under way. The body turns about these structures.
void MoveBackTo(const SceneSetup& pose, const ModelObjectList& pivotObjects);

}  // namespace atlas
