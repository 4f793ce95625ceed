#include "interaction/camera/ScenePose.h"

#include "body/model/BodyModelManager.h"
#include "engine/base/Single.h"
#include "engine/render/Camera.h"
#include "interaction/camera/CameraController.h"
#include "interaction/camera/ObjectZoomer.h"

namespace atlas {

namespace {

struct Detour {
    std::optional<engine::Vector3> from;  // where the camera stood before
    engine::Vector3 to{0};
    engine::RoutineHandle doMove;  // there or back
};
Detour& TheDetour() { return engine::Single<Detour>::Instance(); }

struct BeforeExcursion {
    std::optional<SceneSetup> pose;
};
std::optional<SceneSetup>& PoseBeforeExcursion() { return engine::Single<BeforeExcursion>::Instance().pose; }

bool IsSameShift(engine::Vector2 one, engine::Vector2 other) { return glm::distance(one, other) < 1e-4f; }
bool IsNear(engine::Vector3 one, engine::Vector3 other) { return glm::distance(one, other) < 0.01f; }

// Also on the way there or back.
bool IsOnDetour(engine::Vector3 camera) {
    const Detour& detour = TheDetour();
    if (!detour.from) return false;
    const float way = glm::distance(*detour.from, camera) + glm::distance(camera, detour.to);
    return way - glm::distance(*detour.from, detour.to) < 0.01f;
}

SceneSetup WithoutDetour(SceneSetup pose) {
    if (IsOnDetour(pose.cameraPosition)) pose.cameraPosition = *TheDetour().from;
    return pose;
}

engine::Routine MakeDetour(ModelObjectList objects) {
    while (CameraController::IsAnythingMoving()) co_await engine::NextFrame();
    const engine::Vector3 from = LastingPose().cameraPosition;
    const std::optional<engine::Vector3> to =
        ObjectZoomer::Uncover(objects.empty() ? ObjectZoomer::WhollyInPicture() : objects);
    if (!to) co_return;
    TheDetour().from = from;
    TheDetour().to = *to;
}

engine::Routine ReturnFromDetour() {
    while (CameraController::IsAnythingMoving()) co_await engine::NextFrame();
    const engine::Vector3 place = LastingPose().cameraPosition;
    CameraController* controller = CameraController::Instance();
    if (controller && !IsNear(place, GlobalState::GetMainCameraPosition())) controller->CameraFocusOn(place);
    while (CameraController::IsAnythingMoving()) co_await engine::NextFrame();
    TheDetour().from.reset();
}

}  // namespace

SceneSetup PresentPose() {
    SceneSetup pose;
    if (const engine::Node* body = BodyModelManager::Instance().BodyModelNode()) {
        pose.bodyModelPosition = body->Position();
        pose.bodyModelRotation = body->Rotation();
    }
    if (const engine::Camera* camera = GlobalState::MainCamera()) {
        pose.cameraPosition = camera->GetNode()->Position();
        pose.cameraRotation = camera->GetNode()->Rotation();
        pose.lensShift = camera->LensShift();
    }
    return pose;
}

SceneSetup LastingPose() { return PoseBeforeExcursion().value_or(WithoutDetour(PresentPose())); }

Excursion::Excursion() { PoseBeforeExcursion() = LastingPose(); }
Excursion::~Excursion() { PoseBeforeExcursion().reset(); }

bool IsPresent(const SceneSetup& pose) {
    constexpr float SameRotation = 0.999999f;
    const SceneSetup present = PresentPose();
    return IsNear(pose.cameraPosition, present.cameraPosition) && IsSameShift(pose.lensShift, present.lensShift) &&
           IsNear(pose.bodyModelPosition, present.bodyModelPosition) &&
           std::abs(glm::dot(pose.bodyModelRotation, present.bodyModelRotation)) > SameRotation;
}

bool IsAtHome(const SceneSetup& pose) {
    const GlobalState* state = GlobalState::Instance();
    return state && IsNear(pose.cameraPosition, state->sceneSetup.cameraPosition) &&
           IsSameShift(pose.lensShift, state->sceneSetup.lensShift);
}

void Take(const SceneSetup& pose) {
    if (engine::Node* body = BodyModelManager::Instance().BodyModelNode()) {
        body->SetPosition(pose.bodyModelPosition);
        body->SetRotation(pose.bodyModelRotation);
    }
    if (engine::Camera* camera = GlobalState::MainCamera()) {
        camera->GetNode()->SetPosition(pose.cameraPosition);
        camera->GetNode()->SetRotation(pose.cameraRotation);
        camera->SetLensShift(pose.lensShift);
    }
}

SceneSetup TakeOverMoves() {
    const SceneSetup present = PresentPose();
    CameraController::FinishMoves();
    const SceneSetup goal = LastingPose();
    TheDetour().from.reset();
    Take(present);
    return goal;
}

void MoveBackTo(const SceneSetup& pose, const ModelObjectList& pivotObjects) {
    CameraController* controller = CameraController::Instance();
    engine::Camera* camera = GlobalState::MainCamera();
    engine::Node* body = BodyModelManager::Instance().BodyModelNode();
    if (!controller || !camera || !body) return;
    const auto move = [&](engine::Node* node, engine::Quaternion rotation, engine::Vector3 pivot,
                          engine::Vector3 position) {
        return Transition::RotateAndMoveToPosition(
            node, rotation, pivot, position, controller->isolateTransitionDuration, controller->isolateAnimationCurve);
    };
    TakeOverMoves();
    controller->RunTransitionsAsync(
        {move(body, pose.bodyModelRotation, ObjectZoomer::GetRotationPivot(pivotObjects), pose.bodyModelPosition),
         move(camera->GetNode(), pose.cameraRotation, camera->GetNode()->Position(), pose.cameraPosition),
         Transition::ShiftLens(*camera, pose.lensShift, controller->isolateTransitionDuration,
                               controller->isolateAnimationCurve)});
}

void BeginDetour(const ModelObjectList& objects) {
    TheDetour().doMove.Stop();
    TheDetour().doMove = engine::RoutineRunner::StartPersistent(MakeDetour(objects));
}

bool IsOnDetour() { return IsOnDetour(GlobalState::GetMainCameraPosition()); }

void EndDetour() {
    TheDetour().doMove.Stop();
    if (ObjectZoomer::UseLargerRoom())
        TheDetour().from.reset();
    else if (TheDetour().from)
        TheDetour().doMove = engine::RoutineRunner::StartPersistent(ReturnFromDetour());
}

}  // namespace atlas
