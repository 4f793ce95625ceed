#include "interaction/camera/ScenePose.h"

#include "body/model/BodyModelManager.h"
#include "engine/render/Camera.h"
#include "interaction/camera/CameraController.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/camera/PassingMoves.h"

namespace atlas {

namespace {

bool IsSameShift(engine::Vector2 one, engine::Vector2 other) { return glm::distance(one, other) < 1e-4f; }
bool IsNear(engine::Vector3 one, engine::Vector3 other) { return glm::distance(one, other) < 0.01f; }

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

SceneSetup GoalPose() {
    SceneSetup pose = PresentPose();
    const engine::Node* body = BodyModelManager::Instance().BodyModelNode();
    const engine::Camera* camera = GlobalState::MainCamera();
    for (const Transition::Goal& goal : CameraController::Goals()) {
        if (goal.node && goal.node == body) {
            pose.bodyModelPosition = goal.position.value_or(pose.bodyModelPosition);
            pose.bodyModelRotation = goal.rotation.value_or(pose.bodyModelRotation);
        }
        if (goal.node && camera && goal.node == camera->GetNode()) {
            pose.cameraPosition = goal.position.value_or(pose.cameraPosition);
            pose.cameraRotation = goal.rotation.value_or(pose.cameraRotation);
            pose.lensShift = goal.lensShift.value_or(pose.lensShift);
        }
    }
    return pose;
}

SceneSetup LastingPose() { return PassingMoves::Without(GoalPose()); }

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
    const SceneSetup present = PresentPose(), goal = LastingPose();
    CameraController::FinishMoves();
    PassingMoves::Forget();
    Take(present);
    return goal;
}

void MoveBackTo(const SceneSetup& lasting, const ModelObjectList& pivotObjects) {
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
    const SceneSetup pose = PassingMoves::SeenInWindow(lasting);
    controller->RunTransitionsAsync(
        {move(body, pose.bodyModelRotation, ObjectZoomer::GetRotationPivot(pivotObjects), pose.bodyModelPosition),
         move(camera->GetNode(), pose.cameraRotation, camera->GetNode()->Position(), pose.cameraPosition),
         Transition::ShiftLens(*camera, pose.lensShift, controller->isolateTransitionDuration,
                               controller->isolateAnimationCurve)});
}

}  // namespace atlas
