/*
 * Counts the starts of the program in two settings and decides from them when to ask for a rating.
 * The panel is driven by the interface state: the buttons and the start check toggle one flag, and
 * the follower set up in Initialize answers by showing or closing the panel. Within an open panel
 * the stars decide whether the rate button leads to the store or to the second page.
 */
#include "help/prompts/RatePanelController.h"

#include "common/SettingsStore.h"
#include "engine/base/Log.h"
#include "engine/io/Desktop.h"
#include "engine/io/Settings.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "help/Links.h"
#include "interaction/EscapeKey.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/theme/ButtonDecorator.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

using engine::Settings;

REGISTER_CLASS(RatePanelController);

namespace {

constexpr std::string_view StartCounter = "RatePanelController";
constexpr std::string_view StartThreshold = "RatePanelController_Count";
constexpr int StarsOfTheSatisfied = 4;

void TogglePrompt() { UIStateManager::Instance().ClickedOnRateButton(); }

// Stores the refusal that CheckShowOnRun looks at first, then closes the panel by toggling its
// flag.
void Retire() {
    SettingsStore::SetDontShowRatePanel();
    TogglePrompt();
}

void RateAndRetire() {
    RatePanelController::Rate();
    Retire();
}

// The current run counts as the first, hence 1 and not 0.
void CountAnew(int threshold) {
    Settings::SetInt(StartCounter, 1);
    Settings::SetInt(StartThreshold, threshold);
}

}  // namespace

void RatePanelController::Rate() { engine::Desktop::OpenLink(Links::StorePage()); }
void RatePanelController::OpenSomavista() { engine::Desktop::OpenLink(Links::PromotedStorePage()); }

void RatePanelController::Initialize() {
    if (Links::StorePage().empty()) return;
    WireFirstPage();
    WireSecondPage();
    HandleEscape(this, &TogglePrompt);
    FollowFlag(this, UIFlag::IsRatePanelOpened, [this](bool isOpen) {
        engine::LogInfo(isOpen ? "Show Rate" : "Close Rate");
        isOpen ? Show() : Close();
    });
    Delay(OpenAfter, [this] { CheckShowOnRun(); });
}

void RatePanelController::WireFirstPage() {
    // The init capture copies the position into each listener and moves on. The toggle's new value
    // is ignored: a click on index 2 means three stars, whether that star was on or off.
    for (int index = 0; const auto& star : _stars)
        star->OnValueChanged.Add(this, [this, index = index++](bool) { OnStarValueChanged(index); });
    // Zero stars need no case here, since FillStars disables the button for them.
    BindClick(_rateButton, this, [this] { GetStars() < StarsOfTheSatisfied ? ShowSecondPage(true) : RateAndRetire(); });
    BindClick(_noButton, this, [this] { ShowSecondPage(true); });
    BindClick(_closeButton, this, &TogglePrompt);
    BindClick(_dontShowButton, this, &Retire);
    // Read before Show records a showing, so the button is missing while the panel is offered for
    // the first time.
    SetActive(_dontShowButton, SettingsStore::GetRatePanelShown());
}

void RatePanelController::WireSecondPage() {
    BindClick(_noPanelCloseButton, this, &TogglePrompt);
    BindClick(_noPanelRateButton, this, &RateAndRetire);
    BindClick(_noPanelEmailButton, this, [] { Links::WriteMail(); });
    SetActive(_noPanelEmailButton, Links::HasContact());
    BindClick(_noPanelSomavistaButton, this, &OpenSomavista);
    SetActive(_noPanelSomavistaButton, !Links::PromotedStorePage().empty());
}

void RatePanelController::CheckShowOnRun() {
    if (SettingsStore::GetDontShowRatePanel()) return;
    if (!Settings::Has(StartCounter)) CountAnew(MinStartTimes);
    const int starts = Settings::GetInt(StartCounter), threshold = Settings::GetInt(StartThreshold);
    // With the defaults 2 and 4: the first run begins at 1/2 and stores 2, the second finds 2/2
    // and asks. That run begins anew at 1/4, the next three store 2, 3 and 4, and the sixth asks
    // again.
    if (starts < threshold) {
        engine::LogInfo(engine::Format("RATE PANEL CURRENT COUNT {0}/{1}", starts, threshold));
        return Settings::SetInt(StartCounter, starts + 1);
    }
    engine::LogInfo("SHOW RATE PANEL");
    CountAnew(MaxStartTimes);
    TogglePrompt();
}

void RatePanelController::Show() {
    SettingsStore::SetRatePanelShown();
    ShowPanel();
    FillStars(0);
}

void RatePanelController::Close() {
    // Brings the first page back, so that the next showing does not begin on the second.
    ShowSecondPage(false);
    ClosePanel();
}

void RatePanelController::ShowSecondPage(bool isShown) {
    SetActive(_firstPage, !isShown);
    SetActive(_noPanel, isShown);
}

int RatePanelController::GetStars() const {
    return static_cast<int>(std::ranges::count_if(_stars, [](const auto& star) { return star->IsOn(); }));
}

void RatePanelController::OnStarValueChanged(int selectedIndex) { FillStars(selectedIndex + 1); }

void RatePanelController::FillStars(int count) {
    // Set silently, because a raised change would come back through OnStarValueChanged. A count of
    // 3 lights the indices 0, 1 and 2, so GetStars can read the rating by counting.
    for (int index = 0; const auto& star : _stars) star->SetIsOnSilently(index++ < count);
    ButtonDecorator::Enable(_rateButton, count > 0);
}

}  // namespace atlas
