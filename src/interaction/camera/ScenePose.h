// Where the body and the main camera stand: taken to come back to it later.
#pragma once

#include "common/GlobalState.h"

namespace atlas {

SceneSetup PresentPose();
void Take(const SceneSetup& pose);

}  // namespace atlas
