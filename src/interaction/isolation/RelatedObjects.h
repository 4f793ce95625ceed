// The structures that the content database wants to be shown together with one.
#pragma once

#include "state/ModelObjects.h"

namespace atlas {

// On the same side of the body as the structure itself.
ModelObjectList GetRelatedObjects(const ModelObject& modelObject);

}  // namespace atlas
