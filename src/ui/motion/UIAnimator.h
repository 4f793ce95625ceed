// Slides the rect of its node between the place where it is shown and a hidden one, its own width or height away or
// beyond the edge of the canvas. A slide that is turned round goes on from where the panel is.
#pragma once

#include <functional>

#include "common/GlobalState.h"
#include "engine/scene/Component.h"

namespace atlas {

// The way that a panel takes when it is shown. Scene files store the numbers.
enum class AnimatorDirection { Unknown, TopDown, BottomUp, LeftRight, RightLeft };
BOOST_DESCRIBE_ENUM(AnimatorDirection, Unknown, TopDown, BottomUp, LeftRight, RightLeft)

class UIAnimator : public engine::Component {
public:
    using Callback = std::function<void()>;

    bool IsShown() const { return _isCurrentlyShown; }  // until a hide has ended
    bool IsMoving() const { return _move != Move::None; }
    bool StaysShown() const { return IsMoving() ? _move == Move::Showing : _isCurrentlyShown; }

    // False, with a warning and without a call back, when it is there already or on its way. What nobody can see
    // arrives at once.
    virtual bool Show(Callback onFinished = {});
    virtual bool Hide(Callback onFinished = {});
    void FinishMove();  // at once

    bool DeactivateOnHide = true;  // the node, at the end of a hide
    // How far the panel has moved since the last frame, for those that give way to it.
    engine::Event<engine::Vector2> OnAnimatingOpening;
    engine::Event<engine::Vector2> OnAnimatingClosing;

    // Anchored positions.
    virtual engine::Vector2 GetShowEndPosition() const;
    virtual engine::Vector2 GetHideEndPosition() const;
    // From the hidden to the shown position.
    engine::Vector2 CalculateDeltaVector() const;

    void OnCreated() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(UIAnimator, (engine::Component), (DeactivateOnHide), (),
                         (_showDirection, _isCurrentlyShown, _animationTime, _relocateAtStart, _leavesCanvas))

protected:
    enum class Move { None, Showing, Hiding };
    void Start(Move move, float seconds, Callback onFinished);
    // After a change of the screen; not while it moves.
    virtual void Recalculate();
    engine::RectTransform& Rect() const { return *GetNode()->Rect(); }
    float AnimationTime() const { return _animationTime; }

private:
    engine::Vector2 WayOut() const;
    engine::Routine Slide(float seconds);
    engine::Vector2 EndPosition() const;
    void MoveTo(engine::Vector2 position);
    // Brings the move to its end; what is left to do is to call back.
    Callback Arrive();

    AnimatorDirection _showDirection = AnimatorDirection::Unknown;
    bool _isCurrentlyShown = false;
    float _animationTime = 0.5f;    // seconds, for the whole way
    bool _relocateAtStart = false;  // authored where it is shown, though it starts hidden
    bool _leavesCanvas = false;     // hides beyond the edge of the canvas, however far; needs _relocateAtStart

    mutable std::optional<engine::Vector2> _shownPosition;
    Move _move = Move::None;
    float _progress = 0;  // in time: 0 hidden, 1 shown
    Callback _onFinished;
    engine::RoutineHandle _slide;
};

}  // namespace atlas
