/*
 * Keeps rects, a collider and a panel's animator in step with sizes that change elsewhere.
 * ScaleUIRect fits when it is created and then at each change of resolution; the other components
 * look at their source again in every frame's update or late update.
 */
#include "ui/layout/RectFitters.h"

#include "common/GlobalState.h"
#include "engine/rays/BoxCollider.h"
#include "engine/ui/Canvas.h"
#include "ui/motion/MultipleStatesUIAnimator.h"
#include "ui/panels/PanelOfLayout.h"

namespace atlas {

using engine::Vector2;

REGISTER_CLASS(FitColliderToRect);
REGISTER_CLASS(FitToTargetRectHeight);
REGISTER_CLASS(AsWideAsContent);
REGISTER_CLASS(ScaleWithScreenSize);
REGISTER_CLASS(ScaleUIRect);

void FitColliderToRect::OnUpdate() {
    if (!_targetRect || !_collider) return;
    const Vector2 size = glm::abs(_targetRect->Size());
    if (Vector2(_collider->Size()) != size) _collider->SetSize({size, 1});
}

void FitToTargetRectHeight::OnUpdate() {
    if (!_target) return;
    engine::RectTransform& rect = *GetNode()->Rect();
    // A target 200 high at y -50 gives 250.
    const float height = _target->SizeDelta().y - _target->AnchoredPosition().y;
    if (rect.SizeDelta().y != height) rect.SetSizeDelta({rect.SizeDelta().x, height});
}

void AsWideAsContent::OnLateUpdate() {
    const engine::Canvas* canvas = MainCanvas();
    if (!canvas || !_content) return;
    engine::RectTransform& rect = *GetNode()->Rect();
    // What the parent holds besides this rect. With a canvas of 1000, 100 kept free and 100 of
    // siblings, a content of 900 is cut to 800.
    const float siblings = GetNode()->Parent()->Rect()->Width() - rect.Width();
    const float room = canvas->GetNode()->Rect()->Width() - _keptFree - siblings;
    // The inner maximum keeps the upper bound from falling below 0, which std::clamp does not
    // allow.
    const float width = std::clamp(_content->Width(), 0.0f, std::max(room, 0.0f));
    if (rect.Width() != width) rect.SetWidth(width);
}

void ScaleWithScreenSize::OnUpdate() {
    const engine::Canvas* canvas = MainCanvas();
    if (!canvas || !_targetRect) return;
    const Vector2 screen = canvas->GetNode()->Rect()->Size();
    const Vector2 factors = screen / _targetRect->Size();
    // The canvas's shorter side decides: at 1600 by 900 a target of 800 by 600 is scaled by 900 /
    // 600 = 1.5.
    GetNode()->SetLocalScale(engine::Vector3(screen.x > screen.y ? factors.y : factors.x));
}

void ScaleUIRect::OnCreated() {
    if (!_target) _target = GetNode()->Rect();
    if (!_animator) _animator = Get<MultipleStatesUIAnimator>();
    GlobalState::OnResolutionChange().Add(this, [this](const DeltaResolution&) { Fit(); });
    Fit();
}

void ScaleUIRect::Fit() {
    const engine::Canvas* canvas = MainCanvas();
    if (!canvas || canvas->GetNode()->ChildCount() == 0) return;
    const float room = canvas->GetNode()->Child(0)->Rect()->Height();
    const float height = room - _heightOffset;
    _target->SetSizeDelta({_target->SizeDelta().x, height});
    const Vector2 position = _target->AnchoredPosition();
    // The position follows the new height and keeps its sign: -650 becomes -700 at a height of
    // 700. One at 0 stays.
    if (_changeAnchorPosition && !engine::Approximately(position.y, 0))
        _target->SetAnchoredPosition({position.x, std::copysign(height, position.y)});
    if (!_animator) return;
    const Vector2 closed = _animator->GetClosePosition(), open = _animator->GetOpen1Position();
    _animator->SetClosePosition({closed.x, room});
    // The distance between the two positions is kept: closed 900 and open 100 become 1200 and 400
    // in a room of 1200.
    _animator->SetOpen1Position({open.x, room - (closed.y - open.y)});
}

}  // namespace atlas
