// One change of the scene that takes time: a move of the camera, a turn of the body. Also the end of such a change,
// when structures are shown or hidden. Made from the pose of this moment and run by the camera controller.
#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "engine/base/Curve.h"
#include "engine/base/Maths.h"
#include "engine/scene/Object.h"
#include "state/ModelObjects.h"

namespace engine {
class Camera;
class Node;
}  // namespace engine

namespace atlas {

class Transition;
using TransitionPtr = std::shared_ptr<Transition>;

class Transition {
public:
    using Step = std::function<void(float t)>;  // 0 to 1 over the time; the last one may be above 1
    using Callback = std::function<void()>;

    // Where it brings what it moves, as far as it does.
    struct Goal {
        engine::Ref<engine::Node> node;
        std::optional<engine::Vector3> position{};
        std::optional<engine::Quaternion> rotation{};
        std::optional<engine::Vector2> lensShift{};  // of the camera there
    };

    Transition(Step step, float time) : RoutineTransition(std::move(step)), Time(time) {}

    Step RoutineTransition;
    float Time;                               // seconds; 0 makes a single step
    Callback OnTransitionFinished;            // at its end
    Callback OnTransitionFinalized;           // after that, and also when it is stopped
    bool ignoreBodyMovementBlocking = false;  // starts while others run, too
    Goal Arrival;

    static TransitionPtr MoveToPosition(engine::Node* node, engine::Vector3 target, float time,
                                        const engine::Curve& curve);
    // At a constant speed.
    static TransitionPtr RotateAroundPivot(engine::Node* node, engine::Vector3 pivot, engine::Quaternion goal,
                                           float time);
    static TransitionPtr RotateAndMoveToPosition(engine::Node* node, engine::Quaternion goalRotation,
                                                 engine::Vector3 pivot, engine::Vector3 goalPosition, float time,
                                                 const engine::Curve& curve);
    static TransitionPtr RotateAroundOwnAxis(engine::Node* node, engine::Quaternion goal, float time,
                                             const engine::Curve& curve);
    static TransitionPtr ShiftLens(engine::Camera& camera, engine::Vector2 target, float time,
                                   const engine::Curve& curve);

    // In one step, also when it is stopped.
    static TransitionPtr HideObjects(ModelObjectList objects, Callback onFinished = nullptr);
    static TransitionPtr ShowObjects(ModelObjectList objects, Callback onFinished = nullptr);
};

}  // namespace atlas
