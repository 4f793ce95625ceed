// For nodes that only help while a scene is authored.
#pragma once

#include "engine/scene/Component.h"

namespace atlas {

class DestroyOnStart : public engine::Component {
public:
    void OnStart() override { GetNode()->Destroy(); }

    BOOST_DESCRIBE_CLASS(DestroyOnStart, (engine::Component), (), (), ())
};

}  // namespace atlas
