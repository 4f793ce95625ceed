/*
 * Turns gestures into picks, turns of the body and moves of the camera. A tap becomes a ray hit
 * that goes on to TouchManager; a drag goes through RotateModel to the zoomer and may leave a
 * routine behind that keeps calling RotateModel; pinch and wheel meet in ZoomAndPan, which moves
 * the camera's node. The paths share the last pick and _grabbed, the point that Grab found.
 * Listeners are attached in OnEnabled and removed in OnDisabled, while Enable and Disable switch
 * the gestures themselves.
 */
#include "interaction/touch/TouchInterface.h"

#include "body/model/BodyModelManager.h"
#include "common/CodeUtils.h"
#include "common/Constants.h"
#include "common/GlobalState.h"
#include "engine/app/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/input/Cursor.h"
#include "engine/input/GestureRunner.h"
#include "engine/input/Input.h"
#include "engine/input/PointerRouter.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "interaction/CoveredScene.h"
#include "interaction/ModelsVisibilityTracker.h"
#include "interaction/camera/CameraController.h"
#include "interaction/selection/ILandmarkPin.h"
#include "interaction/touch/CameraHand.h"
#include "interaction/touch/PointedAt.h"
#include "interaction/touch/TouchManager.h"
#include "ui/panels/PanelOfLayout.h"

namespace atlas {

using engine::Clock;
using engine::Gesture;
using engine::GestureRunner;
using engine::GestureState;
using engine::Node;
using engine::Ref;
using engine::TransformGesture;
using engine::Vector2;
using engine::Vector3;

REGISTER_CLASS(TouchInterface);

namespace {

// At the default speed of 20 a pixel makes 0.4 degrees, so a drag of 100 pixels makes 40.
constexpr float DegreesPerPixel = 0.02f;  // times the speed
constexpr float SmallestSwing = 2.5f;     // pixels of the last movement
constexpr float SwingPerFrame = 1.3f;     // pixels, at 60 frames a second
constexpr float SwingDegrees = 50;        // to each side
constexpr float SwingTurnSeconds = 0.5f;  // to come to rest, and to full speed again

constexpr float WheelStrength = 2.5f;  // of a notch, beside that of a pinch
constexpr float GlideSpeed = 15;       // the share of what is left to zoom, in a second
// Taking a share each frame only comes near zero, so a remainder below this is spent whole and
// OnUpdate can rest.
constexpr float SmallestGlide = 0.002f;

struct Found {
    Ref<TouchInterface> hub;
};

// In pixels of a usual display, so that the same way of the hand turns the body as far on every one.
Vector2 HandMovement(const Gesture& gesture) {
    // At 192 dots an inch a movement of 10 pixels counts as 5.
    constexpr float UsualDotsPerInch = 96;
    return gesture.Movement() * UsualDotsPerInch / engine::CentimetresToPixels(2.54f);
}

BodyModelManager& Body() { return BodyModelManager::Instance(); }

// Between the camera and what the user works on.
float Clearance(const engine::Camera& camera) {
    // Grows with the focal length, as the zoom distances in ZoomAndPan do, so a longer lens stays
    // farther away.
    constexpr float WithUsualLens = 0.93f;
    return WithUsualLens * camera.FocalLength();
}

// Switches on what only taps may hit, as long as a tap is dealt with.
class MeshCollidersOn {
public:
    MeshCollidersOn() {
        // Only nodes that were off are noted, so the destructor leaves on those that were on
        // before.
        for (const Ref<Node>& node : Body().MeshColliderParents())
            if (node && !node->ActiveSelf()) _switchedOn.push_back(node);
        SetActive(true);
    }
    ~MeshCollidersOn() { SetActive(false); }
    MeshCollidersOn(const MeshCollidersOn&) = delete;
    MeshCollidersOn& operator=(const MeshCollidersOn&) = delete;

