// Draws ambient occlusion over the solid surfaces of a picture.
#pragma once

#include "engine/render/gpu/PixelArea.h"

namespace engine {

class AmbientOcclusion;
class Camera;
class TargetBuffers;

class OcclusionPass {
public:
    // After the solid surfaces, before everything else; the target is being drawn to. They lie within the area.
    static void Draw(const Camera& camera, const AmbientOcclusion& settings, const TargetBuffers& target,
                     const PixelArea& area);
};

}  // namespace engine
