// Where taps on the scene go: to the selector, or, while a tool or panel listens, to that one alone.
#pragma once

#include <functional>

#include "engine/rays/MeshHit.h"
#include "engine/scene/Event.h"

namespace atlas {

class TouchManager {
public:
    static TouchManager& Instance();

    // Whoever listens here replaces what taps do otherwise.
    engine::Event<const engine::MeshHit&> OnObjectClickedListener;
    engine::Event<engine::Vector2> OnOutsideObjectClickedListener;  // with the place on the screen
    std::function<void(engine::Vector2)> OnSwipeListener;

    void ClickedOnObject(const engine::MeshHit& hit);
    void ClickedOutsideObject(engine::Vector2 screenPosition);
    void Swipe(engine::Vector2 direction);
};

}  // namespace atlas
