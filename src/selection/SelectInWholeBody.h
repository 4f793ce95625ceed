// Selects structures from a list or a frame. An isolation ends first: it could not give back the display of structures
// that were selected outside it.
#pragma once

#include "state/ModelObjects.h"

namespace atlas {

// The list is a copy, as ending the isolation makes panels renew theirs.
void SelectInWholeBody(ModelObjectList objects);

}  // namespace atlas
