// Places a pin by tapping: the first tap on the body sticks it in, further ones move it, until its panel is closed. It
// is the notice that tells the user so.
#pragma once

#include "engine/scene/Node.h"
#include "interaction/touch/TapGuard.h"
#include "ui/panels/PanelController.h"

namespace engine {
class Label;
}

namespace atlas {

class PinLabelController : public PanelController {
public:
    static PinLabelController* Instance();  // null on phones

    void Begin();
    void Discard();  // a pin that was placed stays
    bool IsPlacing() const { return _taps.IsHeld(); }

    BOOST_DESCRIBE_CLASS(PinLabelController, (PanelController), (), (), (_prompt))

private:
    void FollowUser();
    void OnBodyTapped(const engine::MeshHit& hit);

    engine::Ref<engine::Label> _prompt;
    engine::Ref<engine::Node> _placedPinNode;
    TapGuard _taps;
    bool _followsUser = false;
};

}  // namespace atlas
