// A pin on the body that does something when it is tapped. Its node lies on the layer of landmark pins.
#pragma once

#include "engine/base/Maths.h"

namespace atlas {

class ILandmarkPin {
public:
    virtual ~ILandmarkPin() = default;
    virtual void OnClick() = 0;
    virtual engine::Vector3 HeadPosition() const = 0;  // in the world
};

}  // namespace atlas
