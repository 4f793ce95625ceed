// The whole body. It measures how much room the body takes.
#pragma once

#include "body/model/ModelObject.h"

namespace atlas {

class RootBodyObject final : public ModelObject {
public:
    using ModelObject::ModelObject;

    // In the world. Follows the body when it is moved or turned, with the size that was measured last.
    engine::Bounds GetBounds(bool recalculate = false);

    BodyObjectType GetBodyObjectType() const override { return BodyObjectType::RootBodyModel; }
    bool IsFinalBodyObject() const override { return false; }

private:
    std::optional<engine::Bounds> _bounds;
    engine::Vector3 _localCenter{0};
};

}  // namespace atlas
