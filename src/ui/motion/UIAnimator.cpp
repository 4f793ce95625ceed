#include "ui/motion/UIAnimator.h"

#include "engine/app/Clock.h"
#include "engine/base/Curve.h"
#include "engine/base/Log.h"
#include "engine/ui/RectTransform.h"

namespace atlas {

using engine::Vector2;

REGISTER_CLASS(UIAnimator);

// The scene's own; else quick at first, then it settles.
static const engine::Curve& PanelCurve() {
    static const engine::Curve plain({{0, 0, 0, 3}, {1, 1, 0, 0}});
    const auto& ofScene = GlobalState::GetServices().panelCurve;
    const engine::Curve* curve = ofScene ? ofScene() : nullptr;
    return curve ? *curve : plain;
}

// --- positions ---

// How far it is from the shown to the hidden place, for a slide along either axis.
Vector2 UIAnimator::WayOut() const {
    const Vector2 size = Rect().Size();
    if (!_leavesCanvas || !_relocateAtStart) return size;
    // The lower left corner of the shown panel, from that of the canvas.
    Vector2 corner = GetShowEndPosition() - Rect().AnchoredPosition();
    const engine::Node* node = GetNode();
    for (; node->Parent() && node->Parent()->Rect(); node = node->Parent())
        corner += node->Rect()->AnchorMin() * node->Parent()->Rect()->Size() + node->Rect()->OffsetMin();
    const Vector2 canvas = node->Rect()->Size();
    // A card of the left side that an upright screen has put to the right does not cross the screen.
    if (_showDirection == AnimatorDirection::LeftRight && corner.x > canvas.x / 2) return corner - canvas;
    const bool comesFromLowEdge =
        _showDirection == AnimatorDirection::BottomUp || _showDirection == AnimatorDirection::LeftRight;
    return comesFromLowEdge ? corner + size : canvas - corner;
}

Vector2 UIAnimator::CalculateDeltaVector() const {
    const Vector2 size = WayOut();
    switch (_showDirection) {
        case AnimatorDirection::TopDown:
            return {0, -size.y};
        case AnimatorDirection::BottomUp:
            return {0, size.y};
        case AnimatorDirection::LeftRight:
            return {size.x, 0};
        case AnimatorDirection::RightLeft:
            return {-size.x, 0};
        case AnimatorDirection::Unknown:
            break;
    }
    engine::LogError("Unknown direction", GetNode());
    return Vector2(0);
}

// The shown position is the one that holds when the panel's size changes.
Vector2 UIAnimator::GetShowEndPosition() const {
    if (!_shownPosition) {
        const bool isThere = _isCurrentlyShown || _relocateAtStart;
        _shownPosition = Rect().AnchoredPosition() + (isThere ? Vector2(0) : CalculateDeltaVector());
    }
    return *_shownPosition;
}

Vector2 UIAnimator::GetHideEndPosition() const { return GetShowEndPosition() - CalculateDeltaVector(); }

Vector2 UIAnimator::EndPosition() const { return _move == Move::Showing ? GetShowEndPosition() : GetHideEndPosition(); }

void UIAnimator::OnCreated() {
    constexpr float LayoutTime = 0.05f;
    GlobalState::OnResolutionChange().Add(this, [this](const DeltaResolution&) {
        Delay(LayoutTime, [this] {
            if (!IsMoving()) Recalculate();
        });
    });
    _progress = _isCurrentlyShown ? 1.0f : 0.0f;
    if (_relocateAtStart && !_isCurrentlyShown) Rect().SetAnchoredPosition(GetHideEndPosition());
}

// A shown panel stands right, wherever its neighbours have pushed it; a hidden one may have grown into view. One that
// moves finds its place at the end.
void UIAnimator::Recalculate() {
    engine::LogInfo([this] { return "Calculate startup position change: " + GetNode()->Name(); });
    if (_isCurrentlyShown)
        _shownPosition = Rect().AnchoredPosition();
    else
        Rect().SetAnchoredPosition(GetHideEndPosition());
}

// --- moves ---

bool UIAnimator::Show(Callback onFinished) {
    if (_move == Move::Showing || (_isCurrentlyShown && _move != Move::Hiding)) {
        engine::LogWarning("trying to show uianimator even if it is shown: " + GetNode()->Name());
        return false;
    }
    GetNode()->SetActive(true);
    Start(Move::Showing, _animationTime * (1 - _progress), std::move(onFinished));
    return true;
}

bool UIAnimator::Hide(Callback onFinished) {
    if (_move == Move::Hiding || (!_isCurrentlyShown && _move != Move::Showing)) {
        engine::LogWarning("trying to hide uianimator even if it is hidden: " + GetNode()->Name());
        return false;
    }
    Start(Move::Hiding, _animationTime * _progress, std::move(onFinished));
    return true;
}

void UIAnimator::FinishMove() {
    if (IsMoving()) Start(_move, 0, std::move(_onFinished));
}

void UIAnimator::Start(Move move, float seconds, Callback onFinished) {
    _slide.Stop();
    _move = move;
    _onFinished = std::move(onFinished);
    if (seconds > 0 && IsActiveAndEnabled())
        _slide = StartRoutine(Slide(seconds));
    else if (const Callback callback = Arrive())
        callback();
}

engine::Routine UIAnimator::Slide(float seconds) {
    const Vector2 from = Rect().AnchoredPosition();
    const float progressBefore = _progress;
    const float progressAfter = _move == Move::Showing ? 1.0f : 0.0f;
    for (float time = 0; time < seconds; time += engine::Clock::SmoothFrameTime()) {
        const float part = time / seconds;
        MoveTo(engine::Lerp(from, EndPosition(), PanelCurve().Evaluate(part)));
        _progress = engine::Lerp(progressBefore, progressAfter, part);
        co_await engine::NextFrame();
    }
    if (const Callback callback = Arrive()) callback();
}

void UIAnimator::MoveTo(Vector2 position) {
    const Vector2 movement = position - Rect().AnchoredPosition();
    Rect().SetAnchoredPosition(position);
    (_move == Move::Showing ? OnAnimatingOpening : OnAnimatingClosing).Raise(movement);
}

UIAnimator::Callback UIAnimator::Arrive() {
    MoveTo(EndPosition());
    _isCurrentlyShown = _move == Move::Showing;
    _progress = _isCurrentlyShown ? 1.0f : 0.0f;
    _move = Move::None;
    Callback callback = std::exchange(_onFinished, nullptr);
    if (!_isCurrentlyShown && DeactivateOnHide) GetNode()->SetActive(false);
    return callback;
}

// What nobody sees move has arrived. The call back waits for a later frame, because half of the scene may just be
// going.
void UIAnimator::OnDisabled() {
    if (!IsMoving()) return;
    if (Callback callback = Arrive()) Delay(0, std::move(callback));
}

}  // namespace atlas
