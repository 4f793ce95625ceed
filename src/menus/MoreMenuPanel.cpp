/*
 * Binds the entries of the menu, hides those that do not apply here, and opens and closes the
 * panel behind its own flag. Which entries appear is decided once, in Initialize.
 */
#include "menus/MoreMenuPanel.h"

#include "engine/app/Device.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "menus/MenuEntries.h"
#include "state/UIStateManager.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(MoreMenuPanel);

// Whatever is neither Android nor iOS counts as a computer, so a new platform would get the
// shortcuts entry.
static bool IsComputer() {
    const engine::PlatformKind platform = engine::Device::Facts().platform;
    return platform != engine::PlatformKind::Android && platform != engine::PlatformKind::IOS;
}

void MoreMenuPanel::Initialize() {
    BindClick(_exitButton, this, [] { UIStateManager::Instance().ClickedOnMainMenu(); });
    BindClick(_helpButton, this, &MenuEntries::Help);
    BindClick(_aboutButton, this, &MenuEntries::About);
    BindClick(_optionsButton, this, &MenuEntries::Language);
    BindClick(_shortcutsButton, this, [] { UIStateManager::Instance().ClickedOnShortcutsPanelOpen(); });
    BindClick(_feedbackButton, this, &MenuEntries::Feedback);
    BindClick(_tabreloButton, this, &MenuEntries::Books);
    SetActive(_updateDBButton, false);
    SetActive(_shortcutsButton, IsComputer());
    SetActive(_feedbackButton, MenuEntries::HasFeedback());
    SetActive(_tabreloButton, MenuEntries::HasBooks());
}

bool MoreMenuPanel::ShowPanel() {
    // The state may ask again while the menu is open. The first call finds false, sets true and
    // goes on; the second finds true and returns false, so the user's scrolling is not put back to
    // 0. ClosePanel clears the flag for the next opening.
    if (std::exchange(_isOpen, true)) return false;
    if (_entries) _entries->SetHorizontalPosition(0);
    return PanelController::ShowPanel();
}

}  // namespace atlas
