// The orientation cube: turns as the body does, and turns the body to a chosen side or a quarter further.
#pragma once

#include <optional>
#include <vector>

#include "common/InputBlock.h"
#include "engine/scene/Component.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/camera/ScenePose.h"

namespace engine {
class Camera;
class RayShape;
}  // namespace engine

namespace atlas {

class SelectionState;

class RotationalTool : public engine::Component {
public:
    static RotationalTool* Instance();  // null without one in the scene

    // The side under a point of the cube's picture, from -1 to 1 on both axes; -1 for none.
    int Raycast(engine::Vector2 screenPosition) const;
    void ClickSide(int side);
    void RotateVertical(float dir);
    void RotateHorizontal(float dir);

    void OnCreated() override;
    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(RotationalTool, (engine::Component), (), (), (_camera, _colliders, _rotations))

private:
    // Each turn blocks the user's input until it is done.
    struct Turn {
        float degrees = 0;  // still to be turned
        InputBlock block;
        float TakeStep();
    };
    using GoalAfter = std::function<engine::Quaternion(const engine::Node& body)>;
    InputBlock BeginTurn(const GoalAfter& goalAfter);
    void GoOutside(engine::Quaternion present, engine::Quaternion goal) const;
    void RememberTurn();
    void EndTurn();
    void TurnByDeltas();
    void TurnToTarget();

    engine::Ref<engine::Camera> _camera;
    std::vector<engine::Ref<engine::RayShape>> _colliders;  // one for each side
    std::vector<engine::Vector3> _rotations;                // of the body that shows each side, as Euler angles

    ObjectZoomer _zoomer;
    SceneSetup _firstPose;                              // from which turns have led on since,
    float _room = 0;                                    // and how much of it was before the body then
    std::optional<SceneSetup> _turnedPose;              // where the last turn has ended,
    std::shared_ptr<const SelectionState> _turnedBody;  // and what was shown and selected then
    Turn _deltaX;                                       // about the body's own upright axis
    Turn _deltaY;                                       // about the horizontal one
    std::optional<engine::Quaternion> _targetRotation;
    InputBlock _targetBlock;
    float _targetDegreesLeft = 0;  // it gives up when somebody else keeps turning the body
};

}  // namespace atlas
