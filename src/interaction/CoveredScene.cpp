#include "interaction/CoveredScene.h"

#include "state/UIStateManager.h"
#include "ui/dialogs/ModalDialogPanel.h"

namespace atlas {

bool IsSceneCovered() {
    const ModalDialogPanel* dialog = ModalDialogPanel::Instance();
    return (dialog && dialog->IsShown()) ||
           UIStateManager::Instance().CurrentState().HasPanelThat(PanelHabits::CoversBody);
}

}  // namespace atlas
