/*
 * Hides, shows and deletes all that the tools have placed, and keeps the badge and the pair of
 * switch buttons up to date. A click on the switch changes HideToolsIsolation, whose
 * OnHiddenChanged then calls RenderSwitch, so a click and the key take the same way back. Deleting
 * asks first.
 */
#include "menus/ToolActions.h"

#include "annotation/Annotations.h"
#include "common/LocalizationManager.h"
#include "engine/ui/Button.h"
#include "interaction/isolation/HideToolsIsolation.h"
#include "ui/dialogs/ModalDialogPanel.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(ToolActions);

ToolActions* ToolActions::Instance() { return PanelOfLayout<ToolActions>(); }

void ToolActions::Setup() {
    BindClick(_showAllToolsButton, this, [this] { SetHidden(false); });
    BindClick(_hideAllToolsButton, this, [this] { SetHidden(true); });
    BindClick(_deleteAllToolsButton, this, &ToolActions::AskToDeleteAll);
    // Starts as not hidden: the hide button is there and the show button is not. Later changes
    // come through the listener below.
    RenderSwitch(false);
    if (auto* tools = PanelOfLayout<HideToolsIsolation>()) {  // a key hides them, too
        tools->OnHiddenChanged.RemoveAllOf(this);
        tools->OnHiddenChanged.Add(this, &ToolActions::RenderSwitch);
    }
    // Watch reports later changes only as they come, so the badge is also set once right away.
    Annotations::Watch(this, [this] { UpdateToolsNotification(); });
    UpdateToolsNotification();
}

void ToolActions::SetHidden(bool areHidden) {
    if (HideToolsIsolation* tools = HideToolsIsolation::Instance()) areHidden ? tools->HideTools() : tools->ShowTools();
}

void ToolActions::RenderSwitch(bool areHidden) {
    SetActive(_showAllToolsButton, areHidden);
    SetActive(_hideAllToolsButton, !areHidden);
}

void ToolActions::AskToDeleteAll() {
    if (ModalDialogPanel* dialog = ModalDialogPanel::Instance())
        dialog->ShowQuestion(Localized(_deleteAllMessage), [this] { DeleteAll(); });
}

void ToolActions::DeleteAll() {
    // Ends the hiding first, so that what is placed next does not fall under a hiding meant for
    // the deleted things.
    SetHidden(false);
    Annotations::DeleteAll();
    UpdateToolsNotification();
}

void ToolActions::UpdateToolsNotification() { SetActive(_toolsNotification, Annotations::AreThereAny()); }

}  // namespace atlas
