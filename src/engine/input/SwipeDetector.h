// Tells when a finger or the mouse has swiped over the screen, also over the interface.
#pragma once

#include "engine/scene/Event.h"

namespace engine {

class SwipeDetector {
public:
    // +1 to the left or upwards, -1 to the right or downwards.
    static Event<int>& OnSwipe();
};

}  // namespace engine
