/*
 * Animates one Vector3 property of a node with a component that is added for the purpose. Start
 * reads the present value, fills in the fields and plays; from then on each OnUpdated blends start
 * and end by currentValue() and writes the result to the node. The free functions only choose the
 * property. With destroyOnComplete set the component destroys itself at the end, so the returned
 * pointer must not be relied on after that.
 */
#include "ui/motion/Tweener.h"

#include "engine/ui/RectTransform.h"

namespace atlas {

using engine::Node;
using engine::Vector2;
using engine::Vector3;

REGISTER_CLASS(Vector3Tweener);

Tweener::Tweener() { equation = DefaultEquation; }

void Tweener::OnComplete() {
    EasingControl::OnComplete();
    if (destroyOnComplete) Destroy();
}

namespace {

// The value of Property is the index into the table below, so a new property needs its pair at the
// same place as in the enum.
struct Access {
    Vector3 (*get)(const Node& node);
    void (*set)(Node& node, Vector3 value);
};

// By Vector3Tweener::Property.
constexpr Access accesses[] = {
    {[](const Node& node) { return node.Position(); }, [](Node& node, Vector3 value) { node.SetPosition(value); }},
    {[](const Node& node) { return node.LocalPosition(); },
     [](Node& node, Vector3 value) { node.SetLocalPosition(value); }},
    {[](const Node& node) { return node.LocalEuler(); }, [](Node& node, Vector3 value) { node.SetLocalEuler(value); }},
    {[](const Node& node) { return node.LocalScale(); }, [](Node& node, Vector3 value) { node.SetLocalScale(value); }},
    {[](const Node& node) { return Vector3(node.Rect()->AnchoredPosition(), 0); },
     [](Node& node, Vector3 value) { node.Rect()->SetAnchoredPosition(Vector2(value)); }},
};

}  // namespace

Tweener* Vector3Tweener::Start(Node* node, Property property, Vector3 end, float duration, EasingEquations equation) {
    // A new component each time, so several properties of a node can be tweened together. A
    // tweener that already runs on the same property is not stopped here.
    auto* tweener = node->Add<Vector3Tweener>();
    tweener->property = property;
    tweener->startTweenValue = accesses[static_cast<int>(property)].get(*node);
    tweener->endTweenValue = end;
    tweener->duration = duration;
    tweener->equation = equation;
    tweener->Play();
    return tweener;
}

void Vector3Tweener::OnUpdated() {
    // Unclamped, so that a value outside 0 to 1 goes past the ends: from 0 to 100, 1.1 gives 110.
    currentTweenValue = engine::LerpUnclamped(startTweenValue, endTweenValue, currentValue());
    EasingControl::OnUpdated();
    accesses[static_cast<int>(property)].set(*GetNode(), currentTweenValue);
}

// --- in one call ---

using Property = Vector3Tweener::Property;

Tweener* AnchorTo(engine::RectTransform& rect, Vector2 position, float duration, EasingEquations equation) {
    return Vector3Tweener::Start(rect.GetNode(), Property::AnchoredPosition, Vector3(position, 0), duration, equation);
}
Tweener* MoveTo(Node& node, Vector3 position, float duration, EasingEquations equation) {
    return Vector3Tweener::Start(&node, Property::Position, position, duration, equation);
}
Tweener* MoveToLocal(Node& node, Vector3 position, float duration, EasingEquations equation) {
    return Vector3Tweener::Start(&node, Property::LocalPosition, position, duration, equation);
}
Tweener* ScaleTo(Node& node, Vector3 scale, float duration, EasingEquations equation) {
    return Vector3Tweener::Start(&node, Property::Scale, scale, duration, equation);
}
Tweener* RotateToLocal(Node& node, Vector3 euler, float duration, EasingEquations equation) {
    return Vector3Tweener::Start(&node, Property::LocalEuler, euler, duration, equation);
}

}  // namespace atlas
