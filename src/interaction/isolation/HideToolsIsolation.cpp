/*
 * Combines the user's choice, the open panels and the isolation into one visibility for the three
 * containers. State changes and the key both end in UpdateState, which recomputes it from the
 * flags and the present state.
 */
#include "interaction/isolation/HideToolsIsolation.h"

#include "engine/base/Single.h"
#include "interaction/KeyboardShortcutsController.h"
#include "state/UIStateManager.h"

namespace atlas {

REGISTER_CLASS(HideToolsIsolation);

namespace {

struct Held {
    engine::Ref<HideToolsIsolation> instance;
};

const UIState& PresentState() { return UIStateManager::Instance().CurrentState(); }
bool AreInUse(const UIState& state) { return state.IsLabelsPanelOpened() || state.IsInsertImagePanelOpened(); }

}  // namespace

HideToolsIsolation* HideToolsIsolation::Instance() { return engine::Single<Held>::Instance().instance; }

void HideToolsIsolation::Initialize() {
    engine::Single<Held>::Instance().instance = this;
    UIStateManager::Instance().OnSelectionChangedHandler.Add(this, [this](const DeltaState&) {
        const bool areInUse = AreInUse(PresentState());
        // Only opening or closing such a panel sets the flag. Otherwise any other state change
        // would bring back what the key has just hidden while the panel is open.
        if (std::exchange(_areInUse, areInUse) != areInUse) _isShownForUse = areInUse;
        UpdateState(PresentState());
    });
    KeyboardShortcutsController::OnToolsVisibilityToggle.Add(this, &HideToolsIsolation::OnKey);
}

void HideToolsIsolation::ShowTools() { SetHidden(false); }
void HideToolsIsolation::HideTools() { SetHidden(true); }

void HideToolsIsolation::SetHidden(bool isHidden) {
    _isHidden = isHidden;
    _isShownForUse = !isHidden && _areInUse;
    UpdateState(PresentState());
    OnHiddenChanged.Raise(isHidden);
}

void HideToolsIsolation::ShowNewOne() {
    HideToolsIsolation* tools = Instance();
    if (tools && tools->_isHidden) tools->ShowTools();
}

// Goes by what the user sees: hidden tools that a panel shows count as shown, so the key hides
// them again.
void HideToolsIsolation::OnKey() { SetHidden(!IsHiddenNow()); }

void HideToolsIsolation::UpdateState(const UIState& state) {
    const bool giveWay = state.BodySelectionState()->IsIsolationMode() || state.GetLearningPanelState().IsOpened;
    // Use by a panel outranks both the user's hiding and the giving way.
    _areSeen = _isShownForUse || (!_isHidden && !giveWay);
    for (engine::Node* container : {_labelsContainer.Get(), _HelpLinesContainer.Get(), _imagesContainer.Get()})
        if (container) container->SetActive(_areSeen);
}

}  // namespace atlas
