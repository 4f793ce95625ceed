// What a graphic drew last, and for which place, size and colour. It is kept until one of them changes.
#pragma once

#include "engine/ui/Graphic.h"

namespace engine {

struct DrawnGraphic {
    std::uint64_t number = 0;  // never used again
    CanvasDrawList list;
    Color color;
    Matrix4 toScreen{0};
    Vector2 size{-1};
    std::optional<Rect> clip;
    bool isStale = true;
    std::uint64_t version = 0;  // grows with every drawing
};

}  // namespace engine
