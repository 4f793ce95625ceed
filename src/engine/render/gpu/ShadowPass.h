// Draws how far the strongest light reaches, for the shadows.
#pragma once

#include "engine/base/Maths.h"

namespace engine {

class Camera;

class ShadowPass {
public:
    // Everything solid on the camera's layers casts a shadow. Binds the picture and returns where a point of the world lies
    // in it; none when shadows are off or nothing shines.
    static std::optional<Matrix4> Draw(const Camera& camera);
};

}  // namespace engine
