#include "menus/UndoRedoButtons.h"

#include "engine/ui/Button.h"
#include "interaction/selection/BodySceneActionController.h"
#include "ui/theme/ButtonDecorator.h"

namespace atlas {

REGISTER_CLASS(UndoRedoButtons);

static void Offer(engine::Button* button, bool canAct) {
    if (button && button->Get<ButtonDecorator>()->IsEnabled() != canAct) ButtonDecorator::Enable(button, canAct);
}

void UndoRedoButtons::OnLateUpdate() {
    const BodySceneActionController& history = BodySceneActionController::Instance();
    const int applied = history.HistoryActionIndex() + 1;
    Offer(_undo, applied > 0);
    Offer(_redo, applied < std::ssize(history.HistoryActions()));
}

}  // namespace atlas
