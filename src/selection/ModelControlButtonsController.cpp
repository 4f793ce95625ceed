/*
 * Keeps a bar of buttons in step with the selection and passes their clicks on to the select
 * panel. Render is reached in two ways: a state change first opens or closes the bar and picks its
 * buttons, while an executed scene action only redraws them. Initialize sets up both, along with
 * the clicks.
 */
#include "selection/ModelControlButtonsController.h"

#include "body/model/BodyModelManager.h"
#include "common/LocalizationManager.h"
#include "engine/ui/Button.h"
#include "interaction/selection/BodySceneActionController.h"
#include "selection/SelectPanelController.h"
#include "state/UIStateManager.h"
#include "ui/dialogs/ModalDialogPanel.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/theme/ImageBackgroundColor.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(ModelControlButtonsController);

namespace {

bool IsAnythingSelected() { return !BodyModelManager::Instance().GetCurrentlySelectedObjects().empty(); }

void SayThatNothingIsSelected() {
    const auto text = LocalizationManager::Instance().Get(TextLocalizationKeys::ActionControl_NoObjectSelected);
    if (ModalDialogPanel* dialog = ModalDialogPanel::Instance()) dialog->ShowMessage(text.value_or(""));
}

}  // namespace

ModelControlButtonsController* ModelControlButtonsController::Instance() {
    return PanelOfLayout<ModelControlButtonsController>();
}

void ModelControlButtonsController::Initialize() {
    // A second call leaves here, before it could add the listeners again.
    if (std::exchange(_initialized, true)) return;
    Bind(HideButton, &SelectPanelController::OnHideClick);
    Bind(hideOthersButton, &SelectPanelController::OnHideAllOthersClick);
    Bind(FadeButton, &SelectPanelController::OnFadeClick);
    Bind(FadeOthers, &SelectPanelController::OnFadeOthersClick);
    Bind(IsolateButton, &SelectPanelController::OnIsolateClick);
    Bind(ColorizeButton, &SelectPanelController::OnColorizeClicked);
    // Not bound like the others: it works without a selection and goes to the interface state, not
    // to the select panel.
    if (InfoButton)
        InfoButton->OnClick.Add(this, [] { UIStateManager::Instance().ClickedOnShowInfoSelectPanelButton(); });
    UIStateManager::Instance().OnSelectionChangedHandler.Add(this, &ModelControlButtonsController::OnStateChanged);
    BodySceneActionController::OnSceneActionExecuted().Add(
        this, [this](SceneAction action) { OnSceneActionExecuted(action); });
}

void ModelControlButtonsController::Bind(engine::Button* button, void (SelectPanelController::*command)()) {
    if (!button) return;
    // Selection and panel are both looked up at the click, so the button follows whatever is
    // selected then.
    button->OnClick.Add(this, [command] {
        if (!IsAnythingSelected()) return SayThatNothingIsSelected();
        if (SelectPanelController* panel = SelectPanelController::Instance()) (panel->*command)();
    });
}

void ModelControlButtonsController::OnStateChanged(const DeltaState&) {
    const UIState& state = UIStateManager::Instance().CurrentState();
    if (!state.IsControlsButtonsOpen() || state.IsGlobalSearchOpened() || state.GetLearningPanelState().IsOpened) {
        ClosePanel();
        return;
    }
    // One structure can be isolated; hiding the others is offered for two or more. With 1 selected
    // only the isolate button is there, with 3 only the other, with 0 neither.
    const std::size_t selected = state.BodySelectionState()->Selected().size();
    SetActive(IsolateButton, selected == 1);
    SetActive(hideOthersButton, selected > 1);
    ShowPanel();
    // Comes after the buttons are switched, because Render marks the isolate button only while it
    // is active.
    Render(BodyModelManager::Instance().GetSelectionState());
}

void ModelControlButtonsController::Render(const SelectionState& state) {
    const bool isIsolated = state.IsIsolationMode();
    if (IsolateButton && IsolateButton->GetNode()->ActiveSelf()) SetMarked(IsolateButton, isIsolated);
    // These four go away during an isolation. The button that hides the others is not among them,
    // as its presence depends on the number selected.
    for (engine::Button* button : {FadeButton.Get(), HideButton.Get(), FadeOthers.Get(), ColorizeButton.Get()})
        SetActive(button, !isIsolated);
    // Without a select panel the marks stay as they were.
    if (SelectPanelController* panel = SelectPanelController::Instance()) {
        SetMarked(FadeButton, panel->IsSelectedFaded());
        SetMarked(FadeOthers, panel->IsOthersFaded());
        SetMarked(hideOthersButton, panel->IsAllOthersHidden());
    }
    RenderColor(state);
}

// The line under the button shows the colour of a single coloured structure.
void ModelControlButtonsController::RenderColor(const SelectionState& state) const {
    if (!ColorizeButtonBottomLine) return;
    // The count is tested first, so front() is never asked of an empty list.
    const bool isColorized = state.Selected().size() == 1 && state.Selected().front()->IsColorized();
    if (isColorized) {
        engine::Color color = state.Selected().front()->FinalColor();
        // The structure's own alpha is replaced, so by default the line shows its colour at 0.5.
        color.a = _modelObjectColorIntensity;
        ColorizeButtonBottomLine->OverrideColor(color);
    } else {
        ColorizeButtonBottomLine->RemoveOverrideColor();
    }
    // By default the line grows from 8 to 16 with a colour and shrinks back without one.
    ColorizeButtonBottomLine->GetNode()->Rect()->SetHeight(isColorized ? _colorizeBottomLineColorizedHeight
                                                                       : _colorizeBottomLineDefaultHeight);
}

void ModelControlButtonsController::OnSceneActionExecuted(SceneAction) {
    // Without a selection the bar is on its way out, and stays as it was.
    if (IsAnythingSelected()) Render(BodyModelManager::Instance().GetSelectionState());
}

}  // namespace atlas
