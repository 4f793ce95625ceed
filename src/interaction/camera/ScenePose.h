// Where the body and the main camera stand: taken to come back to it later.
#pragma once

#include "common/GlobalState.h"
#include "state/ModelObjects.h"

namespace atlas {

SceneSetup PresentPose();
SceneSetup GoalPose();                   // where the moves under way lead
SceneSetup LastingPose();                // the same without what merely passes: to be stored
bool IsPresent(const SceneSetup& pose);  // as good as exactly
bool IsSameCamera(const SceneSetup& one, const SceneSetup& other);
bool IsSameBody(const SceneSetup& one, const SceneSetup& other);
bool IsAtHome(const SceneSetup& pose);  // its camera, however the body is turned
void Take(const SceneSetup& pose);
// The lasting pose. The moves under way end here, so that others can go on from where everything is now.
SceneSetup TakeOverMoves();
// Smoothly, in place of the moves under way. The body turns about these structures.
void MoveBackTo(const SceneSetup& pose, const ModelObjectList& pivotObjects);

// Whatever moves the scene while this is there passes. Then everything comes back, unless another scene has come.
class Excursion {
public:
    Excursion();
    ~Excursion();
    Excursion(const Excursion&) = delete;
    Excursion& operator=(const Excursion&) = delete;
    static void ForgetAll();

private:
    int _id;
};

}  // namespace atlas
