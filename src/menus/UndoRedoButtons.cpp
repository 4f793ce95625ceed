/*
 * Compares both buttons with the history in each late update and switches a button only when the
 * answer has changed.
 */
#include "menus/UndoRedoButtons.h"

#include "engine/ui/Button.h"
#include "interaction/selection/BodySceneActionController.h"
#include "ui/theme/ButtonDecorator.h"

namespace atlas {

REGISTER_CLASS(UndoRedoButtons);

static void Offer(engine::Button* button, bool canAct) {
    // A missing button is skipped, but one that is bound must carry a ButtonDecorator.
    if (button && button->Get<ButtonDecorator>()->IsEnabled() != canAct) ButtonDecorator::Enable(button, canAct);
}

void UndoRedoButtons::OnLateUpdate() {
    const BodySceneActionController& history = BodySceneActionController::Instance();
    Offer(_undo, history.CanUndo());
    Offer(_redo, history.CanRedo());
}

}  // namespace atlas
