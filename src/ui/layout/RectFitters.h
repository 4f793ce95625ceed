// Components that keep a size, a scale or a collider in step with another rect or with the screen.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/RectTransform.h"

namespace engine {
class BoxCollider;
}

namespace atlas {

class MultipleStatesUIAnimator;

class FitColliderToRect : public engine::Component {
public:
    void OnUpdate() override;
    BOOST_DESCRIBE_CLASS(FitColliderToRect, (engine::Component), (), (), (_targetRect, _collider))

private:
    engine::Ref<engine::RectTransform> _targetRect;
    engine::Ref<engine::BoxCollider> _collider;
};

// As high as the target reaches above its anchor.
class FitToTargetRectHeight : public engine::Component {
public:
    void OnUpdate() override;
    BOOST_DESCRIBE_CLASS(FitToTargetRectHeight, (engine::Component), (), (), (_target))

private:
    engine::Ref<engine::RectTransform> _target;
};

// As wide as its content, but for the room that the screen keeps free beside its parent: the rest of it scrolls.
class AsWideAsContent : public engine::Component {
public:
    void OnLateUpdate() override;
    BOOST_DESCRIBE_CLASS(AsWideAsContent, (engine::Component), (), (), (_content, _keptFree))

private:
    engine::Ref<engine::RectTransform> _content;
    float _keptFree = 0;
};

// Fills the canvas in one direction with a rect of fixed size, by scaling.
class ScaleWithScreenSize : public engine::Component {
public:
    void OnUpdate() override;
    BOOST_DESCRIBE_CLASS(ScaleWithScreenSize, (engine::Component), (), (), (_targetRect))

private:
    engine::Ref<engine::RectTransform> _targetRect;
};

// Makes a panel as high as the screen leaves room, and its animator's positions with it.
class ScaleUIRect : public engine::Component {
public:
    void OnCreated() override;
    BOOST_DESCRIBE_CLASS(ScaleUIRect, (engine::Component), (), (),
                         (_target, _animator, _heightOffset, _changeAnchorPosition))

private:
    void Fit();

    engine::Ref<engine::RectTransform> _target;  // without one, the own rect
    engine::Ref<MultipleStatesUIAnimator> _animator;
    float _heightOffset = 0;
    bool _changeAnchorPosition = true;
};

}  // namespace atlas
