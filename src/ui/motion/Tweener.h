// Moves, turns and scales nodes smoothly. One call starts a tweener, which takes itself away at its end:
//
//     AnchorTo(*rect, {0, -120})->completedEvent.Add(this, [this](EasingControl&) { ... });
#pragma once

#include "engine/base/Maths.h"
#include "ui/motion/EasingControl.h"

namespace engine {
class RectTransform;
}

namespace atlas {

class Tweener : public EasingControl {
public:
    static constexpr float DefaultDuration = 1;  // seconds
    static constexpr EasingEquations DefaultEquation = EasingEquations::EaseInOutQuad;

    bool destroyOnComplete = true;

    BOOST_DESCRIBE_CLASS(Tweener, (EasingControl), (destroyOnComplete), (), ())

protected:
    Tweener();
    void OnComplete() override;
};

class Vector3Tweener : public Tweener {
public:
    // What of a node is moved.
    enum class Property { Position, LocalPosition, LocalEuler, Scale, AnchoredPosition };
    BOOST_DESCRIBE_NESTED_ENUM(Property, Position, LocalPosition, LocalEuler, Scale, AnchoredPosition)

    // From its present value, at once.
    static Tweener* Start(engine::Node* node, Property property, engine::Vector3 end, float duration = DefaultDuration,
                          EasingEquations equation = DefaultEquation);

    Property property = Property::LocalPosition;
    engine::Vector3 startTweenValue{0};
    engine::Vector3 endTweenValue{0};
    engine::Vector3 currentTweenValue{0};

    BOOST_DESCRIBE_CLASS(Vector3Tweener, (Tweener), (property, startTweenValue, endTweenValue), (), ())

protected:
    void OnUpdated() override;
};

Tweener* AnchorTo(engine::RectTransform& rect, engine::Vector2 position, float duration = Tweener::DefaultDuration,
                  EasingEquations equation = Tweener::DefaultEquation);
Tweener* MoveTo(engine::Node& node, engine::Vector3 position, float duration = Tweener::DefaultDuration,
                EasingEquations equation = Tweener::DefaultEquation);
Tweener* MoveToLocal(engine::Node& node, engine::Vector3 position, float duration = Tweener::DefaultDuration,
                     EasingEquations equation = Tweener::DefaultEquation);
Tweener* ScaleTo(engine::Node& node, engine::Vector3 scale, float duration = Tweener::DefaultDuration,
                 EasingEquations equation = Tweener::DefaultEquation);
// Each angle goes its own way: from 350 to 10 degrees it turns through 180.
Tweener* RotateToLocal(engine::Node& node, engine::Vector3 euler, float duration = Tweener::DefaultDuration,
                       EasingEquations equation = Tweener::DefaultEquation);

}  // namespace atlas
