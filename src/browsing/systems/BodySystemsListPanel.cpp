/*
 * Makes a tile of each button whose node is named after a BodySystemsType, and shows which system
 * is current and which can be chosen. ClickedOnBodySystem only writes the choice to the interface
 * state; the marks change when the panel is rendered from that state. Availability is worked out
 * afresh from the body and the locked regions at each call. The phone variant also scrolls to the
 * current tile, and its tiles open and shut the layers.
 */
#include "browsing/systems/BodySystemsListPanel.h"

#include "body/filters/RegionObjectDataManager.h"
#include "body/filters/SexObjectDataManager.h"
#include "body/model/BodyModelManager.h"
#include "common/Tracking.h"
#include "engine/ui/ScrollTweener.h"
#include "interaction/KeyboardShortcutsController.h"
#include "interaction/SceneCommands.h"
#include "state/UIStateManager.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(BodySystemsListPanel);
REGISTER_CLASS(PhoneBodySystemListPanel);

namespace {

BodySystemPanelState PanelState() { return UIStateManager::Instance().CurrentState().GetBodySystemPanelState(); }

bool IsAvailable(BodySystemsType type) {
    const auto system = BodyModelManager::Instance().GetBodyModel().FindBodySystem(type);
    if (!system) return false;
    const std::vector<RegionPtr> locked = RegionObjectDataManager::Instance().GetLockedRegions();
    // Regions stays available under a lock, as it is the way back to where the lock is changed.
    if (locked.empty() || type == BodySystemsType::Regions) return true;
    system->ModelObjectsByLevel();  // a system that was never shown learns its regions here
    return std::ranges::any_of(locked, [&](const RegionPtr& region) { return system->ContainsRegion(*region); });
}

}  // namespace

void BodySystemsListPanel::Initialize(BodySystemPanelState currentState) {
    for (engine::Button* button : GetNode()->GetAllBelow<engine::Button>(true)) {
        // The node's name decides the system, so renaming a node in the layout takes its tile out
        // of the list.
        const auto system = engine::EnumFromName<BodySystemsType>(button->GetNode()->Name());
        if (!system) continue;
        _bodySystemButtons.push_back({button, button->Get<engine::CanvasGroup>(), *system});
        BindClick(button, this, [this, system] { OnBodySystemButtonClicked(*system); });
        SetMarked(button, system == currentState.CurrentBodySystemsType);
    }
    KeyboardShortcutsController::OnSystemOpen.Add(this, &BodySystemsListPanel::OnSystemKey);
}

void BodySystemsListPanel::Render(BodySystemPanelState panelState) {
    SetShown(IsWanted(panelState));
    for (const BodySystemButton& tile : _bodySystemButtons) {
        const bool isAvailable = IsAvailable(tile.bodySystemType);
        tile.button->SetInteractable(isAvailable);
        if (tile.canvasGroup) tile.canvasGroup->SetAlpha(isAvailable ? 1.0f : 0.5f);
        // With Unknown the marks stay as they were. A current system that the lock has made
        // unavailable loses its mark.
        if (panelState.CurrentBodySystemsType != BodySystemsType::Unknown)
            SetMarked(tile.button, isAvailable && tile.bodySystemType == panelState.CurrentBodySystemsType);
        if (tile.bodySystemType == panelState.CurrentBodySystemsType && IsWanted(panelState))
            OnCurrentTile(*tile.button);
    }
}

void BodySystemsListPanel::ClickedOnBodySystem(BodySystemsType bodySystem) {
    if (!IsImplemented(bodySystem)) return;
    UIStateManager::Instance().ChangeBodySystemPanelState(PanelState().ChangeCurrentBodySystem(bodySystem));
    SendAnalyticsEvent("Clicked on Body System", {{"System", engine::EnumName(bodySystem)}});
}

void BodySystemsListPanel::OnSystemKey(BodySystemsType bodySystem) {
    // A key does not pass through the button, so what SetShown and SetInteractable do for clicks
    // is checked here.
    if (IsWanted(PanelState()) && IsAvailable(bodySystem)) OnBodySystemButtonClicked(bodySystem);
}

// --- phones ---

void PhoneBodySystemListPanel::Initialize(BodySystemPanelState currentState) {
    BodySystemsListPanel::Initialize(currentState);
    SexObjectDataManager::Instance().OnCurrentSexUpdated.Add(this, &PhoneBodySystemListPanel::OnCurrentSexUpdated);
    // Called once by hand, since the event tells only of later changes.
    OnCurrentSexUpdated();
    BindClick(_sexButton, this, [] {
        SceneCommands::ChangeSex(SexObjectDataManager::Instance().CurrentSex() == Sex::Male ? Sex::Female : Sex::Male);
    });
}

void PhoneBodySystemListPanel::OnCurrentSexUpdated() {
    const Sex sex = SexObjectDataManager::Instance().CurrentSex();
    SetActive(_sexMale, sex == Sex::Male);
    SetActive(_sexFemale, sex == Sex::Female);
}

// A tile that has become the current one comes into view, with a part of its neighbour.
void PhoneBodySystemListPanel::OnCurrentTile(const engine::Button& tile) {
    // Render comes here at each change of the state. Only a new tile goes on, so the user's own
    // scrolling is not undone.
    if (std::exchange(_currentTile, &tile).Get() == &tile) return;
    const engine::Rect view = _scrollView->Viewport()->WorldRect();
    const engine::Rect row = _scrollView->Content()->WorldRect();
    const engine::Rect own = tile.GetNode()->Rect()->WorldRect();
    const float hidden = row.width - view.width;
    if (hidden <= 0 || (own.x >= view.x && own.x + own.width <= view.x + view.width)) return;
    // Half a tile is left over for the neighbour. With a view from 0 to 300, a row from 0 to 700
    // and a tile at 320 of width 100, left is 320 + 150 - 300 = 170, and the scroll position 170 /
    // 400 = 0.425. At the ends of the row the clamp holds it within 0 and 1.
    const float left = own.x < view.x ? own.x - own.width / 2 : own.x + own.width * 1.5f - view.width;
    _scrollView->Get<engine::ScrollTweener>()->ScrollHorizontally(std::clamp((left - row.x) / hidden, 0.0f, 1.0f));
}

// Another system comes with its layers; the tile of the current one opens and shuts them.
void PhoneBodySystemListPanel::OnBodySystemButtonClicked(BodySystemsType bodySystem) {
    // Has to be read before the click changes the system, or a new one would already count as
    // current. With A expanded, a tap on B shows B's layers, and a second tap on B shuts them.
    const bool shuts = PanelState().CurrentBodySystemsType == bodySystem && PanelState().IsExpanded();
    ClickedOnBodySystem(bodySystem);
    // PanelState is read again here, so that the system just chosen is not overwritten by an older
    // copy.
    UIStateManager::Instance().ChangeBodySystemPanelState(
        PanelState().ChangeExpandedState(shuts ? OpenStateEnum::Closed : OpenStateEnum::Opened));
}

}  // namespace atlas
