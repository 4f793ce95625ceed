// Keeps in sight what a page speaks of that comes up over the body: the camera makes way for it. When the page goes,
// the camera comes back, and what was flown to beside the page fills the room that it leaves.
#pragma once

#include "interaction/camera/PassingMoves.h"
#include "state/ModelObjects.h"

namespace atlas {

class WayForPage {
public:
    void Make(ModelObjectList objects);  // without any, for all that is in the picture
    void End();                          // the page counts as gone by then

private:
    PassingMove _move;
};

}  // namespace atlas
