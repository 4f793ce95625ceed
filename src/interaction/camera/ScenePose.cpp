/*
 * Reads the pose of body and camera, either as it is now or as the transitions under way will
 * leave it, compares poses within tolerances, and applies them at once or smoothly. Excursions
 * share a map of the poses from before they began. LastingPose reports the oldest one still there,
 * and an excursion that ends puts its own back.
 */
#include "interaction/camera/ScenePose.h"

#include "body/model/BodyModelManager.h"
#include "engine/base/Single.h"
#include "engine/render/Camera.h"
#include "interaction/camera/CameraController.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/camera/Sheet.h"

namespace atlas {

namespace {

bool IsSameShift(engine::Vector2 one, engine::Vector2 other) { return glm::distance(one, other) < 1e-4f; }
bool IsNear(engine::Vector3 one, engine::Vector3 other) { return glm::distance(one, other) < 0.01f; }

struct Excursions {
    // Ids only grow and the map is ordered by them, so its first entry belongs to the oldest
    // excursion still there.
    std::map<int, SceneSetup> posesBefore;  // the first one's lasts
    int lastId = 0;
};
Excursions& TheExcursions() { return engine::Single<Excursions>::Instance(); }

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
        pose.lensShift = Sheet::LensShift();
    }
    return pose;
}

// A goal may set only some of the values: a node that is turned but not moved keeps its present
// position. Of several goals for one node, the later in the list wins for the values it sets.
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

SceneSetup LastingPose() {
    const std::map<int, SceneSetup>& before = TheExcursions().posesBefore;
    return before.empty() ? GoalPose() : before.begin()->second;
}

bool IsSameCamera(const SceneSetup& one, const SceneSetup& other) {
    return IsNear(one.cameraPosition, other.cameraPosition) && IsSameShift(one.lensShift, other.lensShift);
}

bool IsSameBody(const SceneSetup& one, const SceneSetup& other) {
    // The dot product of unit quaternions is the cosine of half the angle between them, so this
    // allows about 0.16 degrees. Its sign is dropped because q and -q are the same turn.
    constexpr float SameRotation = 0.999999f;
    return IsNear(one.bodyModelPosition, other.bodyModelPosition) &&
           std::abs(glm::dot(one.bodyModelRotation, other.bodyModelRotation)) > SameRotation;
}

bool IsPresent(const SceneSetup& pose) {
    const SceneSetup present = PresentPose();
    return IsSameCamera(pose, present) && IsSameBody(pose, present);
}

bool IsAtHome(const SceneSetup& pose) {
    const GlobalState* state = GlobalState::Instance();
    return state && IsSameCamera(pose, state->sceneSetup);
}

void Take(const SceneSetup& pose) {
    if (engine::Node* body = BodyModelManager::Instance().BodyModelNode()) {
        body->SetPosition(pose.bodyModelPosition);
        body->SetRotation(pose.bodyModelRotation);
    }
    if (engine::Camera* camera = GlobalState::MainCamera()) {
        camera->GetNode()->SetPosition(pose.cameraPosition);
        camera->GetNode()->SetRotation(pose.cameraRotation);
        // Through Sheet, which keeps the shift and combines it with the displacement for a page.
        // Set on the camera alone, it would be lost the next time the sheet shifts the lens.
        Sheet::SetLensShift(pose.lensShift);
    }
}

SceneSetup TakeOverMoves() {
    // Both are read before FinishMoves, as the goals may be gone after it. Take then puts
    // everything back to where it stood.
    const SceneSetup present = PresentPose(), goal = LastingPose();
    CameraController::FinishMoves();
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
    // Called for its effect alone: the new transitions start from where everything is now, without
    // a jump.
    TakeOverMoves();
    controller->RunTransitionsAsync(
        {move(body, pose.bodyModelRotation, ObjectZoomer::GetRotationPivot(pivotObjects), pose.bodyModelPosition),
         move(camera->GetNode(), pose.cameraRotation, camera->GetNode()->Position(), pose.cameraPosition),
         Transition::ShiftLens(*camera, pose.lensShift, controller->isolateTransitionDuration,
                               controller->isolateAnimationCurve)});
    // The plans for pages were made for the earlier pose. Once cleared, they are worked out again
    // from GoalPose when next asked for.
    Sheet::PlanAnew();
}

// --- excursions ---

Excursion::Excursion() : _id(++TheExcursions().lastId) { TheExcursions().posesBefore[_id] = GoalPose(); }

// Nothing is put back if the id has left the map, as after ForgetAll, or if the body model is
// gone. Otherwise the moves under way are finished first, so that they do not carry the scene off
// again.
Excursion::~Excursion() {
    if (!engine::Single<Excursions>::Exists()) return;
    const auto own = TheExcursions().posesBefore.extract(_id);
    if (own.empty() || !BodyModelManager::InstanceExists()) return;
    CameraController::FinishMoves();
    Take(own.mapped());
}

void Excursion::ForgetAll() { TheExcursions().posesBefore.clear(); }

}  // namespace atlas
