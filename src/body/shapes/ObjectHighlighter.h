// Puts a pin in the middle of an object.
#pragma once

#include "body/model/ModelObject.h"

namespace atlas {

class ObjectHighlighter {
public:
    // One that has a pin keeps it.
    static void HightlightObject(const ModelObject& modelObject);
};

}  // namespace atlas
