/*
 * Fills the about panel once, in Initialize, and after that answers to two sources: the resolution
 * event, which picks one of the two crew lists, and the panel's flag, which shows or hides it. The
 * close button and the escape key don't touch the panel; they tell the state manager, and the
 * panel follows the flag.
 */
#include "help/AboutPanelController.h"

#include "common/GlobalState.h"
#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "help/Links.h"
#include "help/prompts/RatePanelController.h"
#include "interaction/EscapeKey.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(AboutPanelController);

void AboutPanelController::Initialize() {
    if (!_scrollRect) engine::LogWarning("_scrollRect is not assigned.", GetNode());
    SetText(_version, engine::Device::Facts().version);

    const auto close = [] { UIStateManager::Instance().ClickedOnAboutButton(); };
    BindClick(_closeButton, this, close);
    HandleEscape(this, close);
    BindClick(_rateButton, this, &RatePanelController::Rate);
    SetActive(_rateButton, !Links::StorePage().empty());
    BindClick(_contactUsButton, this, [] { Links::WriteMail(); });
    SetActive(_contactUsButton, Links::HasContact());

    // The event tells only of changes, so the first choice is made here from the present size.
    UpdateCrewElement(engine::Device::ScreenWidth(), engine::Device::ScreenHeight());
    GlobalState::OnResolutionChange().Add(
        this, [this](const DeltaResolution& change) { UpdateCrewElement(change.New.x, change.New.y); });
    FollowFlag(this, UIFlag::IsAboutPanelOpened, [this](bool isOpen) {
        SetShown(isOpen);
        // Sets the same position at each opening, so the place where the reader stopped last time
        // is not kept.
        if (isOpen && _scrollRect) _scrollRect->SetVerticalPosition(1);
    });
}

void AboutPanelController::UpdateCrewElement(int width, int height) {
    SetActive(_crewVertical, width < height);
    SetActive(_crewHorizontal, width >= height);
}

}  // namespace atlas
