/*
 * Finds the model node under a screen position by asking the touch interface for a pick.
 */
#include "interaction/touch/InputBlocker.h"

#include "interaction/touch/TouchInterface.h"

namespace atlas {

REGISTER_CLASS(InputBlocker);

engine::Node* InputBlocker::ModelAt(engine::Vector2 position) const {
    TouchInterface* hands = TouchInterface::Instance();
    // With no touch interface the answer is null, just as when nothing is hit.
    const std::optional<engine::MeshHit> hit = hands ? hands->Pick(position) : std::nullopt;
    return hit ? hit->hitObject.Get() : nullptr;
}

}  // namespace atlas
