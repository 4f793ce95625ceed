/*
 * Makes a pressed tab open the phone's content, switch the page and put its key in the caption.
 * The base classes still handle the press itself; the overrides here add what must happen before
 * and after it. Render just enables or disables the tabs, and renews the caption for the organ
 * page.
 */
#include "info/phone/PhoneActionButtons.h"

#include "engine/ui/Button.h"
#include "info/phone/PhoneInfoContentPanel.h"
#include "info/phone/PhoneInfoPanelContentController.h"
#include "state/UIStateManager.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/theme/ButtonDecorator.h"

namespace atlas {

REGISTER_CLASS(PhoneSkeletalActionButtons);
REGISTER_CLASS(PhoneSkeletalPanelActionButtons);
REGISTER_CLASS(PhoneSkeletalPartsActionButtons);

namespace {

using enum InfoPanelContentType;

PhoneInfoPanelContentController& Panel() { return *PhoneInfoPanelContentController::Instance(); }
void OpenContent() { UIStateManager::Instance().ClickedOnPhoneInfoContent(true); }

}  // namespace

void PhoneSkeletalPanelActionButtons::Render(InfoPanelContentType currentInfoType, bool hasContent) {
    const bool showsOrgans =
        currentInfoType == UrogenitalGroup && UIStateManager::Instance().CurrentState().IsPhoneInfoContentOpen();
    for (const ActionButton* tab : Tabs()) {
        // Without hasContent all tabs are on. With it, the pages of one structure and Related go
        // off.
        ButtonDecorator::Enable(tab->Button(), !hasContent || !(IsOfOneStructure(tab->page) || tab->page == Related));
        if (showsOrgans && tab->page == UrogenitalGroup) Panel().SetCaption(tab->Key());  // it goes by the organ
    }
}

void PhoneSkeletalPanelActionButtons::Press(const ActionButton& tab) {
    // Pages that need isolation have the content opened before the press is handled, others after
    // it. ConnectiveJoint does not end a running isolation here.
    const bool isolates = NeedsIsolation(tab.page);
    if (isolates)
        OpenContent();
    else if (tab.page != ConnectiveJoint)
        PhoneInfoPanelContentController::EndIsolation();
    SkeletalPanelActionButtons::Press(tab);
    Panel().SetCaption(tab.Key());
    if (!isolates) OpenContent();
}

void PhoneSkeletalPartsActionButtons::Render(CoverType, bool hasContent) {
    for (const ActionButton* tab : Tabs()) ButtonDecorator::Enable(tab->Button(), !hasContent);
}

void PhoneSkeletalPartsActionButtons::Press(const ActionButton& tab) {
    OpenContent();
    // Landmarks is chosen first, so that the base class handles the press with that page already
    // in place.
    Panel().Select(Landmarks, true, nullptr, true);
    SkeletalPartsActionButtons::Press(tab);
    Panel().SetCaption(tab.Key());
}

}  // namespace atlas
