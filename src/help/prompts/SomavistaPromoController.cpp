/*
 * Binds the buttons and then follows the promo flag, which alone shows and hides the panel.
 * Without a store page Initialize leaves before both.
 */
#include "help/prompts/SomavistaPromoController.h"

#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/io/Desktop.h"
#include "engine/ui/Button.h"
#include "help/Links.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(SomavistaPromoController);

void SomavistaPromoController::Initialize() {
    if (Links::PromotedStorePage().empty()) return;
    const engine::PlatformKind platform = engine::Device::Facts().platform;
    // At most one store button is visible; on other platforms both are hidden, though both lead to
    // the same link.
    SetActive(_androidStoreButton, platform == engine::PlatformKind::Android);
    SetActive(_iosStoreButton, platform == engine::PlatformKind::IOS);
    BindClick(_androidStoreButton, this, &OpenSomavista);
    BindClick(_iosStoreButton, this, &OpenSomavista);
    // Changes the state and not the panel; the follower below then hides it.
    BindClick(_noButton, this, [] { UIStateManager::Instance().ChangeSomavistaPromoState(false); });
    FollowFlag(this, UIFlag::IsAnatomyPromoOpened, [this](bool isOpen) {
        engine::LogInfo(isOpen ? "Show Somavista Promo" : "Close Somavista Promo");
        SetShown(isOpen);
    });
}

void SomavistaPromoController::OpenSomavista() { engine::Desktop::OpenLink(Links::PromotedStorePage()); }

}  // namespace atlas
