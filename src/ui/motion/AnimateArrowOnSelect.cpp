/*
 * Each frame asks a shared service whether the named structure is selected, moves two clocks
 * accordingly, and sets the arrow's place and scale from them. Both are worked out from the pose
 * that OnStart read, so nothing adds up over the frames.
 */
#include "ui/motion/AnimateArrowOnSelect.h"

#include "common/GlobalState.h"
#include "engine/app/Clock.h"

namespace atlas {

REGISTER_CLASS(AnimateArrowOnSelect);

void AnimateArrowOnSelect::SetMotion(engine::Curve swing, float length, float largestScale) {
    _offsetCurve = std::move(swing);
    _offsetScale = length;
    _selectedScale = largestScale;
    _offsetSpeed = 1;
}

void AnimateArrowOnSelect::OnStart() {
    if (!_targetToAnimate) _targetToAnimate = GetNode()->ChildCount() > 0 ? GetNode()->Child(0) : GetNode();
    if (_modelName.empty()) _modelName = GetNode()->Name();
    _initialPos = _targetToAnimate->LocalPosition();
    _initialScale = _targetToAnimate->LocalScale().x;
}

void AnimateArrowOnSelect::OnUpdate() {
    const auto& test = GlobalState::GetServices().isStructureSelected;
    const std::optional<bool> isSelected = test ? test(_modelName) : std::nullopt;
    // No test, or no answer from it, leaves the arrow and its clocks as they are.
    if (!isSelected || !_targetToAnimate) return;
    RunClocks(*isSelected);
    const float scale = _initialScale * engine::Lerp(1, _selectedScale, _scaleTime);
    _targetToAnimate->SetLocalScale(engine::Vector3(scale));
    // The arrow's own right, turned into its parent's space, where the local position counts.
    const engine::Vector3 right = _targetToAnimate->LocalRotation() * engine::Right;
    _targetToAnimate->SetLocalPosition(_initialPos - right * (_offsetCurve.Evaluate(_offsetTime) * _offsetScale));
}

void AnimateArrowOnSelect::RunClocks(bool isSelected) {
    const float time = engine::Clock::FrameTime();
    // While selected the cycle wraps, as from 0.95 by 0.1 to 0.05; afterwards it runs back to 0
    // and rests.
    _offsetTime = isSelected ? std::fmod(_offsetTime + time * _offsetSpeed, 1.0f)
                             : engine::MoveTowards(_offsetTime, 0, time * _offsetSpeed);
    _scaleTime = engine::MoveTowards(_scaleTime, isSelected ? 1.0f : 0.0f, time * _scaleSpeed);
}

}  // namespace atlas
