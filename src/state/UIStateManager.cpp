/*
 * Keeps the committed layouts in order and moves the interface from one to the next. A click
 * becomes a request built from the current state; ChangeState runs it through the rules, Commit
 * appends the result and Tell raises the event. The rules read the stored states to bring back an
 * earlier layout, so a request has to pass them before it is appended. The selector's multiple
 * mode lives outside the state and is brought into line with the panel's flag on the way.
 */
#include "state/UIStateManager.h"

#include "common/GlobalState.h"
#include "common/Tracking.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "state/StateServices.h"
#include "state/UIPhoneTransitionProcessor.h"
#include "state/UITransitionProcessor.h"

namespace atlas {

UIStateManager& UIStateManager::Instance() { return engine::Single<UIStateManager>::Instance(); }

UIStateManager::UIStateManager() {
    UIState state = GlobalState::IsPhoneUILogic()
                        ? UIState().ChangeIsPhoneTopNavigationOpened(true).ChangeIsBottomNavigationOpened(true)
                        : UIState().ChangeIsMainMenuOpened(true).ChangeIsSelectionMenuOpened(true);
    state = state.ChangeBodySystemPanelState({OpenStateEnum::Opened, OpenStateEnum::Opened, BodySystemsType::Skeletal});
    // A state needs a selection object even when nothing is selected: the rules and Tell
    // dereference it without a test.
    state = state.ChangeBodySelectionState(
        std::make_shared<const SelectionState>(nullptr, nullptr, BodySystemVisibilityState::GetDefault()));
    _states = {state, state};  // the close rules of the layouts count on a state before the first change
}

UIStateManager::~UIStateManager() = default;

// The layout is chosen at the first call and kept; a later change of IsPhoneUILogic() does not
// replace the processor.
UIState UIStateManager::Process(const UIState& source) {
    if (!_transitionProcessor) {
        if (GlobalState::IsPhoneUILogic())
            _transitionProcessor = std::make_unique<UIPhoneTransitionProcessor>();
        else
            _transitionProcessor = std::make_unique<UITabletTransitionProcessor>();
    }
    return _transitionProcessor->Process(source, 0);
}

// Taps add to the selection while the panel of the multiple selection is open, whoever opens or closes it. True when
// the selector had to be told.
static bool SwitchMultipleMode(const UIState& from, const UIState& to) {
    const bool isOn = to.IsMultiSelectPanelOpened();
    const StateServices& services = StateServices::Current();
    if (isOn == from.IsMultiSelectPanelOpened() || isOn == services.isMultiSelectionAllowed()) return false;
    services.setMultiSelectionAllowed(isOn);
    return true;
}

// A request that flips the selector's mode passes the rules a second time, from the request and
// not from the first result. On tablets, opening the multiple selection with nothing selected and
// no exclusive panel open leaves the selected panel closed in the first pass, while the mode is
// still off, and opens it in the second.
void UIStateManager::ChangeState(const UIState& state) {
    const UIState processed = Process(state);
    // The rules ask for the selector's mode.
    Commit(SwitchMultipleMode(CurrentState(), processed) ? Process(state) : processed);
}

void UIStateManager::Commit(const UIState& state) {
    engine::LogInfo("State changed!");
    // Needed for ClickedOnColorize, which does not come through ChangeState, and for a second pass
    // that ends with another flag than the first.
    SwitchMultipleMode(CurrentState(), state);
    const UIState before = CurrentState();
    _states.push_back(state);
    if (!_isSilent) Tell(before);
}

void UIStateManager::Tell(const UIState& before) {
    const DeltaState change{before, CurrentState()};
    StateServices::Current().setDirtyLayers(*change.NewState.BodySelectionState());
    OnSelectionChangedHandler.Raise(change);
}

// A nested call runs as part of the outer one, which alone raises the event. Three commits that
// lead from A over B and C to D are told once, as A and D.
void UIStateManager::ChangeTogether(const std::function<void()>& change) {
    if (_isSilent) return change();
    const UIState before = CurrentState();
    {
        // The destructor ends the silence even when change() throws, and before Tell runs, so that
        // a commit made by a listener is told as well.
        const struct Silence {
            explicit Silence(bool& isOn) : isOn(isOn) { isOn = true; }
            ~Silence() { isOn = false; }
            bool& isOn;
        } silence(_isSilent);
        change();
    }
    Tell(before);
}

void UIStateManager::MapModelObjects(const ModelObjectMapping& mapping) {
    // Lists that several states share stay shared.
    std::unordered_map<const ModelObjectList*, SharedModelObjects> mapped;
    // Results are kept by the address of the old list, so a list is mapped once and its other
    // holders get the same new one. A null list stays null, and objects for which the mapping
    // gives null drop out.
    const auto map = [&](const SharedModelObjects& objects) {
        if (!objects) return objects;
        SharedModelObjects& result = mapped[objects.get()];
        if (result) return result;
        ModelObjectList present;
        for (const ModelObjectPtr& object : *objects)
            if (ModelObjectPtr now = mapping(object)) present.push_back(std::move(now));
        return result = Share(std::move(present));
    };
    for (UIState& state : _states) {
        const UIState::Selection& selection = state.BodySelectionState();
        const LearningPanelState& learning = state.GetLearningPanelState();
        state = state.ChangeLearningPanelState({learning.IsOpened, map(learning.CurrentModelObjects)})
                    .ChangeBodySelectionState(std::make_shared<const SelectionState>(
                        map(selection->IsolatedList()), map(selection->SelectedList()),
                        selection->BodySystemsVisibilityState()));
    }
}

// Closing changes just the flag and leaves it to the close rule to bring the earlier layout back.
// Opening starts from CloseAll, which also resets the states of the body systems and learning
// panels. An empty event name sends nothing, and closing is not reported.
void UIStateManager::ToggleExclusive(UIFlag flag, std::string_view usageEvent) {
    if (CurrentState().Has(flag)) return Put(flag, false);
    if (!usageEvent.empty()) SendAnalyticsEvent(usageEvent);
    OpenAlone(flag);
}

void UIStateManager::ClickedOnColorize() {
    if (CurrentState().IsColorizePanelOpened()) return Put(UIFlag::IsColorizePanelOpened, false);
    SendAnalyticsEvent("Colorize Clicked");
    // The rules would close it at once while nothing is selected; it opens to say so.
    Commit(CurrentState().CloseAll().ChangeIsColorizedPanelOpened(true));
}

void UIStateManager::ChangeGlobalSearchOpened(bool opening) {
    if (opening)
        OpenAlone(UIFlag::IsGlobalSearchOpened);
    else
        Put(UIFlag::IsGlobalSearchOpened, false);
}

void UIStateManager::ChangeLearningPanelState(const LearningPanelState& state) {
    if (state.IsOpened) SendAnalyticsEvent("Learning Opened");
    ChangeState((state.IsOpened ? CurrentState().CloseAll() : CurrentState()).ChangeLearningPanelState(state));
}

// The list of what was selected and a selection that grows with every tap exclude each other.
void UIStateManager::ClickedOnHistoryButton() {
    if (CurrentState().IsHistoryOpened()) return Put(UIFlag::IsHistoryOpened, false);
    SendAnalyticsEvent("History Menu Opened");
    // Set before the rules run, because they read the mode; ChangeState then finds it in agreement
    // and needs no second pass. The multiple selection closes in the same request, since on
    // tablets ProcessMultipleSelection would otherwise close the history again.
    StateServices::Current().setMultiSelectionAllowed(false);
    ChangeState(CurrentState().ChangeIsHistoryOpened(true).ChangeIsMultipleSelectPanelOpened(false));
}

void UIStateManager::ChangeMultiSelectionPanelState(bool isOpened) {
    if (isOpened) SendAnalyticsEvent("Multiple Selection Opened");
    Put(UIFlag::IsMultiSelectPanelOpened, isOpened);
}

void UIStateManager::ClickedOnMainMenu() {
    if (GlobalState::IsPhoneUILogic()) return Toggle(UIFlag::IsMainMenuOpened);
    ChangeState(CurrentState().ChangeIsMainMenuOpened(true).ChangeIsSubtoolsOpened(false).ChangeIsMoreMenuOpen(false));
}

void UIStateManager::ClickedOnMenuSubtools() {
    SendAnalyticsEvent("Tools Menu Opened");
    ChangeState(CurrentState().ChangeIsMainMenuOpened(false).ChangeIsSubtoolsOpened(true));
}

void UIStateManager::ClickedOnMoreMenu() {
    SendAnalyticsEvent("More Menu Opened");
    ChangeState(CurrentState().ChangeIsMainMenuOpened(false).ChangeIsMoreMenuOpen(true));
}

void UIStateManager::ChangeLanguagePanelState(bool isOpen) {
    if (isOpen) SendAnalyticsEvent("Language Panel Opened");
    StateServices::Current().deselectAll(CurrentState().ChangeIsLanguagePanelOpen(isOpen));
}

// While the content is closed, the argument has no effect. Once it is open, true closes
// IsPhoneSelectInfoOpen instead of the content; false or no value closes the content.
void UIStateManager::ClickedOnPhoneInfoContent(std::optional<bool> dontClose) {
    if (!CurrentState().IsPhoneInfoContentOpen()) return OpenAlone(UIFlag::IsPhoneInfoContentOpen);
    Put(dontClose.value_or(false) ? UIFlag::IsPhoneSelectInfoOpen : UIFlag::IsPhoneInfoContentOpen, false);
}

void UIStateManager::ChangeBodySelectionState(UIState::Selection selection) {
    ChangeState(CurrentState().ChangeBodySelectionState(std::move(selection)));
}

void UIStateManager::ChangeBodySystemPanelState(BodySystemPanelState state) {
    ChangeState(CurrentState().ChangeBodySystemPanelState(state));
}

}  // namespace atlas
