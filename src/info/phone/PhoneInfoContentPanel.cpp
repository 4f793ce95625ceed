/*
 * Raises, lowers and closes the phone's info content and keeps the panel of the selected part in
 * step with it. State changes arrive in Follow, while taps on the visibility button and on part
 * rows come in directly; they move the panel through SetContentVisible or ClosePanels. Both of
 * these cancel a pending _lowering first, so that an old delay cannot undo a newer move.
 * Initialize must run before, as it binds these paths.
 */
#include "info/phone/PhoneInfoContentPanel.h"

#include "body/model/BodyModelManager.h"
#include "info/phone/PhoneInfoPanelContentController.h"
#include "info/phone/PhoneSelectedPartPanel.h"
#include "pages/trees/ITableViewCellEvents.h"
#include "state/UIStateManager.h"
#include "ui/panels/PhoneSubpanel.h"
#include "ui/widgets/TwoStatesButton.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(PhoneInfoContentPanel);

void PhoneInfoContentPanel::Initialize() {
    BindClick(_visibilityButton->button, this, &PhoneInfoContentPanel::OnVisibilityButtonClick);
    _infoPanelContentController->Initialize();
    _selectedPartPanel->Initialize(*_infoPanelContentController);
    UIStateManager::Instance().OnSelectionChangedHandler.Add(this, &PhoneInfoContentPanel::Follow);
    for (ITableViewCellEvents* table : GetNode()->GetAllBelow<ITableViewCellEvents>(true))
        table->OnCellSelected.Add(this, [this](ContentItemType type) {
            if (type == ContentItemType::Part) OnPartRowChosen();
        });
}

// A panel that is open but lowered stays down at other state changes; it rises when the chooser
// has just opened.
void PhoneInfoContentPanel::Follow(const DeltaState& change) {
    if (!UIStateManager::Instance().CurrentState().IsPhoneInfoContentOpen()) return ClosePanels();
    const bool opensChooser = change.NewState.IsPhoneSelectInfoOpen() && !change.OldState.IsPhoneSelectInfoOpen();
    if (!_contentPanelsContainer->IsOpen())
        SetContentVisible(true);
    else if (opensChooser)
        Raise();
}

float PhoneInfoContentPanel::CoveredHeight() const {
    // A panel about to come down counts as covering nothing, just like a lowered one.
    const bool staysUp = _contentPanelsContainer->IsOpen() && _isContentVisible && !_lowering.IsWaiting();
    return staysUp ? _contentPanelsContainer->UISize().y : 0;
}

void PhoneInfoContentPanel::OnVisibilityButtonClick() { _isContentVisible ? Lower() : Raise(); }

void PhoneInfoContentPanel::Lower() { SetContentVisible(false); }

void PhoneInfoContentPanel::Raise() { SetContentVisible(true); }

void PhoneInfoContentPanel::OnCloseClick() { PhoneInfoPanelContentController::Leave(); }

void PhoneInfoContentPanel::OnPartRowChosen() {
    if (!_contentPanelsContainer->IsOpen()) return;
    // A further choice during the delay starts it afresh.
    _lowering.Cancel();
    _lowering = Delay(_closePanelDelay, [this] { Lower(); });
}

void PhoneInfoContentPanel::SetContentVisible(bool isVisible) {
    _lowering.Cancel();
    _isContentVisible = isVisible;
    isVisible ? _way.Make(BodyModelManager::Instance().SelectedObjects()) : _way.End();
    isVisible ? _selectedPartPanel->Close() : _selectedPartPanel->Show();
    // Both states are open ones: openState2 is raised, openState1 lowered.
    _contentPanelsContainer->Open(isVisible ? UIAnimationState::openState2 : UIAnimationState::openState1);
    _visibilityButton->Switch(!isVisible);
}

void PhoneInfoContentPanel::ClosePanels() {
    _lowering.Cancel();
    _infoPanelContentController->SetCaption(PhoneInfoPanelContentController::DefaultCaption);
    // The part is named twice: at the end of this method, and again in the callback after the
    // controller's Close.
    _contentPanelsContainer->Close([this] {
        _infoPanelContentController->Close();
        NameIsolatedPart();  // the page has taken its name along
    });
    _way.End();
    NameIsolatedPart();
}

void PhoneInfoContentPanel::NameIsolatedPart() {
    const BodyModelManager& body = BodyModelManager::Instance();
    const ModelObjectList& selected = body.SelectedObjects();
    // Outside isolation, or with nothing selected, there is no part to name and its panel closes.
    if (!body.IsIsolationMode() || selected.empty()) return _selectedPartPanel->Close();
    // The search chooses one only when its bone is isolated: it is named then.
    _selectedPartPanel->Decorate(selected.front()->SpecialTypeSkeletalHierarchyPart());
    _selectedPartPanel->Show();
}

}  // namespace atlas
