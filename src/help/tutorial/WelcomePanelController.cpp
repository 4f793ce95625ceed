/*
 * Turns the two buttons into changes of the interface state, and lets the welcome flag show and
 * hide the panel.
 */
#include "help/tutorial/WelcomePanelController.h"

#include "common/GlobalState.h"
#include "engine/base/Log.h"
#include "engine/ui/Button.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(WelcomePanelController);

void WelcomePanelController::Initialize() {
    BindClick(_continueButton, this, [] { UIStateManager::Instance().ClickedOnWelcomeButton(); });
    BindClick(_tutorialButton, this, [] {
        // The first click takes the welcome flag back and so closes this panel; the second raises
        // the tutorial flag, which the help panel answers by opening.
        UIStateManager::Instance().ClickedOnWelcomeButton();
        UIStateManager::Instance().ClickedOnTutorialButton();
    });
    FollowFlag(this, UIFlag::IsWelcomePanelOpened, [this](bool isOpen) {
        engine::LogInfo(isOpen ? "Show welcome" : "Close welcome");
        SetShown(isOpen);
    });
}

void WelcomePanelController::CheckFirstTimeRun() {
    // The click toggles, so this opens the panel only while it is closed.
    if (GlobalState::IsFirstTimeRun()) UIStateManager::Instance().ClickedOnWelcomeButton();
}

}  // namespace atlas
