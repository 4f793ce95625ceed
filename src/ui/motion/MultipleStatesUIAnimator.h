// Slides the rect of its node between two open positions and a closed one, all authored.
#pragma once

#include "ui/motion/UIAnimator.h"

namespace atlas {

// Scene files store the numbers.
enum class UIAnimationState { openState1, openState2, closed, none };
BOOST_DESCRIBE_ENUM(UIAnimationState, openState1, openState2, closed, none)

class MultipleStatesUIAnimator : public UIAnimator {
public:
    // The position that was asked for last.
    UIAnimationState CurrentState() const { return _currentState; }
    using UIAnimator::Show;
    bool Show(Callback onFinished = {}) override { return Show(UIAnimationState::openState1, std::move(onFinished)); }
    // Also from one open position to the other.
    bool Show(UIAnimationState state, Callback onFinished = {});
    bool Hide(Callback onFinished = {}) override;

    engine::Vector2 GetOpen1Position() const { return _open1AnchoredPosition; }
    engine::Vector2 GetOpen2Position() const { return _open2AnchoredPosition; }
    engine::Vector2 GetClosePosition() const { return _closeAnchoredPosition; }
    void SetOpen1Position(engine::Vector2 position) { _open1AnchoredPosition = position; }
    void SetClosePosition(engine::Vector2 position) { _closeAnchoredPosition = position; }

    engine::Vector2 GetShowEndPosition() const override;
    engine::Vector2 GetHideEndPosition() const override { return _closeAnchoredPosition; }

    BOOST_DESCRIBE_CLASS(MultipleStatesUIAnimator, (UIAnimator), (), (),
                         (_open1AnchoredPosition, _open2AnchoredPosition, _closeAnchoredPosition))

protected:
    void Recalculate() override;

private:
    UIAnimationState _currentState = UIAnimationState::closed;
    engine::Vector2 _open1AnchoredPosition{0};
    engine::Vector2 _open2AnchoredPosition{0};
    engine::Vector2 _closeAnchoredPosition{0};
};

}  // namespace atlas
