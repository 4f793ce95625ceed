#include "parts/FocusWait.h"

#include "body/looks/PassingView.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "engine/base/Single.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "interaction/camera/CameraController.h"
#include "interaction/camera/Flight.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/camera/Sheet.h"
#include "parts/pins/SkeletalPartsLineLabelsController.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/panels/StandingCards.h"

namespace atlas::FocusWait {

namespace {

using engine::Vector2;
using engine::Vector3;

constexpr std::string_view Reason = "Focusing on a skeletal part/surface";
constexpr float PinRoom = 28;  // canvas units
constexpr float Negligible = 0.01f;

// The camera's way aside, to see an area. The next one is looked at from where it stood before.
struct Detour {
    Vector3 way{0};
    int scene = 0, flight = 0;  // in which it was made, and after which
    bool Lasts() const { return scene == PassingScene::Current() && flight == ObjectZoomer::FlightCount(); }
};

struct Pending {
    const engine::Component* page = nullptr;
    engine::RoutineHandle doWait;
    Detour detour;
};
Pending& ThePending() { return engine::Single<Pending>::Instance(); }

// On the screen and under no panel, with room for the head of a pin.
bool IsFree(const engine::Camera& camera, Vector2 place) {
    const float margin = PinRoom * MainCanvas()->ScaleFactor();
    const engine::Rect screen = engine::Rect::FromCorners(Vector2(0), camera.PixelSize());
    const engine::Rect head = engine::Rect::FromCorners(place - margin, place + margin);
    return screen.Contains(head.Min()) && screen.Contains(head.Max()) && StandingCards::IsFree(head);
}

// This place, then others all over the screen, the nearest first.
std::vector<Vector2> PlacesAround(Vector2 place, Vector2 screen) {
    constexpr int Steps = 20;
    std::vector<Vector2> places{place};
    for (int row = 1; row < Steps; ++row)
        for (int column = 1; column < Steps; ++column) places.push_back(screen * Vector2(column, row) / float(Steps));
    std::ranges::stable_sort(places, {}, [place](Vector2 other) { return glm::distance(other, place); });
    return places;
}

// The shortest move of the camera from this place that brings the foot of the area's pin into the open. The stored turn
// suits the middle of the screen; from the side, a ridge may lie before an area in a hollow. Too far aside nobody would
// see the bone.
Vector3 WayToSee(const SkeletalPartPtr& area, Vector3 straight) {
    constexpr float FarAside = 0.3f;  // of the screen's height
    const engine::Camera* camera = GlobalState::MainCamera();
    const LandmarkPin* pin = SkeletalPartsLineLabelsController::Instance()->PinOf(area);
    if (!camera || !pin) return Vector3(0);
    const Vector3 spot = pin->GetNode()->Position(), seen = camera->WorldToScreen(spot);
    if (seen.z <= 0) return Vector3(0);
    std::optional<Vector3> outOfCover;
    for (const Vector2 place : PlacesAround(seen, camera->PixelSize())) {
        const Vector3 way = spot - camera->ScreenToWorld({place, seen.z});
        const bool isNear = glm::distance(place, Vector2(seen)) < FarAside * camera->PixelSize().y;
        const bool isInSight = isNear && pin->IsSeenFrom(straight + way);
        if ((outOfCover && !isInSight) || !IsFree(*camera, place)) continue;
        if (isInSight) return way;
        outOfCover = way;
    }
    return outOfCover.value_or(Vector3(0));
}

void MoveBy(Vector3 way) {
    const CameraController* controller = CameraController::Instance();
    if (!controller || glm::length(way) < Negligible) return;
    const SceneSetup goal = GoalPose();
    Flight flight;
    flight.MoveCamera({goal.cameraPosition + way, goal.lensShift});
    flight.Begin(CameraController::GetSelectionAnimationDuration(flight.Start(), goal.cameraPosition + way),
                 controller->selectionAnimationCurve);
}

void GoBack() {
    const Detour detour = std::exchange(ThePending().detour, {});
    if (detour.Lasts()) MoveBy(-detour.way);
}

void GoAsideToSee(const SkeletalPartPtr& area) {
    const Vector3 straight = GoalPose().cameraPosition, way = WayToSee(area, straight);
    if (glm::length(way) < Negligible) return;
    const Vector3 place = ObjectZoomer::ClearOfCards(BodyModelManager::Instance().SelectedObjects(), straight + way);
    ThePending().detour = {place - straight, PassingScene::Current(), ObjectZoomer::FlightCount()};
    MoveBy(place - straight);
}

bool IsViewMoving() { return CameraController::IsAnythingMoving() || Sheet::IsMoving(); }

engine::Routine Wait(const engine::Node* page, SkeletalPartPtr area, std::function<float()> focus) {
    const InputBlock block(Reason, page);
    while (CameraController::IsAnythingMoving()) co_await engine::NextFrame();
    GoBack();
    co_await engine::RealSeconds(focus());
    while (IsViewMoving()) co_await engine::NextFrame();
    GoAsideToSee(area);
    while (IsViewMoving()) co_await engine::NextFrame();
}

}  // namespace

void Begin(const engine::Component& page, SkeletalPartPtr area, std::function<float()> focus) {
    ThePending().doWait.Stop();
    // Not the component's own routine: on phones a page works before its sheet is up.
    ThePending().page = &page;
    ThePending().doWait = engine::RoutineRunner::Start(Wait(page.GetNode(), std::move(area), std::move(focus)), &page);
}

void End(const engine::Component& page) {
    if (engine::Single<Pending>::Exists() && ThePending().page == &page) ThePending().doWait.Stop();
}

}  // namespace atlas::FocusWait
