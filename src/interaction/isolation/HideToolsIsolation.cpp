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

}  // namespace

HideToolsIsolation* HideToolsIsolation::Instance() { return engine::Single<Held>::Instance().instance; }

void HideToolsIsolation::Initialize() {
    engine::Single<Held>::Instance().instance = this;
    UIStateManager::Instance().OnSelectionChangedHandler.Add(
        this, [this](const DeltaState&) { UpdateState(PresentState()); });
    KeyboardShortcutsController::OnToolsVisibilityToggle.Add(this, &HideToolsIsolation::OnKey);
}

void HideToolsIsolation::ShowTools() {
    _isHidden = false;
    UpdateState(PresentState());
    OnHiddenChanged.Raise(false);
}

void HideToolsIsolation::HideTools() {
    _isHidden = true;
    UpdateState(PresentState());
    OnHiddenChanged.Raise(true);
}

void HideToolsIsolation::OnKey() {
    if (_isHidden)
        ShowTools();
    else
        HideTools();
}

void HideToolsIsolation::UpdateState(const UIState& state) {
    const bool isOutOfTheWay =
        _isHidden || state.BodySelectionState()->IsIsolationMode() || state.GetLearningPanelState().IsOpened;
    const bool isShown = !isOutOfTheWay || state.IsLabelsPanelOpened() || state.IsInsertImagePanelOpened();
    for (engine::Node* container : {_labelsContainer.Get(), _HelpLinesContainer.Get(), _imagesContainer.Get()})
        if (container) container->SetActive(isShown);
}

}  // namespace atlas
