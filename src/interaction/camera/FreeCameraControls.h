// Two ways to steer a camera with mouse or two fingers, without gestures: for scenes that show the body without the
// program around it. Left button: turn; right button: move; wheel or pinch: nearer and further.
#pragma once

#include "engine/input/Input.h"
#include "engine/scene/Component.h"

namespace engine {
class Camera;
}

namespace atlas {

class FreeCameraControl : public engine::Component {
public:
    engine::Ref<engine::Node> target;
    engine::Ref<engine::Node> defaultCameraPivot;
    float movingSpeed = 5;
    float zoomingSpeed = 8;
    float xSpeed = 250;
    float ySpeed = 120;
    float yMinLimit = 0;
    float yMaxLimit = 90;

    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(FreeCameraControl, (engine::Component),
                         (target, defaultCameraPivot, movingSpeed, zoomingSpeed, xSpeed, ySpeed, yMinLimit, yMaxLimit),
                         (), ())

protected:
    enum class TouchState { Idle, Rotating, Moving };

    // By a share of the picture's size.
    virtual void Turn(engine::Vector2 change) = 0;
    // How far the pointer has moved since `_dragOrigin`, as the control understands it.
    virtual engine::Vector2 Drag(engine::Vector2 pointer) = 0;
    virtual void FollowFingers(const engine::Touch& first, const engine::Touch& second);
    void Apply(engine::Vector2 change, float zoom);
    static engine::Vector2 ToViewport(engine::Vector2 movement);

    TouchState _state = TouchState::Idle;
    engine::Vector2 _dragOrigin{0};

private:
    bool Click() const;
};

// Turns the target and the camera about what is selected, else about everything that is shown.
class CameraUserControl final : public FreeCameraControl {
public:
    BOOST_DESCRIBE_CLASS(CameraUserControl, (FreeCameraControl), (), (), ())

protected:
    void Turn(engine::Vector2 change) override;
    engine::Vector2 Drag(engine::Vector2 pointer) override;
    void FollowFingers(const engine::Touch& first, const engine::Touch& second) override;

private:
    engine::Vector3 GetCenter() const;
};

// Turns the camera itself, for as long as the pointer is held away from where it was pressed.
class RotatingBySwiping final : public FreeCameraControl {
public:
    void OnStart() override;

    BOOST_DESCRIBE_CLASS(RotatingBySwiping, (FreeCameraControl), (), (), ())

protected:
    void Turn(engine::Vector2 change) override;
    engine::Vector2 Drag(engine::Vector2 pointer) override;

private:
    float _yaw = 0;  // degrees
    float _pitch = 0;
};

}  // namespace atlas
