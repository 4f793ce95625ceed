/*
 * Answers small questions on rects and boxes without keeping any state. The edges come from the
 * rect's offsets, while width and height are taken from its corners in the world, so the scale of
 * the canvas shows in them. ChangeWidth alone alters the rect that it is given.
 */
#include "ui/layout/UIUtils.h"

#include "engine/app/Device.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"

namespace atlas::UIUtils {

using engine::RectTransform;
using engine::Vector2;
using engine::Vector3;

float GetLeft(const RectTransform& rect) { return rect.OffsetMin().x; }
float GetBottom(const RectTransform& rect) { return rect.OffsetMin().y; }
float GetRight(const RectTransform& rect) { return rect.OffsetMax().x; }
float GetTop(const RectTransform& rect) { return rect.OffsetMax().y; }

float GetHeight(const RectTransform& rect) {
    // Corners 0 and 2 lie opposite each other. The difference runs along the world's axis, so a
    // turned rect gives another value than its own height.
    const auto corners = rect.WorldCorners();
    return corners[2].y - corners[0].y;
}

float GetWidth(const RectTransform& rect) {
    const auto corners = rect.WorldCorners();
    return corners[2].x - corners[0].x;
}

engine::Canvas* GetTopmostCanvas(const engine::Component* component) {
    return engine::Canvas::TopmostAbove(component->GetNode());
}

engine::Rect ScreenBoundsForBounds3D(const engine::Camera& camera, const engine::Bounds& box) {
    // Inverted at first, so that the first corner replaces both.
    Vector2 min(engine::Infinity), max(-engine::Infinity);
    for (const Vector3 corner : box.Corners()) {
        const Vector2 point(camera.WorldToScreen(corner));
        min = glm::min(min, point);
        max = glm::max(max, point);
    }
    return engine::Rect::FromCorners(min, max);
}

void ChangeWidth(RectTransform& rect, float width) { rect.SetSizeDelta({width, rect.SizeDelta().y}); }

Vector3 GetCloserEdgeToScreen(const RectTransform& rect) {
    const Vector3 position = rect.GetNode()->LocalPosition();
    const Vector2 half(engine::Device::ScreenWidth() / 2, engine::Device::ScreenHeight() / 2);
    // Takes the local origin for the middle of the screen: at 1920 by 1080, (1200, -100) becomes
    // (960, -100). The depth is kept.
    return {glm::clamp(Vector2(position), -half, half), position.z};
}

}  // namespace atlas::UIUtils
