// Draws a picture in three by three pieces: the corners keep their size, the rest is stretched.
#pragma once

#include <array>

#include "engine/ui/Graphic.h"

namespace engine {

struct NineSlice {
    // Four lines each, from left to right and from bottom to top: places in the node's local space and in the texture.
    std::array<float, 4> x, y, u, v;
    bool hasCenter = true;

    void Draw(const Graphic::Paint& paint, const std::shared_ptr<Texture>& texture, CanvasBatch::Blend blend) const;
};

}  // namespace engine
