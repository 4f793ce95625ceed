/*
 * Runs the bar of annotation tools, with the actions panel beside it opening and closing in step.
 * Setup binds the buttons; most clicks go on to MenuEntries, while painting in 3D and pins go
 * directly to their controllers. ShowPanel also brings up the brief text of the selected
 * structure, but only when the bar is really opening.
 */
#include "menus/MenuSubToolsPanel.h"

#include "annotation/paint/PaintController.h"
#include "annotation/pins/PinLabelController.h"
#include "engine/ui/Button.h"
#include "info/InfoPanelContentController.h"
#include "menus/MenuEntries.h"
#include "menus/MenuToolsActionsPanel.h"
#include "state/UIStateManager.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(MenuSubToolsPanel);

MenuSubToolsPanel* MenuSubToolsPanel::Instance() { return PanelOfLayout<MenuSubToolsPanel>(); }

void MenuSubToolsPanel::Setup(Callback onExitClicked) {
    BindClick(ExitButton, this, std::move(onExitClicked));
    BindClick(LabelsButton, this, &MenuSubToolsPanel::OnLabelsClicked);
    BindClick(PaintButton, this, &MenuSubToolsPanel::OnPaint2dClicked);
    BindClick(Paint3dButton, this, &MenuSubToolsPanel::OnPaint3dClicked);
    BindClick(PinButton, this, &MenuSubToolsPanel::OnPinsClicked);
    BindClick(ImageButton, this, &MenuSubToolsPanel::OnImageClicked);
    BindClick(ShareButton, this, &MenuSubToolsPanel::OnShareClicked);
    if (_menuToolsActionsPanel) _menuToolsActionsPanel->Setup();
}

bool MenuSubToolsPanel::ShowPanel() {
    // Must come before the base call, which changes what IsShown answers. The menu controller
    // calls ShowPanel again while the bar is open, and without this test the text would jump back
    // to Brief after the user had chosen another kind. A bar that is still on its way out counts
    // as closed, so reopening it tells the text again.
    if (!IsShown() || IsInTransitToHide()) ShowBriefText();
    if (_menuToolsActionsPanel) _menuToolsActionsPanel->Show();
    return PanelController::ShowPanel();
}

bool MenuSubToolsPanel::ClosePanel() {
    if (_menuToolsActionsPanel) _menuToolsActionsPanel->Close();
    return PanelController::ClosePanel();
}

// Beside the tools the selected structure tells its brief text, unless the user has folded that away.
void MenuSubToolsPanel::ShowBriefText() {
    InfoPanelContentController* info = InfoPanelContentController::Instance();
    const UIState& state = UIStateManager::Instance().CurrentState();
    // Gives up if any one condition fails: no info controller, the brief switch off, no selected
    // panel open, or the multiple selection open, even when the selected panel is open as well.
    if (!info || !info->IsBriefSwitchOn() || !state.IsSelectedPanelOpened() || state.IsMultiSelectPanelOpened()) return;
    if (info->CurrentInfoType() != InfoPanelContentType::Brief)
        info->Select(InfoPanelContentType::Brief, false, {}, true);
}

void MenuSubToolsPanel::OnLabelsClicked() { MenuEntries::Labels(); }
void MenuSubToolsPanel::OnPaint2dClicked() { MenuEntries::Pen(); }
void MenuSubToolsPanel::OnImageClicked() { MenuEntries::Image(); }
void MenuSubToolsPanel::OnShareClicked() { MenuEntries::Share(); }

void MenuSubToolsPanel::OnPaint3dClicked() {
    // The same tool as the pen, with another paint type; MenuEntries has no entry for it.
    if (PaintController* tool = PaintController::Instance()) tool->Setup(PaintType::Paint3D);
}

void MenuSubToolsPanel::OnPinsClicked() {
    if (PinLabelController* placing = PinLabelController::Instance()) placing->Begin();
}

}  // namespace atlas