    static bool Are() {
        // Null nodes count as on, since the constructor skips them too. Otherwise a single one
        // would keep this false, and Pick could not tell a look with the colliders from one
        // without.
        const auto& parents = Body().MeshColliderParents();
        return std::all_of(parents.begin(), parents.end(),
                           [](const Ref<Node>& node) { return !node || node->ActiveSelf(); });
    }

private:
    void SetActive(bool active) const {
        for (const Ref<Node>& node : _switchedOn)
            if (node) node->SetActive(active);
    }

    std::vector<Ref<Node>> _switchedOn;
};

}  // namespace

TouchInterface* TouchInterface::Instance() {
    Ref<TouchInterface>& hub = engine::Single<Found>::Instance().hub;
    // The find is kept and the scene searched again only while the Ref is empty.
    if (!hub) hub = engine::FindFirst<TouchInterface>();
    if (!hub) engine::LogError("There needs to be one active TouchInterface in the scene.");
    return hub;
}

// --- on and off ---

std::vector<Gesture*> TouchInterface::Gestures() const {
    std::vector<Gesture*> gestures{tapGesture, flickGesture, rotateAndZoomGesture, twoFingerTranslateGesture};
    // Gestures the scene has not set are dropped here, so callers need no check for null.
    std::erase(gestures, nullptr);
    return gestures;
}

void TouchInterface::Enable() {
    _isEnabled = true;
    for (Gesture* gesture : Gestures()) {
        gesture->SetEnabled(true);
        gesture->SetDelegate(this);
        if (flickGesture && gesture != flickGesture) flickGesture->AddFriend(gesture);
    }
}

void TouchInterface::Disable() {
    _isEnabled = false;
    for (Gesture* gesture : Gestures()) gesture->SetEnabled(false);
}

void TouchInterface::OnCreated() {
    GestureRunner::SetDelegate(this);
    GestureRunner::OnTouchesBegan().Add(this, &TouchInterface::OnTouchBegan);
    GestureRunner::OnTouchesEnded().Add(this, &TouchInterface::OnTouchEnded);
    // A cancelled touch counts as ended, or _isMoreThan2touches could stay set and ShouldBegin
    // would go on refusing taps.
    GestureRunner::OnTouchesCancelled().Add(this, &TouchInterface::OnTouchEnded);
}

void TouchInterface::OnEnabled() {
    if (tapGesture) tapGesture->OnTapped.Add(this, &TouchInterface::OnTapped);
    if (flickGesture) flickGesture->OnFlicked.Add(this, &TouchInterface::OnFlicked);
    if (rotateAndZoomGesture) {
        rotateAndZoomGesture->OnTransformed.Add(this, &TouchInterface::OnTurned);
        rotateAndZoomGesture->OnStateChanged.Add(this, &TouchInterface::OnGestureChangedState);
    }
    if (twoFingerTranslateGesture) {
        twoFingerTranslateGesture->OnTransformed.Add(this, &TouchInterface::OnPinched);
        twoFingerTranslateGesture->OnStateChanged.Add(this, &TouchInterface::OnGestureChangedState);
    }
}

void TouchInterface::OnDisabled() {
    if (tapGesture) tapGesture->OnTapped.RemoveAllOf(this);
    if (flickGesture) flickGesture->OnFlicked.RemoveAllOf(this);
    for (TransformGesture* gesture : {rotateAndZoomGesture.Get(), twoFingerTranslateGesture.Get()}) {
        if (!gesture) continue;
        gesture->OnTransformed.RemoveAllOf(this);
        gesture->OnStateChanged.RemoveAllOf(this);
    }
}

// --- picking ---

const std::optional<engine::MeshHit>& TouchInterface::Pick(Vector2 screenPosition) {
    const std::int64_t frame = Clock::FrameNumber();
    // Part of the key, because with the colliders on a ray can hit something else at the same
    // place in the same frame.
    const bool withColliders = MeshCollidersOn::Are();
    const bool isKnown =
        _lastPick.frame == frame && _lastPick.position == screenPosition && _lastPick.withColliders == withColliders;
    if (isKnown) return _lastPick.hit;
    const engine::Camera* camera = GlobalState::MainCamera();
    _lastPick = {frame, screenPosition, withColliders,
                 camera ? PointedAt::ByTap(camera->ScreenRay(screenPosition)) : std::nullopt};
    return _lastPick.hit;
}

// A finger is wider than the head of a pin: it gets the nearest one that is seen. Beside a narrow structure it means
// that.
std::optional<engine::MeshHit> TouchInterface::PickWithFinger(Vector2 position) {
    constexpr float Reach = 22, Slip = 8;  // canvas units
    const engine::Camera* camera = GlobalState::MainCamera();
    const engine::Canvas* canvas = MainCanvas();
    // With a canvas scale of 2, a head up to 44 pixels away is within reach.
    const float unit = canvas ? canvas->ScaleFactor() : 1;
    const Node* body = Body().BodyModelNode();
    std::multimap<float, Vector2> heads;  // by their distance
    if (camera && body)
        for (const ILandmarkPin* pin : body->GetAllBelow<ILandmarkPin>()) {
            const Vector3 head = camera->WorldToScreen(pin->HeadPosition());
            // A head behind the camera still projects to some place on the screen. The infinite
            // distance sorts it to the end, where the loop below breaks off.
            heads.emplace(head.z > 0 ? glm::distance(Vector2(head), position) : engine::Infinity, head);
        }
    for (const auto& [distance, head] : heads) {
        if (distance > Reach * unit) break;
        const std::optional<engine::MeshHit>& hit = Pick(head);
        // When something else covers the head, the ray meets another layer and the next nearest
        // pin is tried.
        if (hit && hit->hitObject->Layer() == LayerMapping::LandmarkPins) return hit;
    }
    // At slip 0 the four ways are one place, looked up once and then answered from _lastPick.
    // Rings of 4 and 8 canvas units follow, so a direct hit wins over one beside it.
    for (const float slip : {0.0f, Slip / 2, Slip})
        for (const Vector2 way : {Vector2(1, 0), {-1, 0}, {0, 1}, {0, -1}})
            if (const std::optional<engine::MeshHit>& hit = Pick(position + way * slip * unit)) return hit;
    return std::nullopt;
}

// The panel that slides in after a tap may cover the second one of a double tap, a message or a flight may not.
bool TouchInterface::ShouldReceiveTouch(const Gesture&, const engine::GestureTouch& touch) {
    return !touch.isCovered || !(CameraController::IsAnythingMoving() || IsSceneCovered());
}

bool TouchInterface::ShouldBegin(const Gesture& gesture) {
    if (&gesture != tapGesture) return true;
    // Once two touches were down, no tap begins until all are lifted, so the last finger of a
    // pinch selects nothing.
    if (_isMoreThan2touches) return false;
    Pick(gesture.Position());  // the tap finds it ready
    return true;
}

bool TouchInterface::ShouldRecognizeSimultaneously(const Gesture& first, const Gesture& second) {
    const auto isTransform = [](const Gesture& gesture) {
        return dynamic_cast<const TransformGesture*>(&gesture) != nullptr;
    };
    // Turning and pinching may run together, as both are TransformGestures; for a pair with a tap
    // or flick the answer here is no.
    return isTransform(first) && isTransform(second);
}

// The second tap of a double tap is meant for the same structure, however narrow that is, unless it plainly meets a
// neighbour.
Vector2 TouchInterface::PlaceMeantBy(Vector2 tap, bool isFinger) {
    constexpr float FingerStrays = 0.3f;  // centimetres
    const std::optional<Vector2> first = engine::PointerRouter::FirstOfDoublePress();
    // At 96 dots an inch a finger may stray about 11 pixels, a mouse only 2.
    const float strays = isFinger ? engine::CentimetresToPixels(FingerStrays) : 2;
    // Without a first press the tap stands for itself; close to the first one it is moved onto it.
    if (!first || glm::distance(*first, tap) <= strays) return first.value_or(tap);
    const auto structureAt = [&](Vector2 place) -> const engine::Node* {
        const std::optional<engine::MeshHit>& hit = Pick(place);
        return hit ? hit->hitObject.Get() : nullptr;
    };
    const engine::Node* met = structureAt(tap);
    // Farther off, the tap keeps its own place only if it meets a different node than the first
    // did. Over empty space it falls back to the first place.
    return met && met != structureAt(*first) ? tap : *first;
}

void TouchInterface::OnTapped(engine::TapGesture& gesture) {
    CancelOrbit();
    // Has to come before the picks below. It lasts until the function returns, so whatever
    // TouchManager calls still finds the colliders on.
    const MeshCollidersOn collidersOn;
    const bool isFinger = GlobalState::IsPhone() || !engine::Input::CanMouseRest();
    const Vector2 position = PlaceMeantBy(gesture.Position(), isFinger);
    if (const std::optional<engine::MeshHit> hit = isFinger ? PickWithFinger(position) : Pick(position))
        return TouchManager::Instance().ClickedOnObject(*hit);
    ObjectZoomer::ResetLastPivot();
    TouchManager::Instance().ClickedOutsideObject(position);
}

void TouchInterface::OnFlicked(engine::FlickGesture& gesture) { TouchManager::Instance().Swipe(gesture.FlickVector()); }

// --- turning ---

void TouchInterface::RotateModel(Vector2 rotationDelta) {
    // The steps of Swing come through here too: while something moves they are dropped, though the
    // time of the swing runs on.
    if (CameraController::IsAnythingMoving()) {
        engine::LogInfo("trying to rotate bodymodel when an animations are in progress.");
        return;
    }
    const Vector2 degrees = rotationDelta * DegreesPerPixel * Vector2(xSpeed, ySpeed);
    if (degrees != Vector2(0)) OnRotate.Raise();
    const GlobalState* state = GlobalState::Instance();
    if (state && state->IsRotationRestricted()) return;
    _zoomer.Rotate(degrees.x, degrees.y, yMinLimit, yMaxLimit);
}

void TouchInterface::OnTurned(TransformGesture& gesture) {
    _doOrbitCamera.Stop();
    // The start of a drag may show as the present state or as the one before, so either brings a
    // new pivot. Later movements go on with that one.
    if (gesture.GetState() == GestureState::Began || gesture.PreviousState() == GestureState::Began)
        _zoomer.CalculatePivot();
    _lastDelta = HandMovement(gesture);
    RotateModel(_lastDelta);
}

void TouchInterface::CancelOrbit() {
    // Takes the orbit cursor away as well, since OnLateUpdate reads this flag.
    _orbitActivation = false;
    _doOrbitCamera.Stop();
}

void TouchInterface::OnGestureChangedState(Gesture& gesture) {
    const GestureState state = gesture.GetState();
    // Leaves before the Stop below, so a gesture that comes to nothing does not end a swing.
    if (state == GestureState::Cancelled || state == GestureState::Failed) return;
    _doOrbitCamera.Stop();
    if (state != GestureState::Ended) return;
    _orbitActivation = false;
    _lastDelta = HandMovement(gesture);
    // With the default of 3 seconds, a release after 1 second with a last movement of 4 pixels
    // starts a swing; one after 4 seconds, or with a last movement of 2 pixels, does not.
    if (SecondsSinceTouch() < _orbitActivationDuration && glm::length(_lastDelta) > SmallestSwing)
        _doOrbitCamera = StartRoutine(DoOrbitCamera());
}

// Swings to and fro until something stops it.
engine::Routine TouchInterface::DoOrbitCamera() {
    const GlobalState* state = GlobalState::Instance();
    if (!CodeUtils::IsSomavistaAcademic() || !state || state->IsOrbitRestricted()) co_return;
    // Only the direction of the last movement counts; a harder push swings no faster.
    Vector2 swing = engine::Normalize(_lastDelta) * SwingPerFrame;
    // With ySpeed at 20 the body turns 1.3 * 60 * 0.02 * 20 = 31.2 degrees a second, so the 50
    // degrees from the middle to one side take about 1.6 seconds.
    const float duration = SwingDegrees / (SwingPerFrame * 60 * DegreesPerPixel * ySpeed);
    co_await Swing(swing, swing, duration);
    // The loop has no end of its own; stopping _doOrbitCamera ends it.
    while (true) {
        co_await Swing(swing, Vector2(0), SwingTurnSeconds);
        swing = -swing;
        co_await Swing(Vector2(0), swing, SwingTurnSeconds);
        // Twice the time of the first part, which began in the middle: this one crosses from one
        // side to the other.
        co_await Swing(swing, swing, 2 * duration);
    }
}

// With a speed that changes evenly, whatever the frame rate is.
engine::Routine TouchInterface::Swing(Vector2 from, Vector2 to, float seconds) {
    const float start = Clock::TimeSinceSceneLoad();
    for (float passed = 0; passed < seconds; passed = Clock::TimeSinceSceneLoad() - start) {
        // The vectors are meant per frame at 60 frames a second. At 30 the frame time is 1/30, the
        // factor becomes 2, and half as many steps turn the body as far.
        RotateModel(engine::Lerp(from, to, passed / seconds) * Clock::FrameTime() * 60.0f);
        co_await engine::NextFrame();
    }
}

// --- moving the camera ---

void TouchInterface::OnPinched(TransformGesture& gesture) {
    const float deltaScale = gesture.ScaleFactor() - 1;
    // Taken where the fingers were before this step, since the pan leads from there to the present
    // position.
    if (gesture.GetState() == GestureState::Began) Grab(gesture.PreviousPosition());
    if (GestureRunner::TouchCount() > 0) return ZoomAndPan(gesture.Position(), gesture.PreviousPosition(), deltaScale);
    // Without a touch the change comes from the wheel and is only added up here: a scale of 1.1
    // adds 0.25. Notches in the other direction take away from what is left.
    _glide += deltaScale * WheelStrength;
    _glidePosition = gesture.Position();
}

// The wheel turns in notches; the camera glides.
void TouchInterface::OnUpdate() {
    if (_glide == 0) return;
    const float step =
        std::abs(_glide) < SmallestGlide ? _glide : _glide * engine::Clamp01(Clock::FrameTime() * GlideSpeed);
    _glide -= step;
    // The same place twice means no pan, only zoom.
    ZoomAndPan(_glidePosition, _glidePosition, step);
}

// What lies under the fingers follows them exactly.
void TouchInterface::Grab(Vector2 screenPosition) {
    const std::optional<engine::MeshHit>& hit = Pick(screenPosition);
    // The point is copied, as a later Pick replaces the hit. Over empty space it is empty:
    // ZoomAndPan then pans by the target and does not shorten the way in.
    _grabbed = hit ? std::optional(hit->hitPoint) : std::nullopt;
}

void TouchInterface::ZoomToObject(float zoomScale, std::optional<Vector2> position) {
    CancelOrbit();
    const engine::Camera* camera = GlobalState::MainCamera();
    // Without a camera the zero is harmless, as ZoomAndPan returns at once.
    const Vector2 place = position || !camera ? position.value_or(Vector2(0)) : camera->PixelSize() / 2.0f;
    ZoomAndPan(place, place, zoomScale);
}

void TouchInterface::TranslateObjectByScreenMovement(Vector2 screenPosition, Vector2 previousScreenPosition) {
    CancelOrbit();
    Grab(previousScreenPosition);
    // A scale change of 0 stays under the threshold, so the camera only pans.
    ZoomAndPan(screenPosition, previousScreenPosition, 0);
}

void TouchInterface::ZoomAndPan(Vector2 screenPosition, Vector2 previousScreenPosition, float deltaScale) {
    const engine::Camera* camera = GlobalState::MainCamera();
    if (!camera) return;
    const float focalLength = camera->FocalLength();
    const CameraHand hand{zoomDistanceMin * focalLength, zoomDistanceMax * focalLength,
                          zoomSpeedForDistance100 * focalLength};
    const bool isChosen = !Body().GetCurrentlySelectedObjects().empty();
    Vector3 target = GetTargetPosition(*camera);
    // Worked out while the camera still stands at its old place and added at the end, so
    // BeforeWhatIsGrabbed shortens the zoom but not the pan.
    const Vector3 panned = hand.Pan(*camera, _grabbed.value_or(target), previousScreenPosition, screenPosition);
    Vector3 position = camera->GetNode()->Position();
    // The middle of a body that is turned may lie beside the camera or behind it, and the way there would be none.
    if (!isChosen && _grabbed) target.z = std::min(target.z, _grabbed->z);
    if (std::abs(deltaScale) > zoomAndTranslateThreshold)
        position = hand.Zoom(*camera, target, screenPosition, deltaScale, isChosen);
    // Only the way in is shortened; zooming out is left as it is.
    if (_grabbed && deltaScale > 0) position = BeforeWhatIsGrabbed(*camera, position);
    camera->GetNode()->SetPosition(position + panned);
}

// No step goes through what lies under the fingers, or out of the body's other side.
Vector3 TouchInterface::BeforeWhatIsGrabbed(const engine::Camera& camera, Vector3 to) const {
    const Vector3 from = camera.GetNode()->Position();
    // Half of what is left to the clearance is the most a step may take. With the point 100 away
    // and a clearance of 20 that is 40: a step of 60 becomes 40 in the same direction. Straight
    // ahead, the next may take 20, so the camera comes ever closer without getting there.
    const float room = std::max(glm::distance(from, *_grabbed) - Clearance(camera), 0.0f) / 2;
    const float way = glm::distance(from, to);
    // As room is not negative, a way longer than it is above zero, and the division holds.
    return way > room ? from + (to - from) * (room / way) : to;
}

// The middle of what is seen, or the front of what the user works on, which the camera is not to enter. That of the
// whole body can lie behind the camera when only its head or a foot is left.
Vector3 TouchInterface::GetTargetPosition(const engine::Camera& camera) const {
    const ModelObjectList& chosen = Body().GetCurrentlySelectedObjects();
    const ModelObjectList objects = chosen.empty() ? ModelsVisibilityTracker::Shown() : chosen;
    const engine::Bounds bounds = objects.empty() ? engine::Bounds{} : ObjectZoomer::GetBounds(objects);
    // Nothing shown, or bounds without size, gives no usable middle, so that of the whole body
    // stands in.
    if (bounds.extents == Vector3(0)) return Body().GetBodyModel().GetBounds().center;
    if (chosen.empty()) return bounds.center;
    const Vector3 forward = camera.GetNode()->ForwardAxis();
    // The dot product is half the depth of the box along the view: looking along z at extents of
    // (10, 20, 5) it is 5. The target lies that far, and the clearance more, before the middle.
    return bounds.center - forward * (glm::dot(glm::abs(forward), bounds.extents) + Clearance(camera));
}

// --- touches and the cursor ---

float TouchInterface::SecondsSinceTouch() const { return Clock::TimeSinceSceneLoad() - _touchBeganTime; }

void TouchInterface::OnTouchBegan(int touchCount) {
    _doOrbitCamera.Stop();
    if (touchCount >= 2) _isMoreThan2touches = true;
    const GlobalState* state = GlobalState::Instance();
    const bool isOnInterface = engine::PointerRouter::IsOverInterface(engine::Input::MousePosition());
    // A press on the interface leaves the time alone, so it opens no new span for a swing.
    if (!isOnInterface) _touchBeganTime = Clock::TimeSinceSceneLoad();
    _orbitActivation = !isOnInterface && state && !state->IsOrbitRestricted() && !state->IsRotationRestricted();
}

void TouchInterface::OnTouchEnded(int touchCount) {
    if (touchCount == 0) _isMoreThan2touches = false;
}

void TouchInterface::OnLateUpdate() {
    // The orbit cursor shows for as long as a release could still start a swing, by the same time
    // limit as in OnGestureChangedState.
    const bool mayOrbit = _orbitActivation && SecondsSinceTouch() < _orbitActivationDuration;
    const CursorType type = mayOrbit ? CursorType::Orbit : CursorType::Default;
    // The cursor is set only on a change. As the type starts as None, the first frame sets it in
    // any case.
    if (std::exchange(_cursorType, type) != type) engine::Cursor::Set(mayOrbit ? _orbitCursor : _defaultCursor);
}

}  // namespace atlas
