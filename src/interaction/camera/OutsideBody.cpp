#include "interaction/camera/OutsideBody.h"

#include "body/model/BodyModelManager.h"
#include "engine/base/Single.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"
#include "interaction/ModelsVisibilityTracker.h"
#include "interaction/camera/CameraController.h"
#include "interaction/camera/ClearSide.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/camera/ScenePose.h"

namespace atlas::OutsideBody {

using engine::Vector3;

namespace {

constexpr float Outside = 300;  // of the body

struct Arrival {
    SceneSetup pose;
    std::string about;       // the structure that was chosen then
    bool hasRested = false;  // there
};

struct Arrivals {
    std::deque<Arrival> latest;
    std::array<std::uint64_t, 3> checked{};  // the versions of what is shown and of both poses
};
Arrivals& TheArrivals() { return engine::Single<Arrivals>::Instance(); }

// Whichever way it faces.
bool IsSurfaceNear(Vector3 place, Vector3 direction, float reach) {
    return engine::Rays::CastModel({place, direction}, reach) ||
           engine::Rays::CastModel({place + direction * reach, -direction}, reach);
}

// Right before one's back, or almost all around, as from within the chest. Between two legs one is outside.
bool IsEnclosed(Vector3 eye, Vector3 outwards) {
    constexpr float AtBack = 15, Around = 40;
    constexpr int MostSides = 4;
    if (IsSurfaceNear(eye, outwards, AtBack)) return true;
    const Vector3 up = glm::normalize(glm::cross(outwards, std::abs(outwards.y) < 0.9f ? engine::Up : engine::Right));
    const Vector3 across = glm::cross(outwards, up);
    const std::array sides{outwards, up, -up, across, -across};
    return std::ranges::count_if(sides, [&](Vector3 side) { return IsSurfaceNear(eye, side, Around); }) >= MostSides;
}

// With something chosen, one may also stand between two limbs, as long as it is seen from there.
bool MayStay(const ModelObjectList& chosen, Vector3 eye, Vector3 outwards) {
    constexpr float SeenEnough = 0.3f;
    return !chosen.empty() && !IsEnclosed(eye, outwards) && ShareSeen(CoversOf(chosen, eye)) > SeenEnough;
}

std::array<std::uint64_t, 3> PresentVersions(const engine::Node& camera, const engine::Node& body) {
    return {ModelsVisibilityTracker::GetInstance().Version(), camera.PoseVersion(), body.PoseVersion()};
}

}  // namespace

float DepthOf(Vector3 place, Vector3 outwards) {
    constexpr float Around = 8;  // what lies so near beside the way would still be cut
    constexpr int Directions = 8;
    const Vector3 aside = std::abs(outwards.y) < 0.9f ? engine::Up : engine::Forward;
    const Vector3 across = glm::normalize(glm::cross(aside, outwards)) * Around;
    float depth = 0;
    for (int i = 0; i <= Directions; ++i) {
        const float angle = 360.0f * static_cast<float>(i) / Directions;
        const Vector3 beside = i == Directions ? place : place + engine::AngleAxis(angle, outwards) * across;
        if (const auto hit = engine::Rays::CastModel({beside + outwards * Outside, -outwards}, Outside))
            depth = std::max(depth, Outside - hit->hitDistance);
    }
    return depth;
}

float WayOut(Vector3 eye, Vector3 outwards, float room) {
    if (MayStay(BodyModelManager::Instance().SelectedObjects(), eye, outwards)) return 0;
    const float depth = DepthOf(eye, outwards);
    return depth > 0 ? depth + room : 0;
}

void Expect(const SceneSetup& arrival) {
    constexpr std::size_t Most = 16;
    const ModelObjectList& chosen = BodyModelManager::Instance().SelectedObjects();
    std::deque<Arrival>& latest = TheArrivals().latest;
    latest.push_front({arrival, chosen.size() == 1 ? chosen.front()->ObjectId() : ""});
    if (latest.size() > Most) latest.pop_back();
}

// What has been looked at is shown as if it had just been found, once others come to light around it.
void Watch() {
    constexpr float Room = 14;  // with the usual lens
    const engine::Camera* camera = GlobalState::MainCamera();
    const engine::Node* body =
        BodyModelManager::InstanceExists() ? BodyModelManager::Instance().BodyModelNode() : nullptr;
    Arrivals& arrivals = TheArrivals();
    if (!camera || !body || arrivals.latest.empty() || CameraController::IsAnythingMoving()) return;
    const auto versions = PresentVersions(*camera->GetNode(), *body);
    if (std::exchange(arrivals.checked, versions) == versions) return;
    const auto arrival = std::ranges::find_if(arrivals.latest, &IsPresent, &Arrival::pose);
    if (arrival == arrivals.latest.end()) return;
    const bool hasRested = std::exchange(arrival->hasRested, true);
    const Vector3 eye = camera->GetNode()->Position(), outwards = -camera->GetNode()->ForwardAxis();
    const float way = WayOut(eye, outwards, Room * camera->FocalLength());
    if (way == 0) return;
    const ModelObjectList& chosen = BodyModelManager::Instance().SelectedObjects();
    const ModelObjectPtr one =
        chosen.size() == 1 ? chosen.front() : BodyModelManager::Instance().FindBy(std::string_view(arrival->about));
    if (hasRested && chosen.size() > 1)
        ObjectZoomer().Zoom(chosen);
    else if (hasRested && one)
        ObjectZoomer().Zoom(one);
    else if (CameraController* controller = CameraController::Instance())
        controller->CameraFocusOn(eye + outwards * way);
}

}  // namespace atlas::OutsideBody
