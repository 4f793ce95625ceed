/*
 * Runs the mode in which taps on the body place a pin. Begin takes the taps, OnBodyTapped places
 * or moves the pin and opens its panel, and Discard gives the taps back. Holding the taps is what
 * counts as placing.
 */
#include "annotation/pins/PinLabelController.h"

#include "annotation/pins/CustomPinPanel.h"
#include "annotation/pins/PinManager.h"
#include "common/Tracking.h"
#include "engine/ui/Label.h"
#include "interaction/EscapeKey.h"
#include "state/FollowState.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(PinLabelController);

PinLabelController* PinLabelController::Instance() { return PanelOfLayout<PinLabelController>(); }

void PinLabelController::Begin() {
    SendAnalyticsEvent("Pin Menu Opened");
    Tracking::Instance().Send(&ITrackingService::ToolPins, true);
    if (!std::exchange(_followsUser, true)) FollowUser();
    // Closing the panel calls Discard, which releases the taps and hides the notice. Both are
    // therefore set up again below, after this.
    if (_placedPinNode) CustomPinPanel::Instance()->ClosePanel();  // on to the next pin
    _taps.Take([this](const engine::MeshHit& hit) { OnBodyTapped(hit); }, nullptr);
    SetTextKey(_prompt, "PinLabel_SelectPlaceOnBody");
    ShowPanel();
}

// Who leaves the tools no longer wants a pin.
void PinLabelController::FollowUser() {
    HandleEscape(this, [this] { Discard(); });
    FollowState(this, [this](const UIState& state) {
        if (!state.IsSubtoolsOpened()) Discard();
    });
}

void PinLabelController::OnBodyTapped(const engine::MeshHit& hit) {
    PinManager& pins = *PinManager::Instance();
    _placedPinNode = pins.PlaceAt(hit, _placedPinNode);
    SetTextKey(_prompt, "PinLabel_ConfirmPlaceOnBody");
    CustomPinPanel::Instance()->ShowPanel(pins.GetCustomPinForSceneNode(_placedPinNode), false, [this] { Discard(); });
}

void PinLabelController::Discard() {
    if (!IsPlacing()) return;
    // Released first, because closing the pin's panel calls Discard again; that call finds no taps
    // held and returns at once.
    _taps.Release();
    if (std::exchange(_placedPinNode, nullptr)) CustomPinPanel::Instance()->ClosePanel();
    ClosePanel();
}

}  // namespace atlas
