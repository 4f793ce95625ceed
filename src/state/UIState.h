// The layout of the whole interface as one immutable value: which panels, menus and bars are open, and what is
// selected. Every panel decides from the newest state whether it is shown; nothing else records it. A change gives a
// new value.
#pragma once

#include <bitset>
#include <memory>
#include <string>

#include "state/BodySystemPanelState.h"
#include "state/LearningPanelState.h"
#include "state/SelectionState.h"

namespace atlas {

// How a panel goes together with others, and with the body behind them.
namespace PanelHabits {
enum Habit {
    Beside = 0,           // as menus, bars and small cards
    AloneOnTablets = 1,   // opened by ToggleExclusive; the layout from before comes back when it closes
    AloneOnPhones = 2,    // the bars leave while it is open
    GivesLayoutBack = 4,  // on phones, when it closes
    GivesBarsBack = 8,    // the same, but what was chosen or announced meanwhile stays
    CoversBody = 16,      // keys and buttons of the body systems rest
    HidesActions = 32,    // the bar that hides, fades and isolates the selection
    Tool = AloneOnTablets | AloneOnPhones | GivesLayoutBack,
    Page = AloneOnTablets | AloneOnPhones | GivesBarsBack
};
}

// Each flag with the operation that gives a copy in which it is changed, and the habits of its panel.
#define UI_STATE_FLAGS(FLAG)                                                                               \
    FLAG(IsPhoneMorePanelOpen, ChangeIsPhoneMorePanelOpen, Beside)                                         \
    FLAG(IsPhoneTopButtonsOpen, ChangeIsPhoneTopButtonsOpen, Beside)                                       \
    FLAG(IsPhoneSelectInfoOpen, ChangeIsPhoneSelectInfoOpen, Beside)                                       \
    FLAG(IsPhoneInfoContentOpen, ChangeIsPhoneInfoContentOpen, Beside)                                     \
    FLAG(IsPhoneTopMainPanelOpen, ChangeIsPhoneTopMainPanelOpen, Beside)                                   \
    FLAG(IsPhoneIsolationOpen, ChangeIsPhoneIsolationOpen, Beside)                                         \
    FLAG(IsMainMenuOpened, ChangeIsMainMenuOpened, Beside)                                                 \
    FLAG(IsSubtoolsOpened, ChangeIsSubtoolsOpened, Beside)                                                 \
    FLAG(IsMoreMenuOpen, ChangeIsMoreMenuOpen, Beside)                                                     \
    FLAG(IsSelectedPanelOpened, ChangeIsSelectedPanelOpened, Beside)                                       \
    FLAG(IsGlobalMenuOpened, ChangeIsGlobalMenuOpened, Beside)                                             \
    FLAG(IsLearningChaptersOpen, ChangeIsLearningChaptersOpen, Beside)                                     \
    FLAG(IsSelectionMenuOpened, ChangeIsSelectionMenuOpened, Beside)                                       \
    FLAG(IsControlsButtonsOpen, ChangeIsControlsButtonOpened, Beside)                                      \
    FLAG(IsLabelsPanelOpened, ChangeIsLabelPanelOpened, Tool | HidesActions)                               \
    FLAG(IsPaintPanelOpened, ChangeIsPaintPanelOpened, Tool | HidesActions)                                \
    FLAG(IsInsertImagePanelOpened, ChangeIsInsertImagePanelOpened, Tool | HidesActions)                    \
    FLAG(IsHelpPanelOpen, ChangeIsHelpPanelOpen, Tool | CoversBody)                                        \
    FLAG(IsLanguagePanelOpen, ChangeIsLanguagePanelOpen, CoversBody)                                       \
    FLAG(IsBookmarksPanelOpened, ChangeIsBookmarkPanelOpened, AloneOnTablets | GivesBarsBack | CoversBody) \
    FLAG(IsColorizePanelOpened, ChangeIsColorizedPanelOpened, Tool)                                        \
    FLAG(IsGlobalSearchOpened, ChangeIsGlobalSearchOpened, Tool)                                           \
    FLAG(IsAboutPanelOpened, ChangeIsAboutPanelOpened, Page | CoversBody)                                  \
    FLAG(IsExportScreenOpened, ChangeIsExportScreenOpened, AloneOnTablets | GivesLayoutBack)               \
    FLAG(IsMultiSelectPanelOpened, ChangeIsMultipleSelectPanelOpened, AloneOnPhones)                       \
    FLAG(IsHistoryOpened, ChangeIsHistoryOpened, AloneOnPhones)                                            \
    FLAG(IsInfoStateOpened, ChangeIsInfoStatusOpened, Beside)                                              \
    FLAG(IsPhoneTopNavigationOpened, ChangeIsPhoneTopNavigationOpened, Beside)                             \
    FLAG(IsBottomNavigationOpened, ChangeIsBottomNavigationOpened, Beside)                                 \
    FLAG(IsBreadcrumbPanelOpened, ChangeIsBreadcrumbPanelOpened, Beside)                                   \
    FLAG(IsStylesPanelOpened, ChangeIsStylesPanelOpened, Tool | HidesActions)                              \
    FLAG(IsRatePanelOpened, ChangeIsRatePanelOpened, Beside)                                               \
    FLAG(IsWelcomePanelOpened, ChangeIsWelcomePanelOpen, Beside)                                           \
    FLAG(IsTutorialPanelOpen, ChangeIsTutorialPanelOpen, Beside)                                           \
    FLAG(IsSharePanelOpened, ChangeIsSharePanelOpened, Page | HidesActions)                                \
    FLAG(IsLearningChaptersPanelOpen, ChangeIsLearningChaptersPanelOpen, Beside)                           \
    FLAG(IsRegionLockPanelOpen, ChangeIsRegionLockPanelOpen, Beside)                                       \
    FLAG(IsShortcutsPanelOpen, ChangeIsShortcutsPanelOpen, Beside)                                         \
    FLAG(IsAnatomyPromoOpened, ChangeIsAnatomyPromoOpened, Beside)

#define FLAG(Name, Change, Habits) Name,
enum class UIFlag { UI_STATE_FLAGS(FLAG) Count };
#undef FLAG

std::vector<UIFlag> PanelsThat(PanelHabits::Habit habit);

class UIState {
public:
    using Selection = std::shared_ptr<const SelectionState>;

#define FLAG(Name, Change, Habits)                  \
    bool Name() const { return Has(UIFlag::Name); } \
    UIState Change(bool isOpen) const { return With(UIFlag::Name, isOpen); }
    UI_STATE_FLAGS(FLAG)
#undef FLAG
    bool Has(UIFlag flag) const { return _flags[static_cast<std::size_t>(flag)]; }
    UIState With(UIFlag flag, bool isOpen) const;
    bool HasPanelThat(PanelHabits::Habit habit) const;

    const Selection& BodySelectionState() const { return _selection; }
    UIState ChangeBodySelectionState(Selection selection) const;
    BodySystemPanelState GetBodySystemPanelState() const { return _bodySystemPanel; }
    UIState ChangeBodySystemPanelState(BodySystemPanelState state) const;
    // The open state only.
    UIState ChangeIsBodySystemsPanelOpened(bool isOpen) const;
    const LearningPanelState& GetLearningPanelState() const { return _learningPanel; }
    UIState ChangeLearningPanelState(LearningPanelState state) const;

    // Only the selection stays.
    UIState CloseAll() const { return UIState().ChangeBodySelectionState(_selection); }

    // Several lines for the log; model objects by their ids.
    std::string Dump() const;

private:
    std::bitset<static_cast<std::size_t>(UIFlag::Count)> _flags;
    Selection _selection;
    BodySystemPanelState _bodySystemPanel;
    LearningPanelState _learningPanel;
};

}  // namespace atlas
