// What a child tells the layout group above it, where the group's own settings are not enough.
#pragma once

#include "engine/scene/Component.h"

namespace engine {

class LayoutItem final : public Component {
public:
    // The group leaves the child where it is, as a background wants it.
    bool IsIgnored() const { return _ignored; }
    void SetIgnored(bool ignored);
    // Above 0 it has no length of its own along a row or column, but this share of the room that the others leave.
    float Growth() const { return _growth; }
    void SetGrowth(float growth);

    BOOST_DESCRIBE_CLASS(LayoutItem, (Component), (), (), (_ignored, _growth))

private:
    bool _ignored = false;
    float _growth = 0;
};

}  // namespace engine
