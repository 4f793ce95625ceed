#include "interaction/camera/ScenePose.h"

#include "body/model/BodyModelManager.h"
#include "engine/render/Camera.h"
#include "interaction/camera/CameraController.h"
#include "interaction/camera/ObjectZoomer.h"

namespace atlas {

SceneSetup PresentPose() {
    SceneSetup pose;
    if (const engine::Node* body = BodyModelManager::Instance().BodyModelNode()) {
        pose.bodyModelPosition = body->Position();
        pose.bodyModelRotation = body->Rotation();
    }
    if (const engine::Camera* camera = GlobalState::MainCamera()) {
        pose.cameraPosition = camera->GetNode()->Position();
        pose.cameraRotation = camera->GetNode()->Rotation();
    }
    return pose;
}

void Take(const SceneSetup& pose) {
    if (engine::Node* body = BodyModelManager::Instance().BodyModelNode()) {
        body->SetPosition(pose.bodyModelPosition);
        body->SetRotation(pose.bodyModelRotation);
    }
    if (const engine::Camera* camera = GlobalState::MainCamera()) {
        camera->GetNode()->SetPosition(pose.cameraPosition);
        camera->GetNode()->SetRotation(pose.cameraRotation);
    }
}

SceneSetup TakeOverMoves() {
    const SceneSetup present = PresentPose();
    CameraController::FinishMoves();
    const SceneSetup goal = PresentPose();
    Take(present);
    return goal;
}

void MoveBackTo(const SceneSetup& pose, const ModelObjectList& pivotObjects) {
    CameraController* controller = CameraController::Instance();
    const engine::Camera* camera = GlobalState::MainCamera();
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
         move(camera->GetNode(), pose.cameraRotation, camera->GetNode()->Position(), pose.cameraPosition)});
}

}  // namespace atlas
