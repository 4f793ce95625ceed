/*
 * Runs the phone's menu sheet from the interface state. The cross and a tap on the scene do not
 * close it themselves: they report a click on the main menu, the flag changes, and Close follows
 * from that. While the sheet is open it holds the scene's taps, and each state that arrives
 * refreshes the entries that an isolation blocks.
 */
#include "menus/phone/PhoneMainMenuPanel.h"

#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "menus/MenuEntries.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/theme/ButtonDecorator.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(PhoneMainMenuPanel);

namespace {

bool IsIsolated() { return UIStateManager::CurrentBodySelection().IsIsolationMode(); }

// Asks at the moment of the click, because the buttons are only enabled or disabled when a state
// arrives with the menu open.
void UnlessIsolated(void (*entry)()) {
    if (!IsIsolated()) entry();
}

void ToggleMenu() { UIStateManager::Instance().ClickedOnMainMenu(); }

}  // namespace

void PhoneMainMenuPanel::Initialize() {
    // Opening hangs on this flag alone, since Open takes the taps and resets the scrolling; the
    // selection is followed separately, from the whole state.
    FollowFlag(this, UIFlag::IsMainMenuOpened, [this](bool isOpen) { isOpen ? Open() : Close(); });
    FollowState(this, [this](const UIState& state) {
        if (state.IsMainMenuOpened()) FollowSelection(state);
    });
    BindButtons();
    SetActive(_feedbackButton, MenuEntries::HasFeedback());
    SetActive(_tabreloButton, MenuEntries::HasBooks());
}

void PhoneMainMenuPanel::BindButtons() {
    BindClick(_closeButton, this, &ToggleMenu);
    BindClick(_imageButton, this, &PhoneMainMenuPanel::OnImageClicked);
    BindClick(_labelsButton, this, &PhoneMainMenuPanel::OnLabelsClicked);
    BindClick(_penButton, this, &PhoneMainMenuPanel::OnPaint2dClicked);
    BindClick(_learningButton, this, &PhoneMainMenuPanel::OnLearningButton);
    BindClick(_shareButton, this, &PhoneMainMenuPanel::OnShareButton);
    BindClick(_stylesButton, this, &MenuEntries::Styles);
    BindClick(_helpButton, this, &MenuEntries::Help);
    BindClick(_aboutButton, this, &MenuEntries::About);
    BindClick(_ePostersButton, this, &MenuEntries::EPosters);
    BindClick(_ePostersSaveButton, this, &MenuEntries::SaveView);
    BindClick(_optionsButton, this, &MenuEntries::Language);
    BindClick(_feedbackButton, this, &MenuEntries::Feedback);
    BindClick(_tabreloButton, this, &MenuEntries::Books);
}

void PhoneMainMenuPanel::OfferUpdate(bool isOffered) { SetActive(_updateDatabaseButton, isOffered); }

// The strip stays within reach below the open menu, and its cross ends an isolation.
void PhoneMainMenuPanel::FollowSelection(const UIState& state) {
    SetActive(_selectPanelSpacer, state.IsSelectedPanelOpened());
    // These five are the ones whose clicks go through UnlessIsolated; keep the two sets the same,
    // or a button would look usable and do nothing. The others stay usable during an isolation.
    for (const auto& button : {_labelsButton, _penButton, _imageButton, _learningButton, _shareButton})
        ButtonDecorator::Enable(button, !IsIsolated());
}

void PhoneMainMenuPanel::Open() {
    ShowPanel();
    // Both handlers, for a tap that hits a mesh and for one that gives only a position, do the
    // same, so it does not matter where the scene is touched.
    _taps.Take([](const engine::MeshHit&) { ToggleMenu(); }, [](engine::Vector2) { ToggleMenu(); });
    // Puts the list back to the same end at each opening, wherever it was left.
    if (_scrollRect) _scrollRect->SetVerticalPosition(1);
}

void PhoneMainMenuPanel::Close() {
    ClosePanel();
    // Pairs with Take in Open; without it, taps on the scene would go on toggling the menu after
    // it has closed.
    _taps.Release();
}

void PhoneMainMenuPanel::OnLabelsClicked() { UnlessIsolated(&MenuEntries::Labels); }
void PhoneMainMenuPanel::OnPaint2dClicked() { UnlessIsolated(&MenuEntries::Pen); }
void PhoneMainMenuPanel::OnImageClicked() { UnlessIsolated(&MenuEntries::Image); }
void PhoneMainMenuPanel::OnLearningButton() { UnlessIsolated(&MenuEntries::Learning); }
void PhoneMainMenuPanel::OnShareButton() { UnlessIsolated(&MenuEntries::Share); }

}  // namespace atlas
