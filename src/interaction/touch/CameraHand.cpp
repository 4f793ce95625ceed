/*
 * Works out where the camera should go when the user zooms or pans; moving it is left to the
 * caller. Both methods use the target to decide how deep in the scene the fingers take hold: Zoom
 * casts a ray onto a plane near it, Pan takes its depth on the screen.
 */
#include "interaction/touch/CameraHand.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/render/Camera.h"
#include "engine/scene/Node.h"

namespace atlas {

using engine::Camera;
using engine::Vector2;
using engine::Vector3;

namespace {

constexpr float SmallestDepth = 1;

}  // namespace

Vector3 CameraHand::Zoom(const Camera& camera, Vector3 target, Vector2 screenPosition, float delta,
                         bool limitZoomTooClose) const {
    const Vector3 position = camera.GetNode()->Position();
    const Vector3 back = -engine::Forward;
    const engine::Ray ray = camera.ScreenRay(screenPosition);
    // The plane is fixed to the world's axes, however the camera is turned.
    const std::optional<float> reach = engine::Plane::Through(target + back * zoomDistanceMin, back).Cast(ray);
    if (!reach || *reach <= 0) {
        engine::LogError("when zooming - no intersection between plane and zoomed ray; zoom delta: " +
                         engine::ToText(delta));
        // Without a point ahead, zooming in does nothing. Zooming out goes straight back: a delta
        // of -0.1 at a speed of 100 moves 5 units.
        return delta > 0 ? position
                         : position + camera.GetNode()->ForwardAxis() * delta * zoomSpeedForDistance100 / 2.0f;
    }
    const Vector3 point = ray.At(*reach);
    // Half of delta is the share of the way to the point: 0.5 goes a quarter of it. The clamp
    // keeps the camera from passing the point, or from more than doubling its distance.
    const Vector3 zoomed = position + (point - position) * std::clamp(delta / 2, -1.0f, 1.0f);

    // A limit holds the camera; one that is beyond it already stays where it is.
    const float now = glm::distance(position, point);
    const float distance = glm::distance(zoomed, point);
    const auto at = [&](float limit) { return point + engine::Normalize(position - point) * limit; };
    // With a minimum of 20, a zoom from 50 that would end at 10 stops at 20, while a camera
    // already at 15 stays at 15.
    if (limitZoomTooClose && delta > 0 && distance <= zoomDistanceMin) return at(std::min(zoomDistanceMin, now));
    if (delta < 0 && distance >= zoomDistanceMax) return at(std::max(zoomDistanceMax, now));
    return zoomed;
}

Vector3 CameraHand::Pan(const Camera& camera, Vector3 target, Vector2 from, Vector2 to) const {
    float depth = camera.WorldToScreen(target).z;
    // Also covers a target behind the camera, whose depth is negative.
    if (depth < SmallestDepth) depth = zoomDistanceMin;  // zoomed beyond the target: what is seen lies further away
    // From minus to, as the camera has to move against the fingers for the scene to follow them.
    return camera.ScreenToWorld({from, depth}) - camera.ScreenToWorld({to, depth});
}

}  // namespace atlas
