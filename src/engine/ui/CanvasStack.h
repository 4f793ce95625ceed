// The canvases as they lie over one another, and what lies under a point of the screen.
#pragma once

#include <vector>

#include "engine/base/Maths.h"

namespace engine {

class Canvas;
class Graphic;
class Node;
class RectTransform;

class CanvasStack {
public:
    // The active and enabled canvases that draw by themselves, the backmost first: roots, and those below another
    // canvas that have an order of their own.
    static std::vector<Canvas*> BackToFront();
    static bool DrawsByItself(const Canvas& canvas);
    // The front-most graphic that takes pointers there, passing over a node; null when there is none.
    static Graphic* GraphicAt(Vector2 screenPoint, const Node* without = nullptr);
    // Grows whenever the answer to these questions, or the picture, may have changed.
    static std::uint64_t Revision();

private:
    static Graphic* GraphicBelow(const RectTransform& rect, Vector2 screenPoint, const Canvas& layer,
                                 const Node* without);
};

}  // namespace engine
