#include "interaction/camera/ScreenFit.h"

namespace atlas {

using engine::Vector2;

namespace {
constexpr float SmallestFreeShare = 0.1f;
}

// Panels that cover everything would send the camera to infinity.
Vector2 ScreenFit::FreeArea() const { return glm::max(screen - panels, screen * SmallestFreeShare); }

float ScreenFit::HalfHeight(float distance) const { return distance * std::tan(glm::radians(fieldOfView) / 2); }

float ScreenFit::Distance(engine::Vector3 size) const {
    const Vector2 free = FreeArea();
    const bool isWide = size.x >= size.y;
    float space = margin;
    if (const float tallness = size.y / size.x, room = screen.y / free.x; !isPhone && !isWide && room > tallness)
        space += (1 - tallness / room) * screen.y / 2;

    // What the picture's height has to show so that the longer side fits with its margin, and the other one as well.
    Vector2 needed = Vector2(size) * screen.y / free;
    (isWide ? needed.x : needed.y) *= 1 + space / 100 / std::max(size.x, size.y);
    // The offset keeps the camera away from the front of most structures; deep ones need more.
    return std::max(needed.x, needed.y) / 2 / HalfHeight(1) + std::max(focusOffset, size.z / 2);
}

Vector2 ScreenFit::Offset(float distance) const {
    const Vector2 halfPicture = Vector2(screen.x / screen.y, 1) * HalfHeight(distance);
    return halfPicture * (1.0f - FreeArea() / screen);
}

}  // namespace atlas
