/*
 * Turns a requested layout into a coherent one by passing it through a chain of rules, each of
 * which takes a state and gives one back. The rules that restore an earlier layout compare the
 * request with the manager's current state and search its stored states, so they have to run
 * before the request is committed. The rules after them fit panels, buttons and menus to the
 * selection and to the selector's mode. The chain repeats while its result contradicts itself.
 */
#include "state/UITransitionProcessor.h"

#include "engine/base/Log.h"
#include "state/StateServices.h"
#include "state/UIStateManager.h"

namespace atlas {

using enum UIFlag;

namespace {

bool HasExclusivePanel(const UIState& state) {
    // The learning panel is not a flag, so the table of habits does not cover it.
    return state.GetLearningPanelState().IsOpened || state.HasPanelThat(PanelHabits::AloneOnTablets);
}

bool OpensExclusivePanel(const UIState& from, const UIState& to) {
    const bool opensLearning = to.GetLearningPanelState().IsOpened && !from.GetLearningPanelState().IsOpened;
    return opensLearning || std::ranges::any_of(PanelsThat(PanelHabits::AloneOnTablets),
                                                [&](UIFlag flag) { return to.Has(flag) && !from.Has(flag); });
}

std::size_t SelectedCount(const UIState& state) { return state.BodySelectionState()->Selected().size(); }

constexpr int MostRepeats = 3;

}  // namespace

UIState UITransitionProcessor::Process(const UIState& source, int depth) {
    // A layout from before comes back first, because what it shows has to follow the selection of now.
    UIState state = WithoutIdleColorizePanel(source);
    for (const UIFlag panel : PanelsThat(PanelHabits::AloneOnTablets)) state = CloseRule(state, panel);
    state = ProcessLearning(state);
    state = ProcessSelectPanel(state);
    state = ProcessModelControlButtonsController(state);
    state = ProcessMultipleSelection(state);
    state = state.ChangeIsBreadcrumbPanelOpened(IsAnythingSelected(state));
    state = ProcessMenuPanel(state);

    if (IsConsistent(state)) return state;
    // The manager starts at depth 0, so depths 0 to 3 make four runs; after the fourth the
    // contradiction is logged and the state is returned all the same.
    if (depth < MostRepeats) return Process(state, depth + 1);
    engine::LogError("can not fix unconsitent state: " + state.Dump());
    return state;
}

bool UITransitionProcessor::IsConsistent(const UIState& state) {
    if (IsAnythingSelected(state)) return true;
    // With nothing selected, the selected panel may be open only in the selector's multiple mode,
    // and the control buttons not at all.
    const bool panelShowsNothing = state.IsSelectedPanelOpened() && !StateServices::Current().isMultiSelectionAllowed();
    return !panelShowsNothing && !state.IsControlsButtonsOpen();
}

bool UITransitionProcessor::IsClosedAllButOne(const UIState& state) { return HasExclusivePanel(state); }

std::optional<UIState> UITransitionProcessor::EarlierLayout(const UIState& request, const IsOpened& isOpened) {
    const UIStateManager& manager = UIStateManager::Instance();
    if (!isOpened(manager.CurrentState()) || isOpened(request)) return std::nullopt;
    if (OpensExclusivePanel(manager.CurrentState(), request)) return std::nullopt;
    const std::deque<UIState>& states = manager.States();
    // A panel that this one had replaced does not come back, else the two would open each other for ever; nor does what
    // phones tell about a structure that is no longer selected.
    const bool canInform = IsAnythingSelected(request);
    // Searched from the newest state back. With the states plain, labels, labels and a request
    // that closes the labels, both label states are passed over and the plain one comes back. It
    // takes the selection from the request; its flags and panel states are the old ones.
    const auto earlier = std::find_if(states.rbegin(), states.rend(), [&](const UIState& state) {
        const bool informs = state.IsPhoneInfoContentOpen() || state.IsPhoneSelectInfoOpen();
        return !isOpened(state) && !HasExclusivePanel(state) && (canInform || !informs);
    });
    if (earlier == states.rend()) return std::nullopt;
    return earlier->ChangeBodySelectionState(request.BodySelectionState());
}

UIState UITransitionProcessor::ProcessCloseAllButOne(const UIState& request, const IsOpened& isOpened) const {
    return EarlierLayout(request, isOpened).value_or(request);
}

UIState UITransitionProcessor::ProcessSelectPanel(const UIState& source) const {
    if (IsClosedAllButOne(source)) return source;
    UIState state = source;
    // The order of the cases matters: a single selected structure closes the body systems panel
    // even in multiple mode, and the page shown is asked for only when that mode is off.
    if (SelectedCount(state) == 1)
        state = state.ChangeIsSelectedPanelOpened(true).ChangeIsBodySystemsPanelOpened(false);
    else if (StateServices::Current().isMultiSelectionAllowed())
        state = state.ChangeIsSelectedPanelOpened(true).ChangeIsBodySystemsPanelOpened(true);
    else if (RemainSelectPanelOpened(state))
        state = state.ChangeIsSelectedPanelOpened(true);
    else {
        state = state.ChangeIsSelectedPanelOpened(false);
        if (SelectedCount(state) >= 2) state = state.ChangeIsControlsButtonOpened(true);
    }
    // The history takes the place of the selected panel. With the multiple selection open too, the
    // panel stays, because ProcessMultipleSelection then closes the history.
    if (state.IsHistoryOpened() && !state.IsMultiSelectPanelOpened()) state = state.ChangeIsSelectedPanelOpened(false);
    return state;
}

// Over a selection of several, the panel stays for the pages that list related structures.
bool UITransitionProcessor::RemainSelectPanelOpened(const UIState& state) {
    if (SelectedCount(state) < 2) return false;
    using enum InfoPanelContentType;
    const auto page = StateServices::Current().shownInfoPage(state.BodySelectionState()->Selected());
    return page == Hierarchy || page == MuscleGroup || page == ConnectiveJoint || page == Related;
}

UIState UITransitionProcessor::ProcessModelControlButtonsController(const UIState& state) const {
    return state.ChangeIsControlsButtonOpened(!state.HasPanelThat(PanelHabits::HidesActions) &&
                                              !IsLearningOpened(state) && !IsIsolationMode(state) &&
                                              IsAnythingSelected(state));
}

// Clearing the flag makes the state look like a request to close the panel, so the close rule that
// follows in Process can bring back the layout from before.
UIState UITransitionProcessor::WithoutIdleColorizePanel(const UIState& state) {
    return IsAnythingSelected(state) ? state : state.ChangeIsColorizedPanelOpened(false);
}

UIState UITransitionProcessor::ProcessMultipleSelection(const UIState& source) const {
    if (IsClosedAllButOne(source)) return source;
    // Runs after ProcessSelectPanel and sets the body systems panel anew: open exactly while
    // nothing is selected.
    const UIState state = source.ChangeIsBodySystemsPanelOpened(!IsAnythingSelected(source));
    return state.IsHistoryOpened() && state.IsMultiSelectPanelOpened() ? state.ChangeIsHistoryOpened(false) : state;
}

UIState UITransitionProcessor::ProcessLearning(const UIState& source) const {
    const UIState state = ProcessCloseAllButOne(source, IsLearningOpened);
    if (!IsLearningOpened(state)) return state;
    // While the panel is open, its list is renewed from the request and so follows the selection.
    return state.ChangeLearningPanelState({true, source.BodySelectionState()->SelectedList()});
}

UIState UITransitionProcessor::ProcessMenuPanel(const UIState& state) const {
    if (IsIsolationMode(state))
        return state.ChangeIsMainMenuOpened(false).ChangeIsMoreMenuOpen(false).ChangeIsSubtoolsOpened(false);
    // The main menu returns by itself once neither of the menus that replace it is open, unless an
    // exclusive panel is showing.
    if (state.IsMoreMenuOpen() || state.IsSubtoolsOpened() || IsClosedAllButOne(state)) return state;
    return state.ChangeIsMainMenuOpened(true);
}

}  // namespace atlas
