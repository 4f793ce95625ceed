// The learning panel's part of the interface state: open or not, and the objects whose learning content it shows.
#pragma once

#include "state/ModelObjects.h"

namespace atlas {

struct LearningPanelState {
    bool IsOpened = false;
    SharedModelObjects CurrentModelObjects;  // may be absent

    // The very same list, not one of equal elements.
    bool operator==(const LearningPanelState&) const = default;
};

}  // namespace atlas
