// What a child tells the layout group above it, where the group's own settings are not enough.
#pragma once

#include "engine/scene/Component.h"

namespace engine {

class LayoutItem final : public Component {
public:
    // The group leaves the child where it is, as a background wants it.
    bool IsIgnored() const { return _ignored; }
    void SetIgnored(bool ignored);
    // Its share of the room that is left over along a row or column.
    float Growth() const { return _growth; }
    void SetGrowth(float growth);

    void OnEnabled() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(LayoutItem, (Component), (), (), (_ignored, _growth))

private:
    void MarkParent() const;

    bool _ignored = false;
    float _growth = 0;
};

}  // namespace engine
