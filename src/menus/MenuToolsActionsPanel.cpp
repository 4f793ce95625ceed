#include "menus/MenuToolsActionsPanel.h"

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

void MenuToolsActionsPanel::FollowHoverMode() {}

void MenuToolsActionsPanel::StepHoverMode() {}

void MenuToolsActionsPanel::ToggleHelpLines() {}

}  // namespace atlas
