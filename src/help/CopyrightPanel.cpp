/*
 * Runs two independent movements: the right edge of the container slides to an offset chosen from
 * the state of the panels, and the message about the pointer comes into view, waits and leaves.
 * Each has its own handle, and a new run stops the one before it, so that two routines never pull
 * at the same rectangle. The edge follows the state even where there is no label or hover panel to
 * tell of.
 */
#include "help/CopyrightPanel.h"

#include "common/GlobalState.h"
#include "common/LocalizationManager.h"
#include "engine/app/Clock.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "interaction/CoveredScene.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

using engine::Clock;
using HoverState = HoverPanel::HoverState;

REGISTER_CLASS(CopyrightPanel);

void CopyrightPanel::OnStart() {
    if (!IsInLayoutInUse(*this)) return;
    FollowState(this, [this](const UIState& state) {
        // A slide under way is cut off. The next one reads its starting point from the container,
        // so the edge turns round where it is, without a jump.
        _doMove.Stop();
        _doMove = StartRoutine(DoMoveToOffset({OffsetFor(state), _container->OffsetMax().y}));
    });
    HoverPanel* hover = HoverPanel::Instance();
    if (!_hoverStatus || !hover) return;
    if (GlobalState::IsFirstTimeRun()) _doAnimateHover = StartRoutine(TellWhenBodyIsSeen());
    hover->OnHoverStateChanged.Add(this, &CopyrightPanel::OnHoverStateChanged);
}

// The pen and a shared picture put the strip away. That ends its routines, and a message would stay for good.
void CopyrightPanel::OnDisabled() { SetActive(_hoverPanel, false); }

// --- the right edge ---

float CopyrightPanel::OffsetFor(const UIState& state) const {
    // The first match wins, so the order matters when several panels are open: learning together
    // with labels gives -800 with the default values, not -500.
    if (state.GetLearningPanelState().IsOpened) return _learningOffset;
    if (state.IsLabelsPanelOpened() || state.IsPaintPanelOpened() || state.IsInsertImagePanelOpened())
        return _toolsOffset;
    if (state.IsColorizePanelOpened()) return _colorizeOffset;
    if (state.IsSharePanelOpened()) return _shareOffset;
    if (state.IsStylesPanelOpened()) return _stylesOffset;
    return state.IsBookmarksPanelOpened() ? _epostersOffset : _defaultOffset;
}

engine::Routine CopyrightPanel::DoMoveToOffset(engine::Vector2 target) {
    constexpr float Seconds = 0.25f;
    const engine::Vector2 from = _container->OffsetMax();
    if (from == target) co_return;
    const float start = Clock::TimeSinceSceneLoad();
    // The share of the way is passed / Seconds, so after 0.125 of the 0.25 seconds the edge is
    // half way. The last frame in the loop stays short of 1, which is why the target is set once
    // more after it.
    for (float passed = 0; passed < Seconds; passed = Clock::TimeSinceSceneLoad() - start) {
        _container->SetOffsetMax(engine::Lerp(from, target, passed / Seconds));
        co_await engine::NextFrame();
    }
    _container->SetOffsetMax(target);
}

// --- the message ---

void CopyrightPanel::OnHoverStateChanged(HoverState, HoverState newState) { UpdateHoverState(newState); }

void CopyrightPanel::TellOf(HoverState state) {
    // The number behind the state picks the key, so this order has to match the values of
    // HoverState.
    const std::array keys{&_hoverOnWithLabelKey, &_hoverOnKey, &_hoverOffKey};
    _hoverStatus->SetText(Localized(*keys[static_cast<std::size_t>(state)]));
}

void CopyrightPanel::UpdateHoverState(HoverState state) {
    TellOf(state);
    // A message still on its way is dropped, and the new one gets its full time to be read.
    _doAnimateHover.Stop();
    _doAnimateHover = StartRoutine(DoHoverCycle());
}

// The question for the language comes a moment after the body, and leads to the tutorial. Both cover it.
engine::Routine CopyrightPanel::TellWhenBodyIsSeen() {
    // Both waits are needed: before the question has come up the scene may be uncovered, and the
    // second wait alone would then end too early.
    co_await engine::Until([] { return UIStateManager::Instance().CurrentState().IsLanguagePanelOpen(); });
    co_await engine::Until([] { return !IsSceneCovered(); });
    // Asked only now, because the state may have changed during the waits.
    TellOf(HoverPanel::Instance()->CurrentState());
    co_await DoHoverCycle();
}

engine::Routine CopyrightPanel::DoHoverCycle() {
    constexpr float InView = 20, OutOfView = 120, SecondsToRead = 5;
    _hoverPanel->GetNode()->SetActive(true);
    co_await DoHoverAnimate(InView);
    co_await engine::Seconds(SecondsToRead);
    co_await DoHoverAnimate(OutOfView);
    _hoverPanel->GetNode()->SetActive(false);  // on upright tablets that place is still on the screen
}

engine::Routine CopyrightPanel::DoHoverAnimate(float height) {
    constexpr float Speed = 400;
    const engine::Vector2 target{_hoverPanel->AnchoredPosition().x, height};
    // At 400 a second, the way from 120 down to 20 takes a quarter of a second, whatever the frame
    // rate.
    while (!engine::Approximately(_hoverPanel->AnchoredPosition().y, height)) {
        _hoverPanel->SetAnchoredPosition(
            engine::MoveTowards(_hoverPanel->AnchoredPosition(), target, Speed * Clock::FrameTime()));
        co_await engine::NextFrame();
    }
    _hoverPanel->SetAnchoredPosition(target);
}

}  // namespace atlas
