/*
 * Wires the undo and home buttons to GlobalState. Setup clears earlier listeners, so calling it
 * again does not double an action; GlobalState is looked up at the click.
 */
#include "shell/MainMenuPanel.h"

#include "common/GlobalState.h"
#include "engine/ui/Button.h"

namespace atlas {

REGISTER_CLASS(MainMenuPanel);

void MainMenuPanel::Setup() {
    const auto onClick = [this](engine::Button* button, void (GlobalState::*action)()) {
        if (!button) return;
        button->OnClick.RemoveAllListeners();
        button->OnClick.Add(this, [action] { (GlobalState::Instance()->*action)(); });
    };
    onClick(_undoButton, &GlobalState::DoUndo);
    onClick(_homeButton, &GlobalState::ResetAllEnvironment);
}

}  // namespace atlas
