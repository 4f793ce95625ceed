// Lets its node appear softly whenever it is switched on: it fades in and grows a little to its size. Dialogs and menus
// have it; they can be used from the first frame on.
#pragma once

#include "engine/scene/Component.h"

namespace atlas {

class SoftEntrance : public engine::Component {
public:
    void OnEnabled() override { StartRoutine(Enter()); }

    BOOST_DESCRIBE_CLASS(SoftEntrance, (engine::Component), (), (), (_duration, _startScale))

private:
    engine::Routine Enter();

    float _duration = 0.25f;  // seconds
    float _startScale = 0.95f;
};

}  // namespace atlas
