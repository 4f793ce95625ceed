// Takes taps on the scene away from the selector for as long as a panel or tool wants them. However its holder ends,
// they are given back.
#pragma once

#include <functional>

#include "engine/base/Maths.h"
#include "engine/scene/Object.h"

namespace engine {
struct MeshHit;
}

namespace atlas {

class TapGuard : public engine::Object {
public:
    using OnObject = std::function<void(const engine::MeshHit&)>;
    using OnEmptySpace = std::function<void(engine::Vector2 screenPosition)>;

    // In place of what this guard took before. A kind of tap without a listener keeps its usual meaning.
    void Take(OnObject onObject, OnEmptySpace onEmptySpace);
    void Release();  // also from a listener, and when nothing is held
    bool IsHeld() const { return _isHeld; }

private:
    bool _isHeld = false;
};

}  // namespace atlas
