/*
 * Plans a move from the end of the moves under way, then plays it from where things stood before.
 * The constructor records both poses, TurnBody notes a wish, and Begin goes back to the first pose
 * and hands the transitions to the CameraController.
 */
#include "interaction/camera/Flight.h"

#include "body/model/BodyModelManager.h"
#include "common/Utils3D.h"
#include "engine/render/Camera.h"
#include "interaction/camera/CameraController.h"
#include "interaction/camera/OutsideBody.h"
#include "interaction/camera/Sheet.h"

namespace atlas {

// _start is initialised before this body runs, so it keeps the pose from before FinishMoves.
Flight::Flight() {
    CameraController::FinishMoves();
    _goal = PresentPose();
}

void Flight::TurnBody(engine::Quaternion rotation, engine::Vector3 pivot) { _turn = {rotation, pivot}; }

void Flight::Begin(float seconds, const engine::Curve& curve) {
    CameraController* controller = CameraController::Instance();
    engine::Camera* camera = GlobalState::MainCamera();
    engine::Node* body = BodyModelManager::Instance().BodyModelNode();
    if (!controller || !camera || !body) return;
    // If finishing the old moves changed the scene, body and camera both need a transition, asked
    // for or not, or they would stay behind at _start.
    const bool replaces = !IsPresent(_start);
    Take(_start);

    std::vector<TransitionPtr> moves;
    if (replaces) {
        const Turn turn = _turn.value_or(Turn{_goal.bodyModelRotation, _goal.bodyModelPosition});
        // Only the turn beyond the old goal carries the place about the pivot: from 30 degrees to
        // 90, that is 60. Without a wish it is none, and the old place remains.
        const engine::Vector3 place = Utils3D::RotateAroundPivot(_goal.bodyModelPosition, turn.pivot,
                                                                 turn.rotation * glm::inverse(_goal.bodyModelRotation));
        moves.push_back(Transition::RotateAndMoveToPosition(body, turn.rotation, turn.pivot, place, seconds, curve));
    } else if (_turn) {
        moves.push_back(Transition::RotateAroundPivot(body, _turn->pivot, _turn->rotation, seconds));
    }
    if (replaces || _camera) {
        const CameraGoal goal = _camera.value_or(CameraGoal{_goal.cameraPosition, _goal.lensShift});
        moves.push_back(Transition::MoveToPosition(camera->GetNode(), goal.place, seconds, curve));
        moves.push_back(Transition::ShiftLens(*camera, goal.lensShift, seconds, curve));
    }
    for (const TransitionPtr& move : moves) {
        move->ignoreBodyMovementBlocking = true;  // the display may be changing just now
        controller->TransformObjects(move);
    }
    OutsideBody::Expect(GoalPose());
    Sheet::PlanAnew();
}

}  // namespace atlas
