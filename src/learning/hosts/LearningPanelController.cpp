/*
 * Ties the card's visibility to the core's OnShown and starts the core after the handler is in
 * place.
 */
#include "learning/hosts/LearningPanelController.h"

#include "learning/hosts/LearningCore.h"

namespace atlas {

REGISTER_CLASS(LearningPanelController);

void LearningPanelController::Initialize() {
    LearningCore& core = *Get<LearningCore>();
    core.OnShown.Add(this, [this](bool isShown) { SetShown(isShown); });
    core.Initialize();
}

}  // namespace atlas
