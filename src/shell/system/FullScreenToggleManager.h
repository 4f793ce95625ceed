// The window of computers: begins as a window, and takes the display's best resolution whenever it fills the screen.
#pragma once

#include "engine/scene/Component.h"

namespace atlas {

class FullScreenToggleManager : public engine::Component {
public:
    void OnStart() override;

    BOOST_DESCRIBE_CLASS(FullScreenToggleManager, (engine::Component), (), (), ())

private:
    engine::Routine Watch();

    bool _fullScreen = false;  // as last acted on
};

}  // namespace atlas
