/*
 * Connects the buttons of the picture tool with the manager and the UI state. Initialize ties the
 * panel's visibility to the flag of the tool, and the Done button changes that state instead of
 * hiding the panel itself. Closing then tidies up in the manager.
 */
#include "annotation/pictures/InsertImagePanelController.h"

#include "annotation/Annotations.h"
#include "annotation/pictures/InsertImageManager.h"
#include "engine/ui/Button.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(InsertImagePanelController);

InsertImagePanelController* InsertImagePanelController::Instance() {
    return PanelOfLayout<InsertImagePanelController>();
}

void InsertImagePanelController::Initialize() {
    // A second call would bind the buttons twice, and one click would insert two frames.
    if (std::exchange(_isInitialized, true)) return;
    ShowWhile(this, UIFlag::IsInsertImagePanelOpened);
    FollowFlag(this, UIFlag::IsInsertImagePanelOpened, [](bool isOpen) {
        if (!isOpen) Annotations::BringIntoSight();
    });
    BindClick(NewImageButton, this, &InsertImagePanelController::OnCreateImageClicked);
    BindClick(DoneButton, this, [] { UIStateManager::Instance().ClickedOnInsertImagePanelClicked(); });
}

void InsertImagePanelController::OnCreateImageClicked() {
    InsertImageManager::Instance()->Create({.enterEditMode = true});
}

void InsertImagePanelController::OnClosePanel(const Callback& onFinished) {
    InsertImageManager::Instance()->ExitEditMode();
    // A frame that waits for a picked file survives this; the manager sweeps again when the pick
    // is over.
    InsertImageManager::Instance()->DeleteEmptyFrames();
    PanelController::OnClosePanel(onFinished);
}

}  // namespace atlas
