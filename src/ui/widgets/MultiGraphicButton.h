// A button whose state tints several graphics at once.
#pragma once

#include <vector>

#include "engine/ui/Button.h"

namespace atlas {

class MultiGraphicButton : public engine::Button {
public:
    BOOST_DESCRIBE_CLASS(MultiGraphicButton, (engine::Button), (), (), (_targetGraphics))

protected:
    void OnTransition(engine::WidgetState state, bool instant) override;

private:
    std::vector<engine::Ref<engine::Graphic>> _targetGraphics;
};

}  // namespace atlas
