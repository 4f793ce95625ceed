// Nobody stands within the body, whatever has brought him there, unless it was his own hand.
#pragma once

#include "common/GlobalState.h"
#include "engine/base/Maths.h"
#include "state/ModelObjects.h"

namespace atlas::OutsideBody {

// How far the place lies behind the outermost surface in this direction. 0 where nothing lies there, nor close beside.
float DepthOf(engine::Vector3 place, engine::Vector3 outwards);

// How far back somebody has to go who stands there and looks at what is chosen, if anything is, until he is outside
// with so much room before the body. 0: he may stay.
float WayOut(engine::Vector3 eye, engine::Vector3 outwards, float room);

// The program moves the camera there. As long as it stands so, it makes way for whatever comes to light around it.
void Expect(const SceneSetup& arrival);
void Watch();  // every frame

}  // namespace atlas::OutsideBody
