/*
 * Turns mouse and finger input into movements of a camera node, once per frame. OnUpdate sorts the
 * input into a state and passes a drag and a zoom to Apply, which carries out the one action that
 * belongs to the state. Both controls share this path but measure a drag differently: one moves
 * _dragOrigin along and gets steps, the other leaves it at the press and gets a lasting
 * deflection. The state and _dragOrigin carry over from frame to frame.
 */
#include "interaction/camera/FreeCameraControls.h"

#include "body/looks/Sight.h"
#include "body/model/BodyModelManager.h"
#include "common/Constants.h"
#include "common/GlobalState.h"
#include "common/Utils3D.h"
#include "engine/base/Log.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"
#include "interaction/selection/Selector.h"

namespace atlas {

using engine::Input;
using engine::PointerButton;
using engine::Touch;
using engine::Vector2;
using engine::Vector3;

REGISTER_CLASS(CameraUserControl);
REGISTER_CLASS(RotatingBySwiping);

namespace {

// With an xSpeed of 250, a change of one whole picture width gives 250 * 0.02 = 5 degrees.
constexpr float DegreesPerSpeed = 0.02f;
constexpr float ZoomPerNotch = 0.1f;
constexpr float ZoomPerPixel = 0.007f;  // of a pinch
constexpr float SmallestPinch = 1;      // pixels; less is a movement of the hand
constexpr float FingerPanFactor = -1.7f;

std::vector<Touch> TouchesDown() {
    std::vector<Touch> touches = Input::Touches();
    // A finger that has just been lifted is still in the list, and would count as one of two.
    std::erase_if(touches, [](const Touch& touch) {
        return touch.phase == engine::TouchPhase::Ended || touch.phase == engine::TouchPhase::Cancelled;
    });
    return touches;
}

// How many pixels the fingers have moved apart in this frame.
float SpreadChange(const Touch& first, const Touch& second) {
    // Fingers at 100 and 300 that moved by -5 and 5 were 190 apart and are now 200: the result is
    // 10, and positive means nearer.
    return glm::distance(first.position, second.position) -
           glm::distance(first.position - first.movement, second.position - second.movement);
}

}  // namespace

void FreeCameraControl::OnUpdate() {
    const GlobalState* state = GlobalState::Instance();
    // Without a GlobalState, input is accepted.
    if (state && !state->CanUseInputInteraction()) return;
    const std::vector<Touch> touches = TouchesDown();
    // Two fingers go to FollowFingers, more than two do nothing, and a single one falls through to
    // the pointer code below.
    if (touches.size() > 2) {
        _state = TouchState::Idle;
        return;
    }
    if (touches.size() == 2) return FollowFingers(touches[0], touches[1]);

    const Vector2 pointer = Input::MousePosition();
    const bool isLeft = Input::IsHeld(PointerButton::Left);
    const bool isRight = Input::IsHeld(PointerButton::Right);
    // The frame of the press only sets the origin, so that the first drag is measured from here
    // and not from an older place. The left button wins if both go down at once.
    if (Input::WasPressed(PointerButton::Left) || Input::WasPressed(PointerButton::Right)) {
        _dragOrigin = pointer;
        if (!Input::WasPressed(PointerButton::Left))
            _state = TouchState::Moving;
        else if (!Click())
            _state = TouchState::Rotating;
        return;
    }
    _state = isLeft ? TouchState::Rotating : isRight ? TouchState::Moving : TouchState::Idle;
    // Drag is called only while a button is held, as it may move _dragOrigin. The wheel has an
    // effect in the Idle state alone, because Apply looks at the state first.
    Apply(isLeft || isRight ? Drag(pointer) : Vector2(0), Input::Wheel().y * ZoomPerNotch);
}

void FreeCameraControl::FollowFingers(const Touch& first, const Touch& second) {
    // Apply zooms only when Idle.
    _state = TouchState::Idle;
    Apply(Vector2(0), SpreadChange(first, second) * ZoomPerPixel);
}

void FreeCameraControl::Apply(Vector2 change, float zoom) {
    if (zoom == 0 && engine::Same(change, Vector2(0))) return;
    switch (_state) {
        case TouchState::Idle:
            return GetNode()->Translate({0, 0, zoomingSpeed * zoom});
        case TouchState::Moving:
            return GetNode()->Translate({change * movingSpeed, 0});
        case TouchState::Rotating:
            return Turn(change * DegreesPerSpeed * Vector2(xSpeed, ySpeed));
    }
}

Vector2 FreeCameraControl::ToViewport(Vector2 movement) {
    const engine::Camera* camera = GlobalState::MainCamera();
    return camera ? camera->ScreenToViewport(movement) : Vector2(0);
}

// True if the ray met something on the body's layer, which is then passed to the selector;
// otherwise the press begins a turn.
bool FreeCameraControl::Click() const {
    const engine::Camera* camera = GlobalState::MainCamera();
    if (!camera) return false;
    const auto hit = engine::Rays::Cast(camera->ScreenRay(Input::MousePosition()), engine::Infinity,
                                        engine::LayerBit(LayerMapping::BodyModel));
    if (!hit) return false;
    engine::LogInfo("clicked on: " + hit->hitObject->Name());
    BodyModelManager::Instance().GetSelector()->ClickedOn(hit->hitObject, nullptr);
    return true;
}

// --- CameraUserControl ---

Vector2 CameraUserControl::Drag(Vector2 pointer) { return -ToViewport(pointer - std::exchange(_dragOrigin, pointer)); }

void CameraUserControl::FollowFingers(const Touch& first, const Touch& second) {
    // Zooming leaves the state Idle, so the next frame of panning only notes the middle of the
    // fingers and doesn't jump by what they moved meanwhile.
    if (std::abs(SpreadChange(first, second)) > SmallestPinch) return FreeCameraControl::FollowFingers(first, second);
    const Vector2 middle = (first.position + second.position) / 2.0f;
    // The factor is negative, so the camera goes against the fingers: 0.1 of the picture to the
    // right gives 0.1 * -1.7 * 5 = -0.85 at the default speed.
    if (_state == TouchState::Moving) Apply(ToViewport(middle - _dragOrigin) * FingerPanFactor, 0);
    _state = TouchState::Moving;
    _dragOrigin = middle;
}

void CameraUserControl::Turn(Vector2 degrees) {
    // Found once for both turns, since turning the target may move the very objects from which it
    // is computed.
    const Vector3 center = GetCenter();
    if (target) target->RotateAround(center, engine::Up, degrees.x);
    GetNode()->RotateAround(center, engine::Right, Utils3D::ClampAngle(degrees.y, yMinLimit, yMaxLimit));
}

namespace {

// The plain mean of the centers, whatever the sizes: 0 and 4 give 2. None if nothing counts, which
// also avoids a division by zero.
std::optional<Vector3> CenterOfShown(const ModelObjectList& objects) {
    Vector3 sum(0);
    float count = 0;
    for (const ModelObjectPtr& object : objects) {
        if (!Sight::Shows(*object) || !object->GetRenderer()) continue;
        sum += object->WorldBoundsCenter();
        ++count;
    }
    if (count == 0) return std::nullopt;
    return sum / count;
}

}  // namespace

Vector3 CameraUserControl::GetCenter() const {
    BodyModelManager& body = BodyModelManager::Instance();
    // A selection of which nothing is shown falls through to all that is shown, then to the
    // default pivot, then to the origin.
    if (const auto center = CenterOfShown(body.SelectedObjects())) return *center;
    ModelObjectList all;
    for (const auto& [id, object] : body.GetBodyModel().ModelObjects) all.push_back(object);
    if (const auto center = CenterOfShown(all)) return *center;
    return defaultCameraPivot ? defaultCameraPivot->Position() : Vector3(0);
}

// --- RotatingBySwiping ---

void RotatingBySwiping::OnStart() {
    // Turn sets whole angles and not steps, so it needs these to begin from.
    _yaw = GetNode()->Euler().y;
    _pitch = GetNode()->Euler().x;
}

// The origin stays, so a pointer held 0.2 of the width aside turns by 0.2 * 5 = 1 degree in each
// frame at the default speed.
Vector2 RotatingBySwiping::Drag(Vector2 pointer) { return ToViewport(pointer - _dragOrigin); }

void RotatingBySwiping::Turn(Vector2 degrees) {
    _yaw += degrees.x;
    // The limits hold for the sum and not for the step, so the pitch stops at them however long
    // the pointer is held.
    _pitch = Utils3D::ClampAngle(_pitch - degrees.y, yMinLimit, yMaxLimit);
    GetNode()->SetLocalEuler({_pitch, _yaw, 0});
}

}  // namespace atlas
