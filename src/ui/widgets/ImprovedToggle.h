// A toggle that keeps a node active while it is on.
#pragma once

#include "engine/ui/Toggle.h"

namespace atlas {

class ImprovedToggle : public engine::Toggle {
public:
    void OnUpdate() override { ShowTarget(); }

    BOOST_DESCRIBE_CLASS(ImprovedToggle, (engine::Toggle), (), (), (_target))

protected:
    void OnTransition(engine::WidgetState state, bool instant) override;

private:
    void ShowTarget() {
        if (_target) _target->SetActive(IsOn());
    }

    engine::Ref<engine::Node> _target;
};

}  // namespace atlas
