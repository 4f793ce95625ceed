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

// Each flag with the operation that gives a copy in which it is changed.
#define UI_STATE_FLAGS(FLAG)                                             \
    FLAG(IsPhoneMorePanelOpen, ChangeIsPhoneMorePanelOpen)               \
    FLAG(IsPhoneTopButtonsOpen, ChangeIsPhoneTopButtonsOpen)             \
    FLAG(IsPhoneSelectInfoOpen, ChangeIsPhoneSelectInfoOpen)             \
    FLAG(IsPhoneInfoContentOpen, ChangeIsPhoneInfoContentOpen)           \
    FLAG(IsPhoneTopMainPanelOpen, ChangeIsPhoneTopMainPanelOpen)         \
    FLAG(IsPhoneIsolationOpen, ChangeIsPhoneIsolationOpen)               \
    FLAG(IsMainMenuOpened, ChangeIsMainMenuOpened)                       \
    FLAG(IsSubtoolsOpened, ChangeIsSubtoolsOpened)                       \
    FLAG(IsMoreMenuOpen, ChangeIsMoreMenuOpen)                           \
    FLAG(IsSelectedPanelOpened, ChangeIsSelectedPanelOpened)             \
    FLAG(IsGlobalMenuOpened, ChangeIsGlobalMenuOpened)                   \
    FLAG(IsLearningChaptersOpen, ChangeIsLearningChaptersOpen)           \
    FLAG(IsSelectionMenuOpened, ChangeIsSelectionMenuOpened)             \
    FLAG(IsControlsButtonsOpen, ChangeIsControlsButtonOpened)            \
    FLAG(IsLabelsPanelOpened, ChangeIsLabelPanelOpened)                  \
    FLAG(IsPaintPanelOpened, ChangeIsPaintPanelOpened)                   \
    FLAG(IsInsertImagePanelOpened, ChangeIsInsertImagePanelOpened)       \
    FLAG(IsHelpPanelOpen, ChangeIsHelpPanelOpen)                         \
    FLAG(IsLanguagePanelOpen, ChangeIsLanguagePanelOpen)                 \
    FLAG(IsBookmarksPanelOpened, ChangeIsBookmarkPanelOpened)            \
    FLAG(IsColorizePanelOpened, ChangeIsColorizedPanelOpened)            \
    FLAG(IsGlobalSearchOpened, ChangeIsGlobalSearchOpened)               \
    FLAG(IsAboutPanelOpened, ChangeIsAboutPanelOpened)                   \
    FLAG(IsExportScreenOpened, ChangeIsExportScreenOpened)               \
    FLAG(IsMultiSelectPanelOpened, ChangeIsMultipleSelectPanelOpened)    \
    FLAG(IsHistoryOpened, ChangeIsHistoryOpened)                         \
    FLAG(IsInfoStateOpened, ChangeIsInfoStatusOpened)                    \
    FLAG(IsPhoneTopNavigationOpened, ChangeIsPhoneTopNavigationOpened)   \
    FLAG(IsBottomNavigationOpened, ChangeIsBottomNavigationOpened)       \
    FLAG(IsBreadcrumbPanelOpened, ChangeIsBreadcrumbPanelOpened)         \
    FLAG(IsStylesPanelOpened, ChangeIsStylesPanelOpened)                 \
    FLAG(IsRatePanelOpened, ChangeIsRatePanelOpened)                     \
    FLAG(IsWelcomePanelOpened, ChangeIsWelcomePanelOpen)                 \
    FLAG(IsTutorialPanelOpen, ChangeIsTutorialPanelOpen)                 \
    FLAG(IsSharePanelOpened, ChangeIsSharePanelOpened)                   \
    FLAG(IsLearningChaptersPanelOpen, ChangeIsLearningChaptersPanelOpen) \
    FLAG(IsRegionLockPanelOpen, ChangeIsRegionLockPanelOpen)             \
    FLAG(IsShortcutsPanelOpen, ChangeIsShortcutsPanelOpen)               \
    FLAG(IsAnatomyPromoOpened, ChangeIsAnatomyPromoOpened)

#define FLAG(Name, Change) Name,
enum class UIFlag { UI_STATE_FLAGS(FLAG) Count };
#undef FLAG

class UIState {
public:
    using Selection = std::shared_ptr<const SelectionState>;

#define FLAG(Name, Change)                          \
    bool Name() const { return Has(UIFlag::Name); } \
    UIState Change(bool isOpen) const { return With(UIFlag::Name, isOpen); }
    UI_STATE_FLAGS(FLAG)
#undef FLAG
    bool Has(UIFlag flag) const { return _flags[static_cast<std::size_t>(flag)]; }
    UIState With(UIFlag flag, bool isOpen) const;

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
