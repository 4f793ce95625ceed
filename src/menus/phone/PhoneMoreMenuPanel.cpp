/*
 * Turns the clicks of the more menu into changes of the interface state or calls to the menu
 * controller, and shows or hides the panel as that state says. No click opens or closes the panel
 * directly: ToggleMenu changes the state, and Follow acts on it. Each step of the slide, in or
 * out, moves the zones above.
 */
#include "menus/phone/PhoneMoreMenuPanel.h"

#include "engine/ui/Button.h"
#include "engine/ui/RectTransform.h"
#include "menus/MenuController.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/motion/UIAnimator.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(PhoneMoreMenuPanel);

namespace {

void ToggleMenu() { UIStateManager::Instance().ClickedOnPhoneMorePanelButton(); }

// Unlike that of tablets, without a usage event.
void ToggleMultipleSelection() {
    const UIState& state = UIStateManager::Instance().CurrentState();
    UIStateManager::Instance().ChangeState(state.ChangeIsMultipleSelectPanelOpened(!state.IsMultiSelectPanelOpened()));
}

}  // namespace

void PhoneMoreMenuPanel::Initialize() {
    BindClick(historyButton, this, [] { UIStateManager::Instance().ClickedOnHistoryButton(); });
    BindClick(multipleButton, this, &ToggleMultipleSelection);
    BindClick(homeButton, MenuController::Instance(), &MenuController::OnHome);
    BindClick(undoButton, MenuController::Instance(), &MenuController::OnUndo);
    BindClick(closeButton, this, &ToggleMenu);
    for (auto* slides : {&UIAnimator()->OnAnimatingOpening, &UIAnimator()->OnAnimatingClosing})
        slides->Add(this, [this](engine::Vector2) { LiftZones(); });
    FollowState(this, [this](const UIState& state) { Follow(state); });
}

void PhoneMoreMenuPanel::Follow(const UIState& state) {
    if (!state.IsPhoneMorePanelOpen()) {
        _taps.Release();
        ClosePanel();
        return;
    }
    // Follow can run again while the panel is open, so the guard is taken only if it is not held
    // yet.
    if (!_taps.IsHeld()) _taps.Take({}, [](engine::Vector2) { ToggleMenu(); });
    ShowPanel();
}

void PhoneMoreMenuPanel::LiftZones() {
    // The zones rise by as much as the panel has left its hidden position: hidden at y = -200 and
    // now at -50, it puts them at 150.
    const float height = GetNode()->Rect()->AnchoredPosition().y - UIAnimator()->GetHideEndPosition().y;
    for (const engine::Node* zone : zonesAbove) zone->Rect()->SetAnchoredPosition({0, height});
}

}  // namespace atlas
