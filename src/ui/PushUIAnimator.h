// Gives way to another panel: moves its own shown panel along with the other one's slides.
#pragma once

#include "engine/scene/Component.h"

namespace atlas {

class UIAnimator;

class PushUIAnimator : public engine::Component {
public:
    void OnEnabled() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(PushUIAnimator, (engine::Component), (), (), (_pushingAnimator))

private:
    void Follow(engine::Vector2 movement);

    engine::Ref<UIAnimator> _pushingAnimator;
};

}  // namespace atlas
