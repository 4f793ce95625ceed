/*
 * Turns the body about a pivot over several frames, either by degrees still to go or towards a
 * target rotation. Both begin in the same way: running moves are finished, the pivot is settled,
 * the camera is sent out of the body's way and input is blocked. Each frame then takes a step of
 * either kind and lets the cube copy the body's rotation. The pose a turn leads to is remembered,
 * so that the next turn can tell whether it goes on from there and has to keep the pivot and the
 * first pose.
 */
#include "interaction/cube/RotationalTool.h"

#include "body/model/BodyModelManager.h"
#include "engine/app/Clock.h"
#include "engine/base/Single.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"
#include "interaction/camera/CameraController.h"
#include "interaction/camera/OutsideBody.h"
#include "state/UIStateManager.h"

namespace atlas {

REGISTER_CLASS(RotationalTool);

namespace {

constexpr float DegreesPerSecond = 360;
constexpr float QuarterTurn = 90;
constexpr float RayLength = 1000;
// Compared with the absolute dot product, as a quaternion and its negative are the same rotation.
// This is the cosine of half the angle between them, so about 0.16 degrees still count as the
// same.
constexpr float SameRotation = 0.999999f;

struct Held {
    engine::Ref<RotationalTool> instance;
};

engine::Node* BodyNode() {
    const auto& root = BodyModelManager::Instance().GetBodyModel().RootObject;
    return root ? root->SceneNode() : nullptr;
}

}  // namespace

RotationalTool* RotationalTool::Instance() { return engine::Single<Held>::Instance().instance; }

void RotationalTool::OnCreated() { engine::Single<Held>::Instance().instance = this; }

int RotationalTool::Raycast(engine::Vector2 screenPosition) const {
    if (!_camera) return -1;
    // From -1..1 to pixels: on a picture 200 wide, -1 becomes 0 and 0 becomes 100.
    const engine::Ray ray = _camera->ScreenRay((screenPosition + 1.0f) * 0.5f * _camera->PixelSize());
    int nearest = -1;
    float distance = RayLength;
    for (std::size_t i = 0; i < _colliders.size(); ++i) {
        const auto hit = engine::Rays::CastShape(_colliders[i], ray, distance);
        // The distance shrinks with each hit, so only a nearer side replaces the one found, and of
        // two equally near the first stays.
        if (!hit || hit->hitDistance >= distance) continue;
        nearest = static_cast<int>(i);
        distance = hit->hitDistance;
    }
    return nearest;
}

InputBlock RotationalTool::BeginTurn(const GoalAfter& goalAfter) {
    constexpr float LeastRoom = 7, MostRoom = 28;  // with the usual lens
    CameraController::FinishMoves();               // they may turn the body, too
    // A turn back has to lead to where the first one began, so it goes about the same middle.
    const bool goesOn = _turnedPose && IsPresent(*_turnedPose) &&
                        _turnedBody == UIStateManager::Instance().CurrentState().BodySelectionState();
    // The selection state is compared by its pointer, so another state object begins a new series
    // even if it holds the same.
    if (!goesOn) {
        _zoomer.CalculatePivotFromVisible();
        _firstPose = PresentPose();
        const engine::Vector3 forward = _firstPose.cameraRotation * engine::Forward;
        const engine::Camera* camera = GlobalState::MainCamera();
        const float focalLength = camera ? camera->FocalLength() : 1, most = MostRoom * focalLength;
        const auto seen = engine::Rays::CastModel({_firstPose.cameraPosition, forward}, most);
        // With a focal length of 2 the room lies between 14 and 56: a body hit at 10 gives 14, and
        // no hit gives 56.
        _room = std::max(seen ? seen->hitDistance : most, LeastRoom * focalLength);
    }
    // The goal is worked out while the body still has its old rotation. The pivot and the first
    // pose must be settled by now, as the way out is reckoned from them.
    if (const engine::Node* body = BodyNode()) GoOutside(body->Rotation(), goalAfter(*body));
    return InputBlock("", GetNode());
}

// The camera goes where it will stand outside of the turned body, and comes back with it to where the first turn began.
void RotationalTool::GoOutside(engine::Quaternion present, engine::Quaternion goal) const {
    engine::Camera* camera = GlobalState::MainCamera();
    if (!camera) return;
    // The body has not turned yet, so the camera is turned the other way about the pivot instead.
    // That shows how the camera will stand to the body afterwards, and the way out is measured on
    // the body as it is now.
    const engine::Quaternion back = present * glm::inverse(goal);
    const engine::Vector3 outwards = -camera->GetNode()->ForwardAxis();
    const engine::Vector3 eye = _zoomer.Pivot() + back * (_firstPose.cameraPosition - _zoomer.Pivot());
    // Back at the rotation of the first pose, the camera returns to its very place without any
    // measuring.
    const bool isBack = std::abs(glm::dot(goal, _firstPose.bodyModelRotation)) > SameRotation;
    const float way = isBack ? 0 : OutsideBody::WayOut(eye, back * outwards, _room);
    // Reckoned from the first pose and not from where the camera is now, so the ways out of
    // several turns do not add up.
    const engine::Vector3 place = _firstPose.cameraPosition + outwards * way;
    if (glm::distance(place, camera->GetNode()->Position()) < 0.01f) return;
    CameraController* controller = CameraController::Instance();
    if (!controller) return;
    // 90 / 360 makes a quarter of a second, as long as a quarter turn of the body takes.
    const auto move = Transition::MoveToPosition(camera->GetNode(), place, QuarterTurn / DegreesPerSecond,
                                                 controller->isolateAnimationCurve);
    move->ignoreBodyMovementBlocking = true;  // the display may be changing just now
    controller->TransformObjects(move);
}

void RotationalTool::RememberTurn() {
    // The goal and not the present pose, as the camera may still be on its way out.
    _turnedPose = GoalPose();
    _turnedBody = UIStateManager::Instance().CurrentState().BodySelectionState();
}

void RotationalTool::EndTurn() {
    const SceneSetup goal = GoalPose();
    _zoomer.KeepPivotFrom(goal.cameraPosition);
    OutsideBody::Expect(goal);
}

void RotationalTool::ClickSide(int side) {
    // Also takes the -1 that the raycast gives for no side.
    if (side < 0 || side >= static_cast<int>(_rotations.size())) return;
    const engine::Quaternion goal = engine::FromEuler(_rotations[static_cast<std::size_t>(side)]);
    _targetBlock = BeginTurn([&](const engine::Node&) { return goal; });
    // A full circle at 360 degrees a second allows one second. The longest way to a target is 180
    // degrees and needs half of that.
    _targetDegreesLeft = 4 * QuarterTurn;
    _targetRotation = goal;
}

void RotationalTool::RotateHorizontal(float dir) {
    const float degrees = dir * -QuarterTurn;
    // Replaces what was left of a former turn about this axis. The goal is foretold with the
    // opposite sign to the degrees that the zoomer gets: a direction of 1 gives -90 there and +90
    // about the body's upright axis here.
    _deltaX = {degrees, BeginTurn([&](const engine::Node& body) {
                   return engine::AngleAxis(-degrees, body.UpAxis()) * body.Rotation();
               })};
}

void RotationalTool::RotateVertical(float dir) {
    const float degrees = dir * QuarterTurn;
    // As with the horizontal turn, but about the fixed right axis of the world, not one of the
    // body's own.
    _deltaY = {degrees, BeginTurn([&](const engine::Node& body) {
                   return engine::AngleAxis(-degrees, engine::Right) * body.Rotation();
               })};
}

// What of the turn is done in this frame.
float RotationalTool::Turn::TakeStep() {
    if (degrees == 0) return 0;
    const float most = engine::Clock::FrameTime() * DegreesPerSecond;
    // At 60 frames a second a step is at most 6 degrees, so a quarter takes 15. The last step is
    // exactly what is left, which brings the degrees to 0 itself and lets the comparison below
    // release the input.
    const float step = std::clamp(degrees, -most, most);
    degrees -= step;
    if (degrees == 0) block.Release();
    return step;
}

void RotationalTool::OnUpdate() {
    TurnByDeltas();
    TurnToTarget();
    // Comes after both kinds of turn, so the cube shows the body's rotation of this same frame.
    if (const engine::Node* body = BodyNode()) GetNode()->SetRotation(body->Rotation());
}

void RotationalTool::TurnByDeltas() {
    const float stepX = _deltaX.TakeStep();
    const float stepY = _deltaY.TakeStep();
    if (stepX == 0 && stepY == 0) return;
    _zoomer.Rotate(stepX, stepY, -180, 180);
    RememberTurn();
    // Two turns may overlap, and the end counts only when neither has anything left.
    if (_deltaX.degrees == 0 && _deltaY.degrees == 0) EndTurn();
}

void RotationalTool::TurnToTarget() {
    engine::Node* body = _targetRotation ? BodyNode() : nullptr;
    if (!body) return;
    // What is still missing, as a turn in the world's axes. The step is the part of it that fits
    // into this frame, and is therefore multiplied from the left.
    const engine::Quaternion rest = *_targetRotation * glm::inverse(body->Rotation());
    const engine::Quaternion step =
        engine::RotateTowards({1, 0, 0, 0}, rest, engine::Clock::FrameTime() * DegreesPerSecond);
    const engine::Vector3 pivot = _zoomer.Pivot();
    // The position goes about the pivot by the same step, so the point of the body that lies there
    // stays where it is on the screen.
    const engine::Vector3 position = pivot + step * (body->Position() - pivot);
    body->SetRotation(step * body->Rotation());
    body->SetPosition(position);
    _targetDegreesLeft -= engine::Clock::FrameTime() * DegreesPerSecond;
    // Goes on until the target is reached or the degrees allowed are used up. In the latter case
    // the body stays as it is, and the input is released all the same.
    if (std::abs(glm::dot(body->Rotation(), *_targetRotation)) <= SameRotation && _targetDegreesLeft > 0) return;
    _targetRotation.reset();
    _targetBlock.Release();
    RememberTurn();
    EndTurn();
}

}  // namespace atlas
