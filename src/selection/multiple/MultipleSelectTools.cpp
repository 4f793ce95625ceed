/*
 * Works the selection frame and selects all coloured structures. A click on a frame button goes
 * through SetState to Arm, which hands RectSelectionController a callback; once the frame is
 * drawn, the callback selects or deselects what was found and returns the state to Default.
 * PutAway cancels the frame and then resets the state.
 */
#include "selection/multiple/MultipleSelectTools.h"

#include "body/model/BodyModelManager.h"
#include "common/LocalizationManager.h"
#include "engine/base/Log.h"
#include "engine/ui/Button.h"
#include "interaction/selection/BodySceneActionController.h"
#include "selection/SelectInWholeBody.h"
#include "selection/multiple/RectSelectionController.h"
#include "ui/dialogs/ModalDialogPanel.h"
#include "ui/theme/ButtonDecorator.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

using enum MultipleSelectToolState;

REGISTER_CLASS(MultipleSelectTools);

static void Mark(const engine::Button* button, bool isMarked) {
    // A missing decorator is only logged, and the marking is tried all the same; a null button is
    // not reported.
    if (button && !button->Get<ButtonDecorator>())
        engine::LogError(button->GetNode()->Name() + " does not have a ButtonDecorator!", button->GetNode());
    SetMarked(button, isMarked);
}

void MultipleSelectTools::Initialize() {
    BindClick(RectangleSelectionButton, this, [this] { SetState(RectSelection); });
    BindClick(RectangleDeselectionButton, this, [this] { SetState(RectDeselection); });
    BindClick(SelectAllColoredButton, this, [this] {
        // An armed frame is cancelled first, so that it does not stay in wait after another tool
        // was chosen.
        PutAway();
        SelectAllColored();
    });
}

void MultipleSelectTools::SetState(MultipleSelectToolState state) {
    _state = state;
    if (state != Default) Arm(state == RectSelection);
    RenderButtons(state);
}

void MultipleSelectTools::RenderButtons(MultipleSelectToolState state) const {
    Mark(RectangleSelectionButton, state == RectSelection);
    Mark(RectangleDeselectionButton, state == RectDeselection);
}

// The frame calls back for every arming; only the last one is meant.
void MultipleSelectTools::Arm(bool isSelecting) {
    RectSelectionController* frame = RectSelectionController::Instance();
    if (!frame) return;
    frame->Activate(isSelecting, [self = engine::Ref<MultipleSelectTools>(this), isSelecting,
                                  arming = ++_armings](const auto& found) {
        // Arming to select and then to deselect leaves two callbacks with the frame, numbered 1
        // and 2. On release the first finds _armings at 2 and returns; only the second acts.
        if (!self || arming != self->_armings) return;
        // A frame that touched nothing still goes to SelectInWholeBody, while an empty deselection
        // makes no action.
        if (isSelecting)
            SelectInWholeBody(found);
        else if (!found.empty())
            BodySceneActionController::Instance().MakeAction(SceneAction::Deselect, found, true);
        // The frame has cancelled itself before it calls back, so only the state and the marks are
        // left to reset.
        self->SetState(Default);
    });
}

void MultipleSelectTools::PutAway() {
    if (RectSelectionController* frame = RectSelectionController::Instance()) frame->Cancel();
    SetState(Default);
}

void MultipleSelectTools::SelectAllColored() {
    ModelObjectList colored;
    // Keeps the first of each object, in the order given, should one come up twice.
    for (const ModelObjectPtr& object : BodyModelManager::Instance().ColorizedObjects())
        if (!Contains(colored, object)) colored.push_back(object);
    if (!colored.empty()) return SelectInWholeBody(colored);
    if (ModalDialogPanel* dialog = ModalDialogPanel::Instance())
        dialog->ShowMessage(Localized("MultipleSelect_Colorized_Warning"));
}

}  // namespace atlas
