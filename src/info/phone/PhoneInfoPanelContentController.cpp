/*
 * Shows the chosen page, keeps a caption in step with it, and opens the page when a part is picked
 * while it is closed. Whether the page is open is held by the interface state, so opening and
 * leaving go through UIStateManager. Leaving ends a running isolation first and closes the page
 * second.
 */
#include "info/phone/PhoneInfoPanelContentController.h"

#include "body/model/BodyModelManager.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/selection/BodySceneActionController.h"
#include "state/UIStateManager.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(PhoneInfoPanelContentController);

PhoneInfoPanelContentController* PhoneInfoPanelContentController::Instance() {
    return PanelOfLayout<PhoneInfoPanelContentController>();
}

void PhoneInfoPanelContentController::EndIsolation() {
    const BodyModelManager& body = BodyModelManager::Instance();
    // The action gets a list of its own, so that changes to the selection while it runs do not
    // alter what it works on.
    if (body.IsIsolationMode())
        BodySceneActionController::Instance().MakeAction(SceneAction::Deisolate,
                                                         ModelObjectList(body.SelectedObjects()), false);
}

void PhoneInfoPanelContentController::Leave() {
    UIStateManager& states = UIStateManager::Instance();
    if (states.CurrentState().IsPhoneInfoContentOpen()) EndIsolation();
    // Asked anew, because ending the isolation is an action of its own and the page may no longer
    // be open after it.
    if (states.CurrentState().IsPhoneInfoContentOpen()) states.ClickedOnPhoneInfoContent();
}

void PhoneInfoPanelContentController::Initialize() {
    if (PartsPage()) PartsPage()->OnSwitchedCoverType.Add(this, [this](CoverType) { Localize(); });
}

void PhoneInfoPanelContentController::Select(InfoPanelContentType contentType, bool, Callback onCompletionFinished,
                                             bool clickedByUser) {
    SwitchTo(contentType);
    if (NeedsIsolation(contentType)) {
        // A page that needs isolation starts without a chosen part. If BeginIsolation returns
        // true, this call ends there and shows nothing itself; otherwise the camera is framed on
        // the selection and the page is shown below.
        if (PartsPage()) PartsPage()->Select(PartOnSide(nullptr), false);
        if (BeginIsolation()) return;
        FrameIsolated();
    }
    ShowCurrentPage(std::move(onCompletionFinished));
    // While the caption is still the default one, a Brief page that the program has opened leaves
    // it alone.
    if (contentType == InfoPanelContentType::Brief && !clickedByUser && _captionKey != DefaultCaption)
        SetCaption("Phone_Info_Brief");
    Render();
}

void PhoneInfoPanelContentController::FrameIsolated() {
    if (!UIStateManager::Instance().CurrentState().IsSelectedPanelOpened()) return;
    ObjectZoomer().IsolationFocus(BodyModelManager::Instance().SelectedObjects(),
                                  {.resetModelToDefaultPosition = true, .zoomCloser = true});
}

void PhoneInfoPanelContentController::Select(const PartOnSide& picked, bool isClickedByUser) {
    // Asked before the base class takes the pick, since that call may change the answer.
    const bool opensPage = MustOpenPartsPageFor(picked.part);
    InfoPanelContentController::Select(picked, isClickedByUser);
    UIStateManager& states = UIStateManager::Instance();
    if (!opensPage || states.CurrentState().IsPhoneInfoContentOpen()) return;
    Localize();
    // Both flags change in one state, so that followers never see the page and the menu open
    // together in between.
    states.ChangeState(states.CurrentState().ChangeIsPhoneInfoContentOpen(true).ChangeIsPhoneSelectInfoOpen(false));
    // Opening has shown the page anew, without a part.
    PartsPage()->Select(picked, isClickedByUser);
}

void PhoneInfoPanelContentController::SetCaption(std::string_view key) {
    // The exchange stores the new key and compares the old one, so the label is written only on a
    // change. A first call with DefaultCaption therefore leaves the label's text as it was.
    if (std::exchange(_captionKey, key) != key) SetTextKey(selectedInfo, key);
}

void PhoneInfoPanelContentController::Localize() {
    // A cover type without a case of its own keeps the caption that is there.
    switch (CurrentCoverType()) {
        case CoverType::Part:
            return SetCaption("Phone_Info_Parts");
        case CoverType::Surface:
            return SetCaption("Phone_Info_Surfaces");
        case CoverType::All:
            return SetCaption("Phone_Info_All");
        default:
            return;
    }
}

}  // namespace atlas
