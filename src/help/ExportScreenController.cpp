/*
 * Ties the panel's visibility to its flag and the button to Export, which has an empty body.
 */
#include "help/ExportScreenController.h"

#include "engine/ui/Button.h"
#include "state/FollowState.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(ExportScreenController);

void ExportScreenController::Initialize() {
    BindClick(_exportButton, this, &ExportScreenController::Export);
    ShowWhile(this, UIFlag::IsExportScreenOpened);
}

}  // namespace atlas
