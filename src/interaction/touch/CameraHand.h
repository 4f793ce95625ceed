// Moves the camera as if the user held the scene: what lies under the fingers stays there.
#pragma once

#include "engine/base/Maths.h"

namespace engine {
class Camera;
}

namespace atlas {

struct CameraHand {
    float zoomDistanceMin = 20;           // from the point that is zoomed to, which lies as far behind the target
    float zoomDistanceMax = 200;          // the same when zooming out
    float zoomSpeedForDistance100 = 100;  // where nothing lies under the fingers

    // The camera's place after zooming towards the screen point, or away from it for a negative delta.
    engine::Vector3 Zoom(const engine::Camera& camera, engine::Vector3 target, engine::Vector2 screenPosition,
                         float delta, bool limitZoomTooClose) const;
    // The camera's way when the fingers move over the screen, at the depth of the target.
    engine::Vector3 Pan(const engine::Camera& camera, engine::Vector3 target, engine::Vector2 from,
                        engine::Vector2 to) const;
};

}  // namespace atlas
