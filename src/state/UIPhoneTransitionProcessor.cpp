/*
 * Turns a requested interface state into one that fits a phone's screen, where few panels can be
 * open together. Process sends the request through a chain of rules, each of which takes the
 * result of the one before and returns a new state. The order matters: panels that cover others
 * are settled first, and the later rules derive the buttons and bars from them. Where two rules
 * set the same flag, the later one wins.
 */
#include "state/UIPhoneTransitionProcessor.h"

#include "state/UIStateManager.h"

namespace atlas {

using enum UIFlag;

UIState UIPhoneTransitionProcessor::Process(const UIState& source, int) {
    UIState state = WithoutIdleColorizePanel(ProcessInfoContentPanel(source));
    // Whatever has taken the whole screen gives the navigation bars back when it closes.
    for (const UIFlag panel : PanelsThat(PanelHabits::GivesLayoutBack)) state = CloseRule(state, panel);
    // These pages use the narrower rule, which keeps the request's rate panel and chosen body
    // system.
    for (const UIFlag page : PanelsThat(PanelHabits::GivesBarsBack)) state = LayoutOnlyCloseRule(state, page);
    state = ProcessMultipleSelectPanel(state);
    state = ProcessLearning(state);
    state = ProcessMorePanel(state);
    // Has to follow the two rules above, because it reads whether learning and the more panel are
    // still open.
    state = ProcessTopButtons(state);
    state = ProcessModelControlButtonsController(state);
    state = ProcessSelectPanel(state);
    state = ProcessBodySystemsPanel(state);
    // Comes last because it needs the selected panel as ProcessSelectPanel has left it.
    return state.ChangeIsPhoneIsolationOpen(IsIsolationMode(state) && state.IsSelectedPanelOpened() &&
                                            !state.IsPhoneInfoContentOpen());
}

// A page about nothing closes by itself, and does not open: the layout stays with its navigation bars.
UIState UIPhoneTransitionProcessor::ProcessInfoContentPanel(const UIState& request) const {
    // The manager's current state tells a page that is about to open from one that is open
    // already.
    const UIState& current = UIStateManager::Instance().CurrentState();
    const bool showsNothing = request.IsPhoneInfoContentOpen() && !IsAnythingSelected(request);
    // Everything else in the request is dropped; only its selection is carried into the current
    // state.
    if (showsNothing && !current.IsPhoneInfoContentOpen())
        return current.ChangeBodySelectionState(request.BodySelectionState());
    // The page was chosen in the strip, which does not come back for that.
    return LayoutOnlyCloseRule(showsNothing ? request.ChangeIsPhoneInfoContentOpen(false) : request,
                               IsPhoneInfoContentOpen)
        .ChangeIsPhoneSelectInfoOpen(request.IsPhoneSelectInfoOpen());
}

UIState UIPhoneTransitionProcessor::LayoutOnlyCloseRule(const UIState& request, UIFlag page) const {
    // CloseRule may answer with an earlier layout. What the user has changed since, the rate panel
    // and the body system, is taken from the request again.
    const UIState earlier = CloseRule(request, page).ChangeIsRatePanelOpened(request.IsRatePanelOpened());
    const BodySystemsType chosen = request.GetBodySystemPanelState().CurrentBodySystemsType;
    // Unknown means that the request names no system, so the one in the result stays.
    if (chosen == BodySystemsType::Unknown) return earlier;
    return earlier.ChangeBodySystemPanelState(earlier.GetBodySystemPanelState().ChangeCurrentBodySystem(chosen));
}

bool UIPhoneTransitionProcessor::IsClosedAllButOne(const UIState& state) {
    return IsLearningOpened(state) || state.HasPanelThat(PanelHabits::AloneOnPhones);
}

// While the information page is open the request passes unchanged. Otherwise an earlier layout, if
// there is one, comes back without its main menu.
UIState UIPhoneTransitionProcessor::ProcessCloseAllButOne(const UIState& request, const IsOpened& isOpened) const {
    if (request.IsPhoneInfoContentOpen()) return request;
    const std::optional<UIState> earlier = EarlierLayout(request, isOpened);
    return earlier ? earlier->ChangeIsMainMenuOpened(false) : request;
}

UIState UIPhoneTransitionProcessor::ProcessMultipleSelectPanel(const UIState& source) const {
    // The history has taken its place.
    const bool isReplaced = !IsClosedAllButOne(source) || source.IsHistoryOpened();
    // The close rule is applied only while learning or a panel that stands alone is open and the
    // history is not.
    const UIState state = isReplaced ? source : CloseRule(source, IsMultiSelectPanelOpened);
    if (!state.IsMultiSelectPanelOpened() || !IsAnythingSelected(state)) return state;
    return state.ChangeIsControlsButtonOpened(true).ChangeIsBodySystemsPanelOpened(false);
}

UIState UIPhoneTransitionProcessor::ProcessMorePanel(const UIState& state) const {
    if (!state.IsPhoneMorePanelOpen()) return state;
    // The more panel gives way to these; otherwise it stays and closes the main menu instead.
    if (IsClosedAllButOne(state) || state.IsPhoneSelectInfoOpen()) return state.ChangeIsPhoneMorePanelOpen(false);
    return state.ChangeIsMainMenuOpened(false);
}

UIState UIPhoneTransitionProcessor::ProcessTopButtons(const UIState& state) const {
    const bool isCovered = state.IsPhoneMorePanelOpen() || state.IsMainMenuOpened() || state.IsPhoneInfoContentOpen() ||
                           state.IsPhoneSelectInfoOpen() || IsClosedAllButOne(state);
    return state.ChangeIsPhoneTopButtonsOpen(!isCovered);
}

UIState UIPhoneTransitionProcessor::ProcessModelControlButtonsController(const UIState& state) const {
    const bool isFree = !IsIsolationMode(state) && !state.IsMainMenuOpened() && !state.IsPhoneInfoContentOpen() &&
                        !state.IsPhoneSelectInfoOpen() && !IsClosedAllButOne(state);
    // An open multi-selection panel brings the controls even in isolation or under a menu,
    // provided that something is selected or isolated.
    if (IsAnythingSelected(state) && (isFree || state.IsMultiSelectPanelOpened()))
        return state.ChangeIsControlsButtonOpened(true).ChangeIsBodySystemsPanelOpened(false);
    // In isolation without that panel, both the controls and the body systems are off after this
    // line.
    return state.ChangeIsControlsButtonOpened(false).ChangeIsBodySystemsPanelOpened(!IsIsolationMode(state));
}

UIState UIPhoneTransitionProcessor::ProcessSelectPanel(const UIState& state) const {
    // Counts the selected objects only, not the isolated ones.
    const std::size_t selected = state.BodySelectionState()->Selected().size();
    const bool showsOne = selected == 1 && !state.IsMultiSelectPanelOpened() && !IsClosedAllButOne(state);
    // The information page keeps the selected panel open whatever the count is.
    if (showsOne || state.IsPhoneInfoContentOpen()) return state.ChangeIsSelectedPanelOpened(true);
    const UIState closed = state.ChangeIsSelectedPanelOpened(false);
    // With two objects selected in isolation, the rule before has switched the controls off and
    // this switches them on again. With none or one they stay as they were.
    return selected >= 2 ? closed.ChangeIsControlsButtonOpened(true) : closed;
}

// Has the last word on the body-systems panel: it overwrites what the earlier rules set, and so
// must run after the selected panel and the controls are settled.
UIState UIPhoneTransitionProcessor::ProcessBodySystemsPanel(const UIState& state) const {
    const bool isCovered = state.IsMainMenuOpened() || state.IsPhoneMorePanelOpen() || state.IsSelectedPanelOpened() ||
                           state.IsControlsButtonsOpen() || state.IsPhoneInfoContentOpen() || IsIsolationMode(state) ||
                           IsClosedAllButOne(state);
    return state.ChangeIsBodySystemsPanelOpened(!isCovered);
}

}  // namespace atlas
