// A pin on the body that does something when it is tapped. Its node lies on the layer of landmark pins.
#pragma once

namespace atlas {

class ILandmarkPin {
public:
    virtual ~ILandmarkPin() = default;
    virtual void OnClick() = 0;
};

}  // namespace atlas
