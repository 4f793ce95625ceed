// What is seen of a structure now, with all that panels show over it for a while. Only drawing, picking and the camera go
// by it. Commands, rows, and whatever is stored ask the structure itself, which tells what the user has done to it.
#pragma once

#include "body/model/ModelObject.h"

namespace atlas {

struct Sight {
    static const ObjectLook& LookOf(const ModelObject& object) { return object.SeenLook(); }
    // The filters let it through, too.
    static bool Shows(const ModelObject& object) { return object.IsSeen(); }
};

}  // namespace atlas
