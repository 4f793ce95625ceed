// How far away the camera stands so that a structure fills the part of the screen that no panel covers, and how far its
// lens shifts for that, or else the camera itself moves aside. Tablets and computers have their panels at the right
// edge, phones at the foot.
#pragma once

#include <optional>

#include "engine/base/Maths.h"

namespace atlas {

struct ScreenFit {
    engine::Vector2 screen{1};  // pixels
    engine::Vector2 panels{0};  // what they take of its width and of its height
    float leftPanel = 0;        // of its width, where one stands at each side
    float fieldOfView = 60;     // vertical, degrees
    float margin = 0;           // hundredths of a unit around the structure
    bool isPhone = false;
    float focusOffset = 10;  // added to every distance
    // The size of all that is shown. Without it the whole body is around; where little is, little air is, too, so that
    // what is tiny fills the picture.
    std::optional<engine::Vector2> surroundings{};
    engine::Vector2 lensShift{0};           // of the camera
    engine::Vector2 lowRim{0}, highRim{0};  // what other cards take: at the left and the foot, at the right and the top

    // From the middle of a box of this width and height, which are not zero.
    float Distance(engine::Vector2 size) const;
    // At which this box just fills the free part.
    float FillingDistance(engine::Vector3 size) const;
    // The shift that shows in the middle of the free part what lies straight before the camera.
    engine::Vector2 StraightShift() const;
    // The same for a place of the screen, in pixels.
    engine::Vector2 ShiftToShowAt(engine::Vector2 pixel) const;
    engine::Rect FreePart() const;  // that the panels leave of the screen
    engine::Rect Room() const;      // that all cards leave of it
    // A place of the camera is its offset and its distance. This one, when all of the box is seen from there, within
    // the rims; else as little further back and aside as that takes.
    engine::Vector3 WithinRims(engine::Vector3 place, engine::Vector3 size) const;

private:
    float DistanceWith(engine::Vector2 size, float margin) const;
    float LeastDistance(engine::Vector2 size) const;  // at which all of it is seen
    engine::Vector2 FreeArea() const;
    engine::Vector2 FreeMiddle() const;      // to the left and upwards, at distance 1
    float HalfHeight(float distance) const;  // of the picture
    float SlopeOfPixel() const { return 2 * HalfHeight(1) / screen.y; }
};

}  // namespace atlas
