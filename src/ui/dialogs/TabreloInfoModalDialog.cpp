/*
 * Shows a panel that leads to a companion product's pages, and hides it again. ShowPanel brings
 * the panel up and sets its link buttons through Open, which ties each to one link of CodeUtils
 * and hides those whose address is empty; the cancel button leads to ClosePanel.
 */
#include "ui/dialogs/TabreloInfoModalDialog.h"

#include "engine/io/Desktop.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "ui/panels/PanelOfLayout.h"

namespace atlas {

using CodeUtils::CompanionLink;

REGISTER_CLASS(TabreloInfoModalDialog);

TabreloInfoModalDialog* TabreloInfoModalDialog::Instance() { return PanelOfLayout<TabreloInfoModalDialog>(); }

void TabreloInfoModalDialog::ShowPanel() {
    if (_scrollRect) _scrollRect->SetVerticalPosition(1);
    GetNode()->SetAsLastSibling();
    if (_infoDialogPanelObject) _infoDialogPanelObject->SetActive(true);
    Open(_imageButton, CompanionLink::TabreloAnatomy);
    Open(_confirmButton, CompanionLink::TabreloAnatomy);
    Open(_googlePlayButton, CompanionLink::TabreloGooglePlay);
    Open(_appStoreButton, CompanionLink::TabreloAppStore);
    Open(_buyBookButton, CompanionLink::TabreloEBooks);
    // Has to stay the last step: without a cancel button the method ends here.
    if (!_cancelButton) return;
    _cancelButton->OnClick.RemoveAllListeners();
    _cancelButton->OnClick.Add(this, &TabreloInfoModalDialog::ClosePanel);
}

void TabreloInfoModalDialog::ClosePanel() {
    if (_infoDialogPanelObject) _infoDialogPanelObject->SetActive(false);
}

void TabreloInfoModalDialog::ClickOnImage() {
    engine::Desktop::OpenLink(CodeUtils::GetCompanionLink(CompanionLink::TabreloAnatomy));
}

void TabreloInfoModalDialog::Open(engine::Button* button, CompanionLink link) {
    if (!button) return;
    button->GetNode()->SetActive(!CodeUtils::GetCompanionLink(link).empty());
    // Open runs at each showing, so without this a click would open the page once more for every
    // earlier showing.
    button->OnClick.RemoveAllListeners();
    button->OnClick.Add(this, [link] { engine::Desktop::OpenLink(CodeUtils::GetCompanionLink(link)); });
}

}  // namespace atlas
