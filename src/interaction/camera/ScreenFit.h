// How far away the camera stands so that a structure fills the part of the screen that no panel covers, and how far it
// moves aside for that. Tablets and computers have their panels at the right edge, phones at the foot.
#pragma once

#include "engine/base/Maths.h"

namespace atlas {

struct ScreenFit {
    static constexpr float focusOffset = 10;  // added to every distance

    engine::Vector2 screen{1};  // pixels
    engine::Vector2 panels{0};  // what they take of its width and of its height
    float fieldOfView = 60;     // vertical, degrees
    float margin = 0;           // hundredths of a unit around the structure
    bool isPhone = false;
    float rim = 0;  // pixels that stay free on each side of the structure

    // From the middle of a box of this width, height and depth; the first two are not zero.
    float Distance(engine::Vector3 size) const;
    // In the world, for a camera at this distance: to the right and downwards.
    engine::Vector2 Offset(float distance) const;

private:
    engine::Vector2 FreeArea() const;
    float HalfHeight(float distance) const;  // of the picture
};

}  // namespace atlas
