/*
 * Binds the two buttons of the column and keeps their look in step with what they switch. The
 * hover button only asks HoverPanel for its next mode, and its icon changes when that panel
 * announces the new state.
 */
#include "menus/MenuToolsActionsPanel.h"

#include "annotation/hover/HoverPanel.h"
#include "annotation/lines/HelpLines.h"
#include "engine/ui/Button.h"
#include "engine/ui/IconView.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(MenuToolsActionsPanel);

void MenuToolsActionsPanel::Setup() {
    FollowHoverMode();
    BindClick(_hoverButton, this, &MenuToolsActionsPanel::StepHoverMode);
    BindClick(_helpLinesButton, this, &MenuToolsActionsPanel::ToggleHelpLines);
}

void MenuToolsActionsPanel::FollowHoverMode() {
    HoverPanel* hover = HoverPanel::Instance();
    if (!hover || !_hoverIcon) return;
    // Removed before it is added, so calling Setup again leaves one listener.
    hover->OnHoverStateChanged.RemoveAllOf(this);
    hover->OnHoverStateChanged.Add(this, [this](HoverPanel::HoverState, HoverPanel::HoverState state) {
        // Indexed by the number of the new state: 0 gives hover-label, 1 hover, 2 hover-off. The
        // order must match HoverState; a fourth state would make at() throw.
        static constexpr std::array icons{"hover-label", "hover", "hover-off"};
        _hoverIcon->SetIcon(icons.at(static_cast<std::size_t>(state)));
    });
}

void MenuToolsActionsPanel::StepHoverMode() {
    if (HoverPanel* hover = HoverPanel::Instance()) hover->ToggleHover();
}

void MenuToolsActionsPanel::ToggleHelpLines() {
    HelpLines* helpLines = HelpLines::Instance();
    if (!helpLines) return;
    helpLines->SetIsActive(!helpLines->IsActive());
    // Read back from the lines, so the mark shows what they really are.
    SetMarked(_helpLinesButton, helpLines->IsActive());
}

}  // namespace atlas
