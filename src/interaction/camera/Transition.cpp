#include "interaction/camera/Transition.h"

#include "body/looks/ModelObjectMaterialSetter.h"
#include "common/Utils3D.h"
#include "engine/scene/Node.h"

namespace atlas {

using engine::Clamp01;
using engine::Curve;
using engine::Node;
using engine::Quaternion;
using engine::Ref;
using engine::Vector3;

namespace {

// Turns a node about a point of the world, from one rotation to another.
class TurnAboutPivot {
public:
    TurnAboutPivot(const Node& node, Vector3 pivot, Quaternion goal)
        : _pivot(pivot), _start(node.Rotation()), _goal(goal), _applied(_start) {}

    void Apply(Node& node, float t) {
        const Quaternion rotation = engine::Slerp(_start, _goal, t);
        const Quaternion turn = rotation * glm::inverse(std::exchange(_applied, rotation));
        node.SetPosition(Utils3D::RotateAroundPivot(node.Position(), _pivot, turn));
        node.SetRotation(rotation);
    }
    void MovePivot(Vector3 movement) { _pivot += movement; }

private:
    Vector3 _pivot;
    Quaternion _start;
    Quaternion _goal;
    Quaternion _applied;
};

// A node that is gone is left alone.
template <class Change>
auto WithNode(Node* node, Change change) {
    return [node = Ref<Node>(node), change = std::move(change)](auto... arguments) mutable {
        if (node) change(*node, arguments...);
    };
}

TransitionPtr ChangeDisplay(ModelObjectList objects, SelectionType type, Transition::Callback onFinished) {
    auto transition = std::make_shared<Transition>([](float) {}, 0.0f);
    transition->ignoreBodyMovementBlocking = true;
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
                     moved.SetPosition(engine::LerpUnclamped(start, target, curve.Evaluate(Clamp01(t))));
                 }),
        time);
    transition->OnTransitionFinished = WithNode(node, [=](Node& moved) { moved.SetPosition(target); });
    return transition;
}

TransitionPtr Transition::RotateAroundPivot(Node* node, Vector3 pivot, Quaternion goal, float time) {
    auto transition = std::make_shared<Transition>(
        WithNode(node, [turn = TurnAboutPivot(*node, pivot, goal)](Node& turned, float t) mutable { turn.Apply(turned, t); }),
        time);
    transition->OnTransitionFinished = WithNode(node, [=](Node& turned) { turned.SetRotation(goal); });
    return transition;
}

TransitionPtr Transition::RotateAndMoveToPosition(Node* node, Quaternion goalRotation, Vector3 pivot,
                                                  Vector3 goalPosition, float time, const Curve& curve) {
    auto transition = std::make_shared<Transition>(
        WithNode(node,
                 [=, turn = TurnAboutPivot(*node, pivot, goalRotation)](Node& moved, float t) mutable {
                     turn.Apply(moved, t);
                     // From where the turn has brought it; the pivot comes along.
                     const Vector3 from = moved.Position();
                     const Vector3 to = engine::LerpUnclamped(from, goalPosition, curve.Evaluate(Clamp01(t)));
                     turn.MovePivot(to - from);
                     moved.SetPosition(to);
                 }),
        time);
    transition->OnTransitionFinished = WithNode(node, [=](Node& moved) {
        moved.SetPosition(goalPosition);
        moved.SetRotation(goalRotation);
    });
    return transition;
}

TransitionPtr Transition::RotateAroundOwnAxis(Node* node, Quaternion goal, float time, const Curve& curve) {
    const Quaternion start = node->Rotation();
    auto transition = std::make_shared<Transition>(
        WithNode(node,
                 [=](Node& turned, float t) {
                     turned.SetRotation(engine::Slerp(start, goal, curve.Evaluate(Clamp01(t))));
                 }),
        time);
    transition->OnTransitionFinished = WithNode(node, [=](Node& turned) { turned.SetRotation(goal); });
    return transition;
}

TransitionPtr Transition::HideObjects(ModelObjectList objects, Callback onFinished) {
    return ChangeDisplay(std::move(objects), SelectionType::Hide, std::move(onFinished));
}

TransitionPtr Transition::ShowObjects(ModelObjectList objects, Callback onFinished) {
    return ChangeDisplay(std::move(objects), SelectionType::Default, std::move(onFinished));
}

}  // namespace atlas
