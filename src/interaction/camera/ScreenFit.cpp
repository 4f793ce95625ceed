#include "interaction/camera/ScreenFit.h"

namespace atlas {

using engine::Rect;
using engine::Vector2;
using engine::Vector3;

namespace {
constexpr float SmallestFreeShare = 0.1f;
constexpr float LeastSeen = 0.3f;  // half the height of the picture at the front of what is nearest

// What is small would be a speck in the air that others have around them, so it has as much as what is shown is large:
// alone it fills the picture, and among others that reach far, the air shows where it belongs.
constexpr float MostMarginShare = 0.5f, AirShare = 0.5f;
}  // namespace

// Panels that cover everything would send the camera to infinity.
Vector2 ScreenFit::FreeArea() const {
    return glm::max(screen - panels - Vector2(leftPanel, 0), screen * SmallestFreeShare);
}

float ScreenFit::HalfHeight(float distance) const { return distance * std::tan(glm::radians(fieldOfView) / 2); }

float ScreenFit::Distance(Vector2 size) const {
    const Vector2 free = FreeArea();
    float space = margin;
    if (const float tallness = size.y / size.x, room = screen.y / free.x;
        !isPhone && size.x < size.y && room > tallness)
        space += (1 - tallness / room) * screen.y / 2;
    const float usual = DistanceWith(size, space / 100) + focusOffset;
    if (!surroundings) return usual;
    return std::min(usual, LeastDistance(size) + AirShare * LeastDistance(glm::max(size, *surroundings)));
}

// The picture's height has to show the longer side with that much around it.
float ScreenFit::DistanceWith(Vector2 size, float margin) const {
    const Vector2 free = FreeArea();
    return (std::max(size.x, size.y) + margin) * screen.y / (size.x >= size.y ? free.x : free.y) / 2 / HalfHeight(1);
}

float ScreenFit::LeastDistance(Vector2 size) const {
    return std::max(DistanceWith(size, MostMarginShare * std::max(size.x, size.y)), FillingDistance(Vector3(size, 0)));
}

float ScreenFit::FillingDistance(Vector3 size) const {
    const Vector2 filling = Vector2(size) * screen.y / FreeArea() / 2.0f / HalfHeight(1);
    return std::max(filling.x, filling.y) + size.z / 2;
}

Vector2 ScreenFit::FreeMiddle() const {
    const Vector2 besideFreeArea = screen - FreeArea() - Vector2(2 * leftPanel, 0);
    return besideFreeArea / screen.y * HalfHeight(1);
}

Vector2 ScreenFit::StraightShift() const { return FreeMiddle() * Vector2(1, -1); }

Vector2 ScreenFit::ShiftToShowAt(Vector2 pixel) const { return (screen / 2.0f - pixel) * SlopeOfPixel(); }

Rect ScreenFit::FreePart() const {
    const Vector2 free = FreeArea(), middle = screen / 2.0f - FreeMiddle() / SlopeOfPixel() * Vector2(1, -1);
    return Rect::FromCorners(middle - free / 2.0f, middle + free / 2.0f);
}

Rect ScreenFit::Room() const {
    const Vector2 from = glm::max(lowRim, Vector2(0, panels.y));
    const Vector2 to = glm::max(screen - glm::max(highRim, Vector2(panels.x, 0)), from + screen * SmallestFreeShare);
    return Rect::FromCorners(from, to);
}

Vector3 ScreenFit::WithinRims(Vector3 place, Vector3 size) const {
    const Vector2 from = Room().Min(), to = Room().Max();
    // The edges of the view, as slopes from the camera's axis. Along a slanted one, the box's depth takes room too.
    const Vector2 low = (from - screen / 2.0f) * SlopeOfPixel() + lensShift;
    const Vector2 high = (to - screen / 2.0f) * SlopeOfPixel() + lensShift;
    const Vector2 toLow = (Vector2(size) + glm::abs(low) * size.z) / 2.0f;
    const Vector2 toHigh = (Vector2(size) + glm::abs(high) * size.z) / 2.0f;

    const Vector2 least = (toLow + toHigh) / (high - low);
    const float distance = std::max({place.z, least.x, least.y, size.z / 2 + LeastSeen / HalfHeight(1)});
    const Vector2 opposite(-1, 1);  // the box's middle goes to the left and up by the camera's offset
    const Vector2 middle = Vector2(place) * opposite * (place.z > 0 ? distance / place.z : 1);
    return {glm::min(glm::max(middle, low * distance + toLow), high * distance - toHigh) * opposite, distance};
}

}  // namespace atlas
