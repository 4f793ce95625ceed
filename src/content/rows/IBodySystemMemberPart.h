// A part of a structure that is painted in a colour of its own in the structure's colour-coded textures, and the place
// at which the camera looks at it. Content rows of parts have it as their second base.
#pragma once

#include <string>

#include "engine/base/Color.h"
#include "engine/base/Maths.h"

namespace atlas {

class IBodySystemMemberPart {
public:
    virtual ~IBodySystemMemberPart() = default;

    // RRGGBB.
    const std::string& ColorHex() const { return _colorHex; }
    void SetColorHex(std::string hex);
    virtual engine::Color GetColor() const = 0;

    // On the structure, in its own space.
    engine::Vector3 HitPosition{0};
    engine::Vector3 HitNormal{0};
    // Of the whole body, in degrees, when the camera looks at the part.
    engine::Vector3 BodyRotation{0};

protected:
    // What ColorHex says; transparent until that is set.
    engine::Color PartColor() const { return _color; }

private:
    std::string _colorHex;
    engine::Color _color = engine::Clear;
};

}  // namespace atlas
