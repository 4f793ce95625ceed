#include "interaction/CoveredScene.h"

#include "state/UIStateManager.h"
#include "ui/dialogs/ModalDialogPanel.h"

namespace atlas {

bool IsSceneCovered() {
    const UIState& state = UIStateManager::Instance().CurrentState();
    const ModalDialogPanel* dialog = ModalDialogPanel::Instance();
    return (dialog && dialog->IsShown()) || state.IsBookmarksPanelOpened() || state.IsLanguagePanelOpen() ||
           state.IsHelpPanelOpen() || state.IsAboutPanelOpened();
}

}  // namespace atlas
