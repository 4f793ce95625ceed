// Clips drawing and pointers of everything below its node to the node's rect.
#pragma once

#include "engine/scene/Component.h"

namespace engine {

class Mask final : public Component {
public:
    BOOST_DESCRIBE_CLASS(Mask, (Component), (), (), ())
};

}  // namespace engine
