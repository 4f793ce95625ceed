// The single state machine of the interface. A caller builds a new state, or names what was clicked; the manager passes
// it through the rules of the layout, appends it to its list of states and raises one event with the old and the new.
//
// A listener may commit a further change while it is told of one. The listeners after it then hear the older change
// last, so whoever follows the present state reads CurrentState().
#pragma once

#include <deque>
#include <memory>
#include <optional>
#include <string_view>

#include "engine/scene/Event.h"
#include "state/UIState.h"

namespace atlas {

class UITransitionProcessor;

struct DeltaState {
    UIState OldState;
    UIState NewState;
};

class UIStateManager : public engine::Object {
public:
    static UIStateManager& Instance();
    UIStateManager();
    ~UIStateManager() override;

    // The reference stays good when a newer state takes its place.
    const UIState& CurrentState() const { return _states.back(); }
    static const SelectionState& CurrentBodySelection() { return *Instance().CurrentState().BodySelectionState(); }
    // Every state ever committed, the oldest first.
    const std::deque<UIState>& States() const { return _states; }
    engine::Event<const DeltaState&> OnSelectionChangedHandler;

    UIState Process(const UIState& source);
    void ChangeState(const UIState& state);
    // Whoever listens hears once of all that is changed meanwhile, when everything is done.
    void ChangeTogether(const std::function<void()>& change);
    // After the body was replaced: all states name the objects of the new one.
    void MapModelObjects(const ModelObjectMapping& mapping);

    // --- panels that replace each other ---
    void ClickedOnColorize();
    void ClickedOnLabelToolsPanelClicked() { ToggleExclusive(UIFlag::IsLabelsPanelOpened, "Labels Menu Opened"); }
    void ClickedOnPaintPanelClicked() { ToggleExclusive(UIFlag::IsPaintPanelOpened, "Paint Menu Opened"); }
    void ClickedOnInsertImagePanelClicked() { ToggleExclusive(UIFlag::IsInsertImagePanelOpened, "Image Menu Opened"); }
    void ClickedOnBookmarksButton() { ToggleExclusive(UIFlag::IsBookmarksPanelOpened, "Bookmarks Opened"); }
    void ClickedOnAboutButton() { ToggleExclusive(UIFlag::IsAboutPanelOpened, "About Menu Opened"); }
    void ClickedOnShareButton() { ToggleExclusive(UIFlag::IsSharePanelOpened, "Share Menu Opened"); }
    void ClickedOnStylesPanelButton() { ToggleExclusive(UIFlag::IsStylesPanelOpened, "Styles Opened"); }
    void ClickedOnHelpButton() { ToggleExclusive(UIFlag::IsHelpPanelOpen, ""); }
    void ClickedOnExportScreen() { OpenAlone(UIFlag::IsExportScreenOpened); }
    void ChangeGlobalSearchOpened(bool opening);
    void ChangeLearningPanelState(const LearningPanelState& state);

    // --- panels beside others ---
    void ClickedOnHistoryButton();
    void ChangeMultiSelectionPanelState(bool isOpened);
    void ClickedOnMainMenu();
    void ClickedOnMenuSubtools();
    void ClickedOnMoreMenu();
    void ChangeLanguagePanelState(bool isOpen);
    void ClickedOnShowInfoSelectPanelButton() { Toggle(UIFlag::IsSelectedPanelOpened); }
    void ClickedOnBreadcrumb() { Toggle(UIFlag::IsBreadcrumbPanelOpened); }
    void ClickedOnRateButton() { Toggle(UIFlag::IsRatePanelOpened); }
    void ClickedOnWelcomeButton() { Toggle(UIFlag::IsWelcomePanelOpened); }
    void ClickedOnTutorialButton() { Toggle(UIFlag::IsTutorialPanelOpen); }
    void ClickedOnRegionLockButton() { Toggle(UIFlag::IsRegionLockPanelOpen); }
    void ClickedOnShortcutsPanelOpen() { Toggle(UIFlag::IsShortcutsPanelOpen); }
    void ClickedOnPhoneMorePanelButton() { Toggle(UIFlag::IsPhoneMorePanelOpen); }
    void ClickedOnPhoneSelectInfoButton() { Toggle(UIFlag::IsPhoneSelectInfoOpen); }
    void ClickedOnPhoneInfoContent(std::optional<bool> dontClose = std::nullopt);
    void ChangeLearningChaptersPanelState(bool isOpened) { Put(UIFlag::IsLearningChaptersOpen, isOpened); }
    void ChangeSomavistaPromoState(bool isOpened) { Put(UIFlag::IsAnatomyPromoOpened, isOpened); }

    void ChangeBodySelectionState(UIState::Selection selection);
    void ChangeBodySystemPanelState(BodySystemPanelState state);

private:
    void Commit(const UIState& state);  // without the rules
    void Tell(const UIState& before);
    void Put(UIFlag flag, bool isOpen) { ChangeState(CurrentState().With(flag, isOpen)); }
    void Toggle(UIFlag flag) { Put(flag, !CurrentState().Has(flag)); }
    void OpenAlone(UIFlag flag) { ChangeState(CurrentState().CloseAll().With(flag, true)); }
    void ToggleExclusive(UIFlag flag, std::string_view usageEvent);

    std::deque<UIState> _states;
    bool _isSilent = false;
    std::unique_ptr<UITransitionProcessor> _transitionProcessor;
};

}  // namespace atlas
