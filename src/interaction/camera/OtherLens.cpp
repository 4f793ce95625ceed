/*
 * Shifts the camera along its line of sight until the body, at the depth where it is seen, fills
 * as much of the picture as under the stored field of view. That depth is measured once, by rays
 * from the camera's present place, and also serves the bookmark's other views. So camera and body
 * must already stand as the bookmark has them.
 */
#include "interaction/camera/OtherLens.h"

#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"
#include "interaction/camera/Sheet.h"

namespace atlas {

using engine::Vector2;
using engine::Vector3;

namespace {

float HalfHeightOf(float fieldOfView) { return std::tan(glm::radians(fieldOfView) / 2); }

// Of what the camera stands before, which is the middle of the picture, also where a shifted lens has moved that aside;
// where nothing lies there, of the body.
float DepthOfSeen(const engine::Camera& camera) {
    constexpr int Steps = 4;
    const engine::Node& node = *camera.GetNode();
    const Vector3 place = node.Position(), forward = node.ForwardAxis();
    const Vector2 half = camera.HalfHeight(1) * Vector2(camera.Aspect(), 1);
    std::vector<float> depths;
    for (int i = 0; i < Steps * Steps; ++i) {
        // The middles of a 4 by 4 grid, at -0.75, -0.25, 0.25 and 0.75 of the half picture each
        // way.
        const Vector2 aside = ((Vector2(i % Steps, i / Steps) + 0.5f) * (2 / float(Steps)) - 1.0f) * half;
        const Vector3 way = glm::normalize(forward + aside.x * node.RightAxis() + aside.y * node.UpAxis());
        if (const auto hit = engine::Rays::CastModel({place, way}))
            depths.push_back(glm::dot(hit->hitPoint - place, forward));
    }
    if (depths.empty())
        return glm::dot(BodyModelManager::Instance().GetBodyModel().GetBounds().center - place, forward);
    // The median, so that a few rays hitting something much nearer or farther do not decide.
    const auto middle = depths.begin() + std::ssize(depths) / 2;
    std::ranges::nth_element(depths, middle);
    return *middle;
}

}  // namespace

void OtherLens::TakeOver(Bookmark& bookmark) {
    engine::Camera* camera = GlobalState::MainCamera();
    const float stored = bookmark.arrangement ? bookmark.arrangement->fieldOfView : Bookmark::OlderFieldOfView;
    const bool isAtHome = bookmark.arrangement && bookmark.arrangement->isAtHome;  // which every lens has its own of
    if (!camera || isAtHome || !bookmark.cameraPosition || !(stored > 1 && stored < 170)) return;
    // The share of the depth to go back: from 60 to 30 degrees it is 0.577 / 0.268 - 1, about
    // 1.15. Negative means forward, when the present lens is the wider one.
    const float farther = HalfHeightOf(stored) / HalfHeightOf(camera->FieldOfView()) - 1;
    if (std::abs(farther) < 1e-3f) return;

    engine::Node& node = *camera->GetNode();
    const Vector3 first = node.Position(), forward = node.ForwardAxis();
    const float depth = DepthOfSeen(*camera);
    // Going back along the shifted axis keeps the middle of the picture in place. The depth is
    // converted for each place, as all views share one plane; a place already beyond that plane
    // stays.
    const auto moved = [&](Vector3 place, Vector2 lensShift) {
        const Vector3 way = forward + lensShift.x * node.RightAxis() + lensShift.y * node.UpAxis();
        return place - way * std::max(depth + glm::dot(first - place, forward), 0.0f) * farther;
    };
    node.SetPosition(moved(first, Sheet::LensShift()));
    bookmark.cameraPosition = node.Position();
    if (!bookmark.arrangement) return;
    // Stored along with the new places, so that a second call finds no difference and moves
    // nothing.
    bookmark.arrangement->fieldOfView = camera->FieldOfView();
    for (Bookmark::StoredView& view : bookmark.arrangement->views) {
        const Vector2 shift = view.lensShift.GetVector2();
        view.camera = moved(view.camera.GetVector3(), shift);
        view.led = moved(view.led.GetVector3(), shift);
    }
}

}  // namespace atlas
