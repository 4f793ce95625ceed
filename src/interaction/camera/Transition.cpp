/*
 * Builds transitions out of three parts: a step that sets the pose for a share of the time, a
 * callback that sets the exact goal at the end, and an arrival that tells the goal beforehand. The
 * start is read when the transition is made, so one that is made early and run late still begins
 * from the older pose. Showing and hiding have nothing to do in their step and do their work in
 * the finalizing callback.
 */
#include "interaction/camera/Transition.h"

#include "body/looks/ModelObjectMaterialSetter.h"
#include "common/Utils3D.h"
#include "engine/render/Camera.h"
#include "engine/scene/Node.h"
#include "interaction/camera/Sheet.h"

namespace atlas {

using engine::Clamp01;
using engine::Curve;
using engine::Node;
using engine::Quaternion;
using engine::Ref;
using engine::Vector3;

namespace {

// A node that is gone is left alone.
template <class Change>
auto WithNode(Node* node, Change change) {
    // Mutable, as a change may keep something from call to call: the turn about a pivot remembers
    // the rotation it has applied last.
    return [node = Ref<Node>(node), change = std::move(change)](auto... arguments) mutable {
        if (node) change(*node, arguments...);
    };
}

TransitionPtr ChangeDisplay(ModelObjectList objects, SelectionType type, Transition::Callback onFinished) {
    auto transition = std::make_shared<Transition>([](float) {}, 0.0f);
    transition->ignoreBodyMovementBlocking = true;
    // This callback also runs when the transition is stopped, which the finishing one does not, so
    // the objects get their new display either way. The caller's callback comes last and finds
    // them changed.
    transition->OnTransitionFinalized = [=, objects = std::move(objects), onFinished = std::move(onFinished)] {
        for (const ModelObjectPtr& object : objects)
            object->SetSelectionType(ModelObjectMaterialSetter::Instance(), type);
        if (onFinished) onFinished();
    };
    return transition;
}

}  // namespace

TransitionPtr Transition::MoveToPosition(Node* node, Vector3 target, float time, const Curve& curve) {
    const Vector3 start = node->Position();
    auto transition = std::make_shared<Transition>(
        WithNode(node,
                 [=](Node& moved, float t) {
                     // The time is clamped because the last t may be above 1. The value of the
                     // curve is not, so a curve that rises above 1 carries the node past the
                     // target for a while.
                     moved.SetPosition(engine::LerpUnclamped(start, target, curve.Evaluate(Clamp01(t))));
                 }),
        time);
    // Sets the target itself, whatever value the curve ends with.
    transition->OnTransitionFinished = WithNode(node, [=](Node& moved) { moved.SetPosition(target); });
    transition->Arrival = {.node = node, .position = target};
    return transition;
}

TransitionPtr Transition::RotateAroundPivot(Node* node, Vector3 pivot, Quaternion goal, float time) {
    const Quaternion start = node->Rotation();
    // The whole turn leads from start to goal, and this is where it alone brings the node.
    const Vector3 end = Utils3D::RotateAroundPivot(node->Position(), pivot, goal * glm::inverse(start));
    // Turn by turn, so that the node may move at the same time.
    auto step = [=, applied = start](Node& turned, float t) mutable {
        const Quaternion rotation = engine::Slerp(start, goal, t);
        // Only what has been added since the last step is turned. On a way from 0 to 90 degrees, a
        // step from t = 0.5 to 0.6 turns the node from 45 to 54 degrees, so its position goes 9
        // degrees about the pivot.
        const Quaternion turn = rotation * glm::inverse(std::exchange(applied, rotation));
        turned.SetPosition(Utils3D::RotateAroundPivot(turned.Position(), pivot, turn));
        turned.SetRotation(rotation);
    };
    auto transition = std::make_shared<Transition>(WithNode(node, std::move(step)), time);
    // The position is left as it is, since it may hold the share of another move.
    transition->OnTransitionFinished = WithNode(node, [=](Node& turned) { turned.SetRotation(goal); });
    transition->Arrival = {.node = node, .position = end, .rotation = goal};
    return transition;
}

TransitionPtr Transition::RotateAndMoveToPosition(Node* node, Quaternion goalRotation, Vector3 pivot,
                                                  Vector3 goalPosition, float time, const Curve& curve) {
    const Vector3 startPosition = node->Position();
    const Quaternion start = node->Rotation();
    // From where the turn alone would have brought it.
    const auto step = [=](Node& moved, float t) {
        // The rotation goes evenly with the time, and the curve shapes only the way from the
        // turned position to the goal. Where the curve gives 0 the node is on its circle about the
        // pivot, and where it gives 1 it is at the goal.
        const Quaternion rotation = engine::Slerp(start, goalRotation, t);
        const Vector3 turned = Utils3D::RotateAroundPivot(startPosition, pivot, rotation * glm::inverse(start));
        // Set from the start pose and not added to the present one, so a move of the same node
        // that runs beside this one would be overwritten.
        moved.SetPosition(engine::LerpUnclamped(turned, goalPosition, curve.Evaluate(Clamp01(t))));
        moved.SetRotation(rotation);
    };
    auto transition = std::make_shared<Transition>(WithNode(node, step), time);
    transition->OnTransitionFinished = WithNode(node, [=](Node& moved) {
        moved.SetPosition(goalPosition);
        moved.SetRotation(goalRotation);
    });
    transition->Arrival = {.node = node, .position = goalPosition, .rotation = goalRotation};
    return transition;
}

TransitionPtr Transition::RotateAroundOwnAxis(Node* node, Quaternion goal, float time, const Curve& curve) {
    const Quaternion start = node->Rotation();
    auto transition = std::make_shared<Transition>(
        WithNode(node, [=](Node& turned,
                           float t) { turned.SetRotation(engine::Slerp(start, goal, curve.Evaluate(Clamp01(t)))); }),
        time);
    transition->OnTransitionFinished = WithNode(node, [=](Node& turned) { turned.SetRotation(goal); });
    // The position stays empty, as this move leaves it alone.
    transition->Arrival = {.node = node, .rotation = goal};
    return transition;
}

TransitionPtr Transition::ShiftLens(engine::Camera& camera, engine::Vector2 target, float time, const Curve& curve) {
    // Starts from the shift on the flat sheet and not from that of the lens, which also depends on
    // where the sheet lies. The camera that is passed in serves only to name the node in the
    // arrival.
    const auto shift = [start = Sheet::LensShift(), target](float share) {
        Sheet::SetLensShift(glm::mix(start, target, share));
    };
    auto transition = std::make_shared<Transition>([=](float t) { shift(curve.Evaluate(Clamp01(t))); }, time);
    transition->OnTransitionFinished = [=] { shift(1); };
    transition->Arrival = {.node = camera.GetNode(), .lensShift = target};
    return transition;
}

TransitionPtr Transition::HideObjects(ModelObjectList objects, Callback onFinished) {
    return ChangeDisplay(std::move(objects), SelectionType::Hide, std::move(onFinished));
}

TransitionPtr Transition::ShowObjects(ModelObjectList objects, Callback onFinished) {
    return ChangeDisplay(std::move(objects), SelectionType::Default, std::move(onFinished));
}

}  // namespace atlas
