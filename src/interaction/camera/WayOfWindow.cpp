/*
 * Carries camera poses between a slide and this window by means of two matching camera places, a
 * scale and a lens offset. The ways to the window and to the slide undo each other, so both must
 * use the same values, and the scale must not be 0. The way to others instead works out afresh
 * which place shows the same things in a window of another shape.
 */
#include "interaction/camera/WayOfWindow.h"

#include "engine/base/Single.h"
#include "engine/render/Camera.h"

namespace atlas {

using engine::Vector2;
using engine::Vector3;

SceneSetup WayOfWindow::ToWindow(SceneSetup pose) const {
    // With a scale of 2, a way of 3 on the slide is a way of 6 here.
    pose.cameraPosition = inWindow + (pose.cameraPosition - onSlide) * scale;
    pose.lensShift += lensWay;
    return pose;
}

SceneSetup WayOfWindow::ToSlide(SceneSetup pose) const {
    pose.cameraPosition = onSlide + (pose.cameraPosition - inWindow) / scale;
    pose.lensShift -= lensWay;
    return pose;
}

Vector3 WayOfWindow::ToOthers(Vector3 camera, Vector3 lookedAt, float aspect, float aspectOfSlide) const {
    const engine::Camera& lens = *GlobalState::MainCamera();
    const engine::Node& node = *lens.GetNode();
    const Vector3 moved = camera - inWindow;
    const Vector2 aside(glm::dot(moved, node.RightAxis()), glm::dot(moved, node.UpAxis()));
    // With a scale of 2 and a first depth of 20, the slide's camera starts at 10. Nearing to 15
    // here leaves it at 10, nearing to 8 brings it to 8, and going back to 30 takes it to 15.
    const float first = DepthFrom(inWindow, lookedAt), now = DepthFrom(camera, lookedAt), firstOnSlide = first / scale,
                onSlideNow = now < first && scale > 1 ? std::min(firstOnSlide, now) : now / scale;
    // Both see a picture as high as it is far away.
    const float slope = std::tan(glm::radians(lens.FieldOfView()) / 2);
    // Half the difference between the two pictures' sizes at what is looked at. If that is 2.5
    // across, a way of 2 aside moves nothing, and a way of 4 moves the camera by 1.5.
    const Vector2 spare = glm::abs(onSlideNow * Vector2(aspectOfSlide, 1) - now * Vector2(aspect, 1)) * slope,
                  way = glm::sign(aside) * glm::max(glm::abs(aside) - spare, 0.0f);
    return onSlide + node.ForwardAxis() * (firstOnSlide - onSlideNow) + node.RightAxis() * way.x +
           node.UpAxis() * way.y;
}

float WayOfWindow::DepthFrom(Vector3 camera, Vector3 lookedAt) {
    // Keeps the depth above zero even where the point lies behind the camera.
    constexpr float Nearest = 1;
    const engine::Camera* lens = GlobalState::MainCamera();
    return lens ? std::max(glm::dot(lookedAt - camera, lens->GetNode()->ForwardAxis()), Nearest) : Nearest;
}

WayOfWindow& WayOfWindow::Present() { return engine::Single<WayOfWindow>::Instance(); }

}  // namespace atlas
