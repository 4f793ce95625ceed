// Geometry of rects, for panels and tools.
#pragma once

#include "engine/base/Maths.h"

namespace engine {
class Camera;
class Canvas;
class Component;
class RectTransform;
}  // namespace engine

namespace atlas::UIUtils {

// Offsets of the rect's edges from its anchors.
float GetLeft(const engine::RectTransform& rect);
float GetBottom(const engine::RectTransform& rect);
float GetRight(const engine::RectTransform& rect);
float GetTop(const engine::RectTransform& rect);
// In the world, which is drawn pixels on a canvas.
float GetHeight(const engine::RectTransform& rect);
float GetWidth(const engine::RectTransform& rect);
// The outermost one, nested canvases left aside; null when there is none.
engine::Canvas* GetTopmostCanvas(const engine::Component* component);
// Around the eight corners of the box as the camera sees them.
engine::Rect ScreenBoundsForBounds3D(const engine::Camera& camera, const engine::Bounds& box);
void ChangeWidth(engine::RectTransform& rect, float width);  // of its size delta
// The rect's local position, brought back to the edge of the screen where it lies beyond.
engine::Vector3 GetCloserEdgeToScreen(const engine::RectTransform& rect);

}  // namespace atlas::UIUtils
