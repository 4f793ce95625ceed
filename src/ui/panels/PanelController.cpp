/*
 * Runs a panel's moves by number: BeginMove takes a new number, the input block and the callback,
 * OnBeginShow or OnClosePanel starts the animation, and the closure from EndOfMove leads through
 * OnAnimationShowFinished or OnAnimationHideFinished to FinishMove. The number in _move decides
 * which end still counts, so an animation that reports late or twice is ignored. BeginMove has to
 * run before EndOfMove, which copies the number. With nothing to animate, the whole path runs
 * inside ShowPanel or ClosePanel.
 */
#include "ui/panels/PanelController.h"

#include <stdexcept>

#include "engine/ui/Animator.h"
#include "engine/ui/Canvas.h"
#include "ui/layout/UIUtils.h"
#include "ui/motion/UIAnimator.h"

namespace atlas {

REGISTER_CLASS(PanelController);

namespace {
constexpr std::string_view Displayed = "isDisplayed";
}

atlas::UIAnimator* PanelController::UIAnimator() const {
    if (!_uiAnimator) _uiAnimator = GetNode()->Get<atlas::UIAnimator>();
    return _uiAnimator;
}

engine::Animator* PanelController::Animator() const { return GetNode()->Get<engine::Animator>(); }

bool PanelController::HasUIAnimator() const { return UIAnimator() && UIAnimator()->Enabled(); }
bool PanelController::HasAnimator() const { return Animator() && Animator()->HasClips(); }

// With the engine's Animator the answer is the flag that Animate sets, so it turns when a move
// begins, not when it ends. With neither animator, an active node counts as shown.
bool PanelController::IsShown() const {
    if (!GetNode()->ActiveSelf()) return false;
    if (HasUIAnimator()) return UIAnimator()->IsShown();
    return !HasAnimator() || Animator()->GetBool(Displayed);
}

engine::Vector2 PanelController::UISize() const {
    if (!UIUtils::GetTopmostCanvas(this))
        throw std::runtime_error("Can not find canvas for panelController: " + GetNode()->Name());
    return GetNode()->Rect()->Size();
}

// --- moves ---

// Somebody may have switched the node off on the way.
bool PanelController::IsInTransitToShow() const { return _transit == Transit::Showing && GetNode()->ActiveSelf(); }

void PanelController::BeginMove(Transit transit, Callback onFinished) {
    _transit = transit;
    ++_move;
    _block = InputBlock("", GetNode());  // gives back that of an abandoned move
    OnShowFinished = transit == Transit::Showing ? std::move(onFinished) : nullptr;
    OnHideFinished = transit == Transit::Hiding ? std::move(onFinished) : nullptr;
}

PanelController::Callback PanelController::EndOfMove() {
    return [this, move = _move] {
        if (move != _move) return;
        _transit == Transit::Hiding ? OnAnimationHideFinished() : OnAnimationShowFinished();
    };
}

// The state is reset and the field emptied before the callback runs, so the callback may start the
// next move and fill the same field again.
void PanelController::FinishMove(Callback& onFinished) {
    _transit = Transit::None;
    ++_move;
    _block.Release();
    if (const Callback callback = std::exchange(onFinished, nullptr)) callback();
}

// What nobody sees move has arrived. In a later frame, because half of the scene may just be going.
void PanelController::OnDisabled() {
    _block.Release();
    if (_transit != Transit::None) Delay(0, EndOfMove());
}

bool PanelController::ShowPanel(Callback onFinish) {
    // A panel on its way out may still count as shown; the test for hiding lets it be turned
    // round.
    if ((IsShown() && !IsInTransitToHide()) || IsInTransitToShow()) return false;
    BeginMove(Transit::Showing, onFinish);
    OnBeginShow(onFinish);
    return true;
}

bool PanelController::ClosePanel(Callback onFinished) {
    if ((!IsShown() && !IsInTransitToShow()) || IsInTransitToHide()) return false;
    BeginMove(Transit::Hiding, onFinished);
    OnClosePanel(onFinished);
    return true;
}

void PanelController::OnBeginShow(const Callback&) {
    GetNode()->SetActive(true);
    const Callback end = EndOfMove();
    const bool moves = HasUIAnimator() ? UIAnimator()->Show(end) : Animate(true);
    if (!moves) end();
}

void PanelController::OnClosePanel(const Callback&) {
    const Callback end = EndOfMove();
    const bool moves = HasUIAnimator() ? UIAnimator()->Hide(end) : Animate(false);
    if (!moves) end();
}

bool PanelController::Animate(bool displayed) {
    if (!HasAnimator()) return false;
    Animator()->SetEnabled(true);
    Animator()->SetBool(Displayed, displayed);
    // False makes the caller end the move itself, since no routine has been started to do it.
    if (!Animator()->IsPlaying()) return false;
    StartRoutine(AwaitAnimator(EndOfMove()));
    return true;
}

engine::Routine PanelController::AwaitAnimator(Callback end) {
    co_await engine::Until([this] { return !Animator() || !Animator()->IsPlaying(); });
    end();
}

void PanelController::OnAnimationShowFinished() {
    // Comes before FinishMove, whose callback may close the panel and need the Animator enabled.
    if (!HasUIAnimator() && HasAnimator()) Animator()->SetEnabled(false);
    FinishMove(OnShowFinished);
}

void PanelController::OnAnimationHideFinished() {
    // Also before the callback, which may show the panel again. Should this set off OnDisabled,
    // the end queued there carries the old number and does nothing.
    if (!HasUIAnimator() || UIAnimator()->DeactivateOnHide) GetNode()->SetActive(false);
    FinishMove(OnHideFinished);
}

}  // namespace atlas
