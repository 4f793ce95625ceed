// The picture at the mouse: the program's own or the system's.
#pragma once

#include <memory>

#include "engine/base/Maths.h"

namespace engine {

class Texture;

class Cursor {
public:
    // The hot spot is in pixels from the picture's upper left corner. No picture: the system's cursor.
    static void Set(std::shared_ptr<Texture> picture, Vector2 hotSpot = Vector2(0));
};

}  // namespace engine
