/*
 * Presents the selection on one of two pages and turns the user's commands into scene actions.
 * State changes arrive in OnStateChanged, which either shows the fitting page and closes the
 * other, or closes the page and then the panel. Commands take the selected structures from the
 * body model and mostly go through Act. The two toggles for the others decide whether a press does
 * its work or takes it back.
 */
#include "selection/SelectPanelController.h"

#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/ui/Button.h"
#include "interaction/selection/BodySceneActionController.h"
#include "state/UIStateManager.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(SelectPanelController);

namespace {

BodyModelManager& Body() { return BodyModelManager::Instance(); }

void Act(SceneAction action, const ModelObjectList& objects, bool saveToHistory = true) {
    BodySceneActionController::Instance().MakeAction(action, objects, saveToHistory);
}

// All structures that the user has not hidden, besides the spared ones. Regions and sex only filter what he sees of
// them.
template <class IsWanted>
ModelObjectList Others(const ModelObjectList& spared, IsWanted isWanted) {
    ModelObjectList others;
    // Structures already hidden are left out, so the action does not touch them; the caller's test
    // narrows the rest.
    for (const auto& [id, object] : Body().GetBodyModel().ModelObjects)
        if (object->IsFinalBodyObject() && !object->IsHiddenType() && isWanted(*object) && !Contains(spared, object))
            others.push_back(object);
    return others;
}

// With everything that is a part of the same master objects.
ModelObjectList SelectedWithTheirMasters() {
    ModelObjectList objects = Body().SelectedObjects();
    // The list may name a structure twice, which does no harm, as it is only asked what it
    // contains.
    for (const ModelObjectPtr& selected : Body().SelectedObjects()) {
        const ModelObjectList related = selected->GetMasterObjectModels(Body().GetBodyModel());
        objects.insert(objects.end(), related.begin(), related.end());
    }
    return objects;
}

}  // namespace

SelectPanelController* SelectPanelController::Instance() { return PanelOfLayout<SelectPanelController>(); }

void SelectPanelController::Initialize() {
    if (std::exchange(_initialized, true)) return;
    UIStateManager::Instance().OnSelectionChangedHandler.Add(this, &SelectPanelController::OnStateChanged);
    // Turning the device changes the shape of the screen without a change of selection, so the
    // spacer needs its own listener.
    GlobalState::OnResolutionChange().Add(this, [this](const DeltaResolution&) { CheckPortraitSpacer(); });
    if (!portraitModeSpacer) engine::LogError("portraitModeSpacer not set in SelectPanelController", GetNode());
    BindClick(CloseButton, this, &SelectPanelController::StepBack);
}

void SelectPanelController::StepBack() {
    Act(Body().IsIsolationMode() ? SceneAction::Deisolate : SceneAction::Deselect, Body().SelectedObjects());
}

// --- the pages ---

void SelectPanelController::OnStateChanged(const DeltaState& change) {
    CheckPortraitSpacer();
    const UIState& state = UIStateManager::Instance().CurrentState();
    if (!state.IsSelectedPanelOpened()) {
        // A move that still waits must be dropped, or it would start after the panel is gone.
        _makingWay.Cancel();
        _way.End();
        return CloseCurrent();
    }
    ShowPanel();
    // A layout without a page for several structures shows them on the single page.
    const bool isMultiple = state.IsMultiSelectPanelOpened() && multipleSelectController;
    if (!isMultiple && BringsOthersUnder(change)) MakeWay();
    ISelectController* page = isMultiple ? multipleSelectController : singleSelectController;
    ISelectController* other = isMultiple ? singleSelectController : multipleSelectController;
    // The last argument is true only when this change opened the panel.
    Present(page, other, !change.OldState.IsSelectedPanelOpened());
}

// Of the structures that it speaks of.
bool SelectPanelController::BringsOthersUnder(const DeltaState& change) {
    const auto before = change.OldState.BodySelectionState(), now = change.NewState.BodySelectionState();
    if (!change.OldState.IsSelectedPanelOpened() || !before || !now) return true;
    // Ending an isolation brings the other structures back around the same selection; starting one
    // does not, so it does not count.
    return before->Selected() != now->Selected() || (before->IsIsolationMode() && !now->IsIsolationMode());
}

