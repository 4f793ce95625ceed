/*
 * Keeps the panel in step with the interface state, which holds the current system and whether the
 * panel is expanded. Clicks and corrections go out through SetCurrentState. What comes back runs
 * Follow first, which may change the expanded state once more, and then a drawing from the state
 * as it is after that. Two fields stand beside the state, what the main button last asked for and
 * whether the panel gives way, and they decide whether a collapsed panel opens again by itself.
 * The phone variant has its own Follow and Render.
 */
#include "browsing/systems/BodySystemPanelController.h"

#include "body/filters/SexObjectDataManager.h"
#include "browsing/systems/BodySystemIcon.h"
#include "browsing/systems/BodySystemLayersPanel.h"
#include "browsing/systems/BodySystemsListPanel.h"
#include "common/LocalizationManager.h"
#include "engine/ui/IconView.h"
#include "engine/ui/Label.h"
#include "interaction/SceneCommands.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/panels/StandingCards.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(BodySystemPanelController);
REGISTER_CLASS(PhoneBodySystemPanelController);

using enum OpenStateEnum;

namespace {

void SwitchSex() {
    const Sex sex = SexObjectDataManager::Instance().CurrentSex();
    // Neutral has no opposite to change to, so the click then does nothing.
    if (sex != Sex::Neutral) SceneCommands::ChangeSex(sex == Sex::Male ? Sex::Female : Sex::Male);
}

}  // namespace

BodySystemPanelController* BodySystemPanelController::Instance() { return PanelOfLayout<BodySystemPanelController>(); }

BodySystemPanelState BodySystemPanelController::CurrentState() {
    return UIStateManager::Instance().CurrentState().GetBodySystemPanelState();
}

void BodySystemPanelController::SetCurrentState(BodySystemPanelState state) {
    UIStateManager::Instance().ChangeBodySystemPanelState(state);
}

void BodySystemPanelController::Initialize() {
    SexObjectDataManager::Instance().OnCurrentSexUpdated.Add(this, &BodySystemPanelController::OnCurrentSexUpdated);
    LocalizationManager::Instance().OnLanguageChanged.Add(this, &BodySystemPanelController::Localize);
    BindClick(_mainBodySystemButton, this, &BodySystemPanelController::ClickedOnMainButton);
    BindClick(_sexButton, this, &SwitchSex);
    // Both parts have to be set up before the first call of follow below, which already renders
    // them.
    _bodySystemsListPanel->Initialize(CurrentState());
    _layersPanel->Initialize(CurrentState());

    // The order matters: Follow may change the state, and RenderBodySystemPanel reads it anew, so
    // what is drawn is the corrected state and not the one passed in.
    const auto follow = [this](const UIState& state) {
        Follow(state);
        RenderBodySystemPanel();
    };
    FollowState(this, follow);
    follow(UIStateManager::Instance().CurrentState());
}

bool BodySystemPanelController::MustCollapse(const UIState& state) {
    return state.IsControlsButtonsOpen() || state.BodySelectionState()->IsIsolationMode();
}

void BodySystemPanelController::Collapse() {
    // Follow runs on changes of the state, so writing it without this check could set off another
    // round each time.
    if (CurrentState().IsExpanded()) SetCurrentState(CurrentState().ChangeExpandedState(Closed));
}

void BodySystemPanelController::Follow(const UIState& state) {
    const BodySystemPanelState panel = state.GetBodySystemPanelState();
    // Take a panel the user has opened: an isolation collapses it, but _mainButtonLastState stays
    // Opened, so it expands again when the isolation ends. Had the user shut it with the button,
    // it would stay shut.
    if (!panel.IsOpened() || MustCollapse(state))
        Collapse();
    else if (panel.ExpandedState == Closed && _mainButtonLastState == Opened && !_givesWay)
        SetCurrentState(panel.ChangeExpandedState(Opened));
    SetShown(CurrentState().IsOpened());
}

engine::Rect BodySystemPanelController::ExpandedPlace() const {
    const engine::Rect layers = StandingCards::ShownPlaceOf(*_layersPanel->GetNode());
    // Without an animator only the layers count. With one, the result is the smallest rectangle
    // around both: corners (0,0)-(10,5) and (2,5)-(8,20) give (0,0)-(10,20).
    if (!UIAnimator()) return layers;
    const engine::Rect systems = StandingCards::ShownPlaceOf(*GetNode());
    return engine::Rect::FromCorners(glm::min(layers.Min(), systems.Min()), glm::max(layers.Max(), systems.Max()));
}

void BodySystemPanelController::GiveWay(bool givesWay) {
    // The flag is set first because Follow reads it. Collapse leaves the user's last wish alone,
    // so a later call with false can expand the panel again.
    _givesWay = givesWay;
    if (givesWay) return Collapse();
    Follow(UIStateManager::Instance().CurrentState());
}

void BodySystemPanelController::ClickedOnMainButton() {
    _givesWay = false;
    // Goes by what is on the screen, not by the last wish: after a forced collapse that wish is
    // still Opened, and the click has to open the panel.
    _mainButtonLastState = CurrentState().ExpandedState == Closed ? Opened : Closed;
    SetCurrentState(CurrentState().ChangeExpandedState(_mainButtonLastState));
}

void BodySystemPanelController::OnCurrentSexUpdated() {
    const Sex sex = SexObjectDataManager::Instance().CurrentSex();
    // Neutral leaves the images as they were.
    if (sex == Sex::Neutral) return;
    SetActive(_maleImage, sex == Sex::Male);
    SetActive(_femaleImage, sex == Sex::Female);
}

void BodySystemPanelController::Render(BodySystemPanelState state) {
    OnCurrentSexUpdated();
    if (const BodySystemsType system = state.CurrentBodySystemsType; system != BodySystemsType::Unknown) {
        RenderName(system);
        const bool isOfSecondFont = system == BodySystemsType::Endocryn || system == BodySystemsType::Integumentary;
        _mainBodyImageText->SetFont(isOfSecondFont ? _imageFont2 : _imageFont1);
        _mainBodyImageText->SetText(BodySystemIcon::GetIconFromSystem(system));
    }
    if (_chevron) _chevron->SetIcon(state.IsExpanded() ? "chevron-up" : "chevron-down");
    RenderListAndLayers(state);
}

// While a page covers the screen the state names no system; the name from before is the one that will come back.
void BodySystemPanelController::RenderName(BodySystemsType system) {
    if (system != BodySystemsType::Unknown) SetText(_mainBodyNameText, BodySystemIcon::GetNameFromSystem(system));
}

void BodySystemPanelController::RenderListAndLayers(BodySystemPanelState state) {
    _bodySystemsListPanel->Render(state);
    _layersPanel->Render(state);
}

// --- phones ---

void PhoneBodySystemPanelController::Render(BodySystemPanelState state) {
    RenderName(state.CurrentBodySystemsType);
    RenderListAndLayers(state);
}

void PhoneBodySystemPanelController::Follow(const UIState& state) {
    if (!state.GetBodySystemPanelState().IsOpened() || MustCollapse(state)) Collapse();
    // The state is read again, since Collapse may just have changed it. IsHeld keeps a further
    // change from taking the guard twice while the panel is expanded.
    if (!CurrentState().IsExpanded())
        _taps.Release();
    else if (!_taps.IsHeld())
        _taps.Take(nullptr, [](engine::Vector2) { Collapse(); });
}

}  // namespace atlas
