/*
 * Runs the multiple selection of phones as a follower of the interface state. The close button
 * only asks for a change of that state; Follow compares it with _isOpen and either closes all
 * panels or opens the header, arranges list and tools and passes the selection to Show. The list
 * holds the structures, and both the title and the actions of the bar read them from there.
 */
#include "selection/multiple/PhoneMultipleSelectController.h"

#include "body/model/BodyModelManager.h"
#include "engine/ui/Label.h"
#include "interaction/selection/BodySceneActionController.h"
#include "selection/multiple/MultipleSelectController.h"
#include "selection/multiple/MultipleSelectList.h"
#include "selection/multiple/MultipleSelectTools.h"
#include "selection/multiple/PhoneGroupStrip.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/panels/PhoneSubpanel.h"
#include "ui/widgets/TwoStatesButton.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

using enum UIAnimationState;

REGISTER_CLASS(PhoneMultipleSelectView);
REGISTER_CLASS(PhoneMultipleSelectButtonsPanel);
REGISTER_CLASS(PhoneMultipleSelectController);

// --- the bar ---

void PhoneMultipleSelectButtonsPanel::Initialize(PhoneMultipleSelectController* controller) {
    _multipleSelectController = controller;
}

void PhoneMultipleSelectButtonsPanel::Show() {
    ShowPanel(UIStateManager::Instance().CurrentState().IsControlsButtonsOpen() ? openState2 : openState1);
}

void PhoneMultipleSelectButtonsPanel::Isolate() {
    // One button serves both ways. Unlike the other three actions, it passes false for
    // saveToHistory.
    Act(BodyModelManager::Instance().IsIsolationMode() ? SceneAction::Deisolate : SceneAction::Isolate, false);
}
void PhoneMultipleSelectButtonsPanel::Hide() { Act(SceneAction::Hide, true); }
void PhoneMultipleSelectButtonsPanel::Fade() { Act(SceneAction::Fade, true); }
void PhoneMultipleSelectButtonsPanel::FadeOthers() { Act(SceneAction::FadeOthers, true); }

void PhoneMultipleSelectButtonsPanel::Act(SceneAction action, bool saveToHistory) {
    // The structures are read at the moment of the click, so the bar keeps no list that could grow
    // old.
    BodySceneActionController::Instance().MakeAction(action, _multipleSelectController->ModelObjects(), saveToHistory);
}

// --- the whole ---

void PhoneMultipleSelectController::Initialize() {
    // A second call would bind the buttons and follow the state twice.
    if (std::exchange(_isInitialized, true)) return;
    _list->Initialize();
    _tools->Initialize();
    _buttonsPanel->Initialize(this);
    BindClick(_closeButton, this, [] { UIStateManager::Instance().ChangeMultiSelectionPanelState(false); });
    BindClick(_visibilityButton->button, this, [this] {
        _isListVisible = !_isListVisible;
        Arrange();
    });
    FollowState(this, [this](const UIState& state) { Follow(state); });
}

void PhoneMultipleSelectController::Follow(const UIState& state) {
    // Keeping the old value tells a change from a repeat: open to closed runs CloseAll once, and
    // closed to closed does nothing.
    const bool wasOpen = std::exchange(_isOpen, state.IsMultiSelectPanelOpened());
    if (wasOpen && !_isOpen) CloseAll();
    if (!_isOpen) return;
    // Each opening starts with the tools; while the panel stays open, the user's choice outlasts
    // further states.
    if (!wasOpen) _isListVisible = false;
    _headerPanel->Open();
    Arrange();  // each time, as the actions come and go with the selection
    Show(state.BodySelectionState()->CurrentSelection());
}

void PhoneMultipleSelectController::Arrange() {
    _visibilityButton->Switch(!_isListVisible);
    // Hiding the list moves its panel to openState1 instead of closing it; CloseAll does the
    // closing.
    _viewPanel->Show(_isListVisible ? openState2 : openState1);
    _isListVisible ? _buttonsPanel->Close() : _buttonsPanel->Show();
}

void PhoneMultipleSelectController::CloseAll() {
    // Without this, an armed frame would outlast the buttons that armed it.
    _tools->PutAway();
    _headerPanel->Close();
    _viewPanel->Close();
    _buttonsPanel->Close();
}

const ModelObjectList& PhoneMultipleSelectController::ModelObjects() const { return _list->ModelObjects(); }

void PhoneMultipleSelectController::Show(const ModelObjectList& modelObjects, InfoPanelContentType, bool) {
    _tools->SetState(MultipleSelectToolState::Default);
    _list->Show(modelObjects);
    // Has to follow the list's Show, because the title is made from the structures the list holds.
    Localize();
}

void PhoneMultipleSelectController::Render() {
    Localize();
    _list->Render();
}

void PhoneMultipleSelectController::Localize() {
    const ModelObjectList& objects = ModelObjects();
    // TitleOf reads the first structure, so an empty list must be dealt with before it.
    if (objects.empty()) return SetText(selectionText, Localized(_nothingSelectedKey));
    SetText(selectionText, PhoneGroupStrip::TitleOf(objects));
}

void PhoneMultipleSelectController::Select(const PartOnSide&, bool) {
    throw std::logic_error(MultipleSelectController::TakesNoParts);
}

}  // namespace atlas