// Not before a second click could have flown there.
void SelectPanelController::MakeWay() {
    constexpr float LongestDoubleClick = 0.4f;
    // Each new change starts the wait afresh. With changes at 0 and 0.3 seconds there is one move,
    // at 0.7.
    _makingWay.Cancel();
    _makingWay = Delay(LongestDoubleClick, [this] {
        // The selection is read when the wait is over, and may be empty by then.
        if (!Body().SelectedObjects().empty()) _way.Make(Body().SelectedObjects());
    });
}

void SelectPanelController::Present(ISelectController* page, ISelectController* other,
                                    bool changeCurrentContentTypeForPhone) {
    // The other page closes without a callback, so the panel itself stays open.
    if (other) other->Close({});
    _currentController = page;
    if (page)
        page->Show(Body().GetCurrentlySelectedObjects(), InfoPanelContentType::Unknown,
                   changeCurrentContentTypeForPhone);
}

// The panel follows its page. One that is closed already will not call back.
void SelectPanelController::CloseCurrent() {
    const auto closePanel = [this] {
        // A page may call back later, when the panel is wanted again; then panel and current page
        // must stay.
        if (UIStateManager::Instance().CurrentState().IsSelectedPanelOpened()) return;
        ClosePanel();
        _currentController = nullptr;
    };
    ISelectController* page = CurrentController();
    if (page && page->IsShown())
        page->Close(closePanel);
    else
        closePanel();
}

void SelectPanelController::Select(const PartOnSide& part, bool isClickedOnBodyModel) {
    if (ISelectController* page = CurrentController()) page->Select(part, isClickedOnBodyModel);
}

void SelectPanelController::Decorate() {
    if (ISelectController* page = CurrentController()) page->Render();
}

void SelectPanelController::CheckPortraitSpacer() {
    if (!portraitModeSpacer) return;
    const bool isPortrait = engine::Device::ScreenWidth() < engine::Device::ScreenHeight();
    // A screen as wide as it is high does not count as portrait, and during an isolation the
    // spacer is off in either position.
    portraitModeSpacer->SetActive(isPortrait && !Body().IsIsolationMode());
}

// --- commands ---

void SelectPanelController::OnHideClick() { Act(SceneAction::Hide, Body().SelectedObjects()); }

void SelectPanelController::OnHideAllOthersClick() {
    if (_hiddenOthers.IsOn()) return _hiddenOthers.TakeBack();
    // Parts that share a master object with a selected one stay visible too. Fading the others
    // spares only the selected ones.
    const ModelObjectList others = Others(SelectedWithTheirMasters(), [](const ModelObject&) { return true; });
    if (!others.empty()) Act(SceneAction::HideAllOthers, others);
}

void SelectPanelController::OnFadeClick() {
    // A mixed selection is faded as a whole first: with one of two faded, the first press fades,
    // and the next, with both faded, removes it.
    Act(IsSelectedFaded() ? SceneAction::RemoveFade : SceneAction::Fade, Body().SelectedObjects());
    Decorate();
}

void SelectPanelController::OnFadeOthersClick() {
    if (_fadedOthers.IsOn()) return _fadedOthers.TakeBack();
    // Those faded already are left out, so the action does not touch them.
    const ModelObjectList others =
        Others(Body().SelectedObjects(), [](const ModelObject& object) { return !object.IsFaded(); });
    // With nothing left to fade no action is made, so the history gets no empty step.
    if (!others.empty()) Act(SceneAction::FadeOthers, others);
}

void SelectPanelController::OnIsolateClick() {
    ModelObjectList first = Body().SelectedObjects();
    // Only the first selected structure is passed on. The test matters, as resizing an empty list
    // to 1 would add a null entry.
    if (!first.empty()) first.resize(1);
    // Unlike the other commands here, this one is not saved to the history.
    Act(Body().IsIsolationMode() ? SceneAction::Deisolate : SceneAction::Isolate, first, false);
}

void SelectPanelController::OnColorizeClicked() { UIStateManager::Instance().ClickedOnColorize(); }

bool SelectPanelController::IsSelectedFaded() const {
    const ModelObjectList& selected = Body().SelectedObjects();
    // Null entries are passed over, and an empty selection counts as faded.
    return std::all_of(selected.begin(), selected.end(), [](const ModelObjectPtr& object) {
        return !object || (object->IsSelected() && object->IsFaded());
    });
}

}  // namespace atlas
