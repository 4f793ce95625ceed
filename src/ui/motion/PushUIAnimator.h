// Gives way to another panel: moves its own shown panel along with the other one's slides.
#pragma once

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"

namespace atlas {

class UIAnimator;

class PushUIAnimator : public engine::Component {
public:
    void OnEnabled() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(PushUIAnimator, (engine::Component), (), (), (_pushingAnimator))

private:
    void Push(engine::Vector2 movement);
    void PullBack(engine::Vector2 movement);
    bool IsShown() const;
    void Move(engine::Vector2 movement);

    engine::Ref<UIAnimator> _pushingAnimator;
    engine::Vector2 _pushed{0};  // how far it stands from its place
};

}  // namespace atlas
