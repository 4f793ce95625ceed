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
    const Vector2 free = glm::max(FreeArea() - 2 * rim, screen * SmallestFreeShare);
    const bool isWide = size.x >= size.y;
    float space = margin;
    if (const float tallness = size.y / size.x, room = screen.y / free.x; !isPhone && !isWide && room > tallness)
        space += (1 - tallness / room) * screen.y / 2;

    // What the picture's height has to show so that the longer side fits with its margin, and the other one as well.
    Vector2 needed = Vector2(size) * screen.y / free;
    (isWide ? needed.x : needed.y) *= 1 + space / 100 / std::max(size.x, size.y);
    // The offset keeps the camera away from the front of most structures; deep ones need more, and all the more
    // beside a panel, where the camera looks at them askew and their front would leave the screen.
    const Vector2 distance = needed / 2.0f / HalfHeight(1) + glm::max(size.z / 2 * screen / free, focusOffset);
    return std::max(distance.x, distance.y);
}

Vector2 ScreenFit::Offset(float distance) const {
    const Vector2 halfPicture = Vector2(screen.x / screen.y, 1) * HalfHeight(distance);
    return halfPicture * (1.0f - FreeArea() / screen);
}

}  // namespace atlas
