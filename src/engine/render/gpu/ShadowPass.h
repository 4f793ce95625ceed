// Draws how far the strongest light reaches, for the shadows.
#pragma once

#include "engine/base/Maths.h"

namespace engine {

class Camera;

class ShadowPass {
public:
    struct Picture {
        Matrix4 worldToPicture;
        float grain;  // the size of its pixels in the world
    };
    // Everything solid on the camera's layers casts a shadow. Binds the picture; none when shadows are off or nothing
    // shines.
    static std::optional<Picture> Draw(const Camera& camera);
};

}  // namespace engine
