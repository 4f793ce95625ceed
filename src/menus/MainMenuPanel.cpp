#include "menus/MainMenuPanel.h"

#include "engine/ui/Button.h"
#include "interaction/SceneCommands.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(MainMenuPanel);

void MainMenuPanel::Setup() {
    BindClick(_undoButton, this, &SceneCommands::DoUndo);
    BindClick(_homeButton, this, &SceneCommands::ResetAllEnvironment);
}

}  // namespace atlas
