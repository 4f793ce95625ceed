// Where the body and the main camera stand: taken to come back to it later.
#pragma once

#include "common/GlobalState.h"
#include "state/ModelObjects.h"

namespace atlas {

SceneSetup PresentPose();
SceneSetup LastingPose();                // the present one, without a detour or an excursion
bool IsPresent(const SceneSetup& pose);  // as good as exactly
bool IsAtHome(const SceneSetup& pose);   // its camera, however the body is turned
void Take(const SceneSetup& pose);
// Where the moves under way lead to. They end here, so that others can go on from where everything is now.
SceneSetup TakeOverMoves();
// Smoothly, in place of the moves under way. The body turns about these structures.
void MoveBackTo(const SceneSetup& pose, const ModelObjectList& pivotObjects);

// For what moves the scene by itself: whoever remembers it meanwhile does so as it stood before.
struct Excursion {
    Excursion();
    ~Excursion();
    Excursion(const Excursion&) = delete;
    Excursion& operator=(const Excursion&) = delete;
};

// --- a detour ---

// Brings these structures out from under the cards, or without any all that is in the picture, once the moves under way
// have ended. At the end the camera comes back, unless somebody has moved it elsewhere; what he flew to beside the
// cards then fills the room that they leave. Whoever remembers the scene in between does so without the detour.
void BeginDetour(const ModelObjectList& objects);
void EndDetour();
bool IsOnDetour();

}  // namespace atlas
