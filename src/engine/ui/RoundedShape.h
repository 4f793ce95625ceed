// Rectangles with round corners, as outlines or with soft edges. The texture of one corner is made for the very size in
// pixels in which it is shown, so the edge is crisp at every scale; equal ones are shared.
#pragma once

#include "engine/ui/Graphic.h"

namespace engine {

struct RoundedShape {
    float radius = 0;
    float outlineWidth = 0;  // 0: filled
    float softness = 0;      // the edge fades over this distance to both sides

    bool IsPlain() const { return radius <= 0 && outlineWidth <= 0 && softness <= 0; }
    void Draw(const Graphic::Paint& paint, const Rect& rect) const;
};

}  // namespace engine
