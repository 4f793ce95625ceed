#include "interaction/camera/ScenePose.h"

#include "body/model/BodyModelManager.h"
#include "engine/render/Camera.h"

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

}  // namespace atlas
