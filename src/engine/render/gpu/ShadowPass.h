// Draws how far the strongest light reaches, for the shadows.
#pragma once

#include "engine/base/Maths.h"

namespace engine {

class Camera;

class ShadowPass {
public:
    struct Picture {
        Matrix4 worldToPicture;
        float grain;            // the size of its pixels in the world
        std::uint64_t version;  // another one whenever it was drawn anew
    };
    // Everything solid on the camera's layers casts a shadow. Binds the picture, which is drawn only when the light or
    // something that casts has changed; none when shadows are off or nothing shines.
    static std::optional<Picture> Draw(const Camera& camera);
};

}  // namespace engine
