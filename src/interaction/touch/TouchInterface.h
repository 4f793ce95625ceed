// What fingers and mouse do to the body: tap to pick a structure, drag to turn the body, pinch or wheel to zoom at the
// pointer, two fingers or the right button to move it. A quick drag may leave the body swinging. One stands in the
// model scene.
#pragma once

#include <optional>

#include "engine/input/FlickGesture.h"
#include "engine/input/TapGesture.h"
#include "engine/input/TransformGesture.h"
#include "engine/rays/MeshHit.h"
#include "engine/render/Texture.h"
#include "interaction/camera/ObjectZoomer.h"

namespace atlas {

class TouchInterface : public engine::Component, public engine::IGestureDelegate {
public:
    static TouchInterface* Instance();  // null, and an error in the log, without one in the scene

    bool IsEnabled() const { return _isEnabled; }
    void Enable();
    void Disable();

    // One step of turning, by a movement over the screen.
    void RotateModel(engine::Vector2 rotationDelta);
    engine::Event<> OnRotate;  // at every step, also while turning is forbidden
    void CancelOrbit();
    // As a pinch does that spreads the fingers by this share; at the middle of the screen without a position.
    void ZoomToObject(float zoomScale, std::optional<engine::Vector2> position = std::nullopt);
    void TranslateObjectByScreenMovement(engine::Vector2 screenPosition, engine::Vector2 previousScreenPosition);
    // The structure at this place of the screen; asked again in the same frame it does not look anew.
    const std::optional<engine::MeshHit>& Pick(engine::Vector2 screenPosition);

    bool ShouldReceiveTouch(const engine::Gesture&, const engine::GestureTouch& touch) override;
    bool ShouldBegin(const engine::Gesture& gesture) override;
    bool ShouldRecognizeSimultaneously(const engine::Gesture& first, const engine::Gesture& second) override;

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnUpdate() override;
    void OnLateUpdate() override;

    BOOST_DESCRIBE_CLASS(TouchInterface, (engine::Component), (), (),
                         (tapGesture, rotateAndZoomGesture, twoFingerTranslateGesture, flickGesture,
                          zoomAndTranslateThreshold, zoomSpeedForDistance100, zoomDistanceMin, zoomDistanceMax, xSpeed,
                          ySpeed, yMinLimit, yMaxLimit, _orbitActivationDuration, _orbitCursor, _defaultCursor))

private:
    enum class CursorType { None, Default, Orbit };

    std::vector<engine::Gesture*> Gestures() const;
    std::optional<engine::MeshHit> PickWithFinger(engine::Vector2 position);
    engine::Vector2 PlaceMeantBy(engine::Vector2 tap, bool isFinger);
    void OnTapped(engine::TapGesture& gesture);
    void OnTurned(engine::TransformGesture& gesture);
    void OnPinched(engine::TransformGesture& gesture);
    void OnFlicked(engine::FlickGesture& gesture);
    void OnGestureChangedState(engine::Gesture& gesture);
    void OnTouchBegan(int touchCount);
    void OnTouchEnded(int touchCount);

    void ZoomAndPan(engine::Vector2 screenPosition, engine::Vector2 previousScreenPosition, float deltaScale);
    void Grab(engine::Vector2 screenPosition);
    engine::Vector3 GetTargetPosition(const engine::Camera& camera) const;
    engine::Vector3 BeforeWhatIsGrabbed(const engine::Camera& camera, engine::Vector3 to) const;
    engine::Routine DoOrbitCamera();
    engine::Routine Swing(engine::Vector2 from, engine::Vector2 to, float seconds);
    float SecondsSinceTouch() const;

    engine::Ref<engine::TapGesture> tapGesture;
    engine::Ref<engine::TransformGesture> rotateAndZoomGesture;
    engine::Ref<engine::TransformGesture> twoFingerTranslateGesture;
    engine::Ref<engine::FlickGesture> flickGesture;
    float zoomAndTranslateThreshold = 0.0001f;
    // As far as with the usual lens.
    float zoomSpeedForDistance100 = 100;
    float zoomDistanceMin = 20;
    float zoomDistanceMax = 200;
    float xSpeed = 20;
    float ySpeed = 20;
    // Of a single step, in degrees. A scene sets both, or the body only turns one way.
    float yMinLimit = 0;
    float yMaxLimit = 90;
    float _orbitActivationDuration = 3;  // seconds from the touch to a release that leaves the body swinging
    std::shared_ptr<engine::Texture> _orbitCursor;
    std::shared_ptr<engine::Texture> _defaultCursor;

    bool _isEnabled = true;
    ObjectZoomer _zoomer;
    bool _isMoreThan2touches = false;
    CursorType _cursorType = CursorType::None;
    bool _orbitActivation = false;
    float _touchBeganTime = 0;
    engine::Vector2 _lastDelta{0};
    engine::RoutineHandle _doOrbitCamera;

    std::optional<engine::Vector3> _grabbed;  // the place on the body that two fingers hold
    // What the wheel has still to zoom, and where.
    float _glide = 0;
    engine::Vector2 _glidePosition{0};

    struct LastPick {
        std::int64_t frame = -1;
        engine::Vector2 position{0};
        bool withColliders = false;
        std::optional<engine::MeshHit> hit;
    };
    LastPick _lastPick;
};

}  // namespace atlas
