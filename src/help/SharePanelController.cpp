/*
 * Takes a picture of the screen without the elements that should not be on it, hands it to the
 * system, and slides the parts of the panel in and out. DoScreenshot is a routine whose local
 * objects hide the elements and block input for as long as it runs. Showing and closing both start
 * the animators and leave the rest to AwaitAnimators, which looks at them every frame and then
 * calls what EndOfMove gave it.
 */
#include "help/SharePanelController.h"

#include "annotation/labels/LabelManager.h"
#include "common/LocalizationManager.h"
#include "engine/base/Log.h"
#include "engine/io/Desktop.h"
#include "engine/render/Screen.h"
#include "engine/ui/Button.h"
#include "interaction/EscapeKey.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/dialogs/ModalDialogPanel.h"
#include "ui/motion/UIAnimator.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(SharePanelController);

namespace {

// Hides those of the nodes that are shown, and the pencils of labels. Just these come back when it ends, however that
// comes about.
class OutOfSight {
public:
    explicit OutOfSight(const std::vector<engine::Ref<engine::Node>>& nodes) {
        for (const auto& node : nodes)
            if (node && node->ActiveSelf()) _hidden.push_back(node);
        for (const auto& node : _hidden) SetActive(node, false);
        LabelManager::Instance().ShowPencils(false);
    }
    // A copy would bring the nodes back twice, the first time too early.
    OutOfSight(const OutOfSight&) = delete;
    ~OutOfSight() {
        for (const auto& node : _hidden) SetActive(node, true);
        LabelManager::Instance().ShowPencils(true);
    }

private:
    std::vector<engine::Ref<engine::Node>> _hidden;
};

void Tell(const std::string& message) {
    // Where there is no dialog, the message is dropped.
    if (ModalDialogPanel* dialog = ModalDialogPanel::Instance()) dialog->ShowMessage(message);
}

}  // namespace

void SharePanelController::Initialize() {
    const auto leave = [] { UIStateManager::Instance().ClickedOnShareButton(); };
    BindClick(_closeButton, this, leave);
    HandleEscape(this, leave);
    BindClick(_shareButton, this, [this] {
        // Asked before anything is hidden: without file dialogs there is a message and no picture
        // is taken.
        if (!engine::Desktop::HasFileDialogs()) return Tell(Localized("Image_NoFileDialog"));
        StartRoutine(DoScreenshot(true));
    });
    ShowWhile(this, UIFlag::IsSharePanelOpened);
}

engine::Routine SharePanelController::DoScreenshot(bool share) {
    const OutOfSight hidden(_elementsToHide);
    const InputBlock block("a picture is taken", GetNode());  // or the pointer lights up what it now rests on
    // Lets the frame be drawn without the hidden elements; a read right away would come before
    // that.
    co_await engine::EndOfFrame();
    const engine::Image picture = engine::Screen::Read();
    if (picture.IsEmpty()) engine::LogWarning("There is no picture of the screen to share.", GetNode());
    if (picture.IsEmpty() || !share) co_return;
    // Only a failure is told. The callback captures nothing of this routine, so it doesn't matter
    // whether that is over by then.
    engine::Desktop::SharePicture(this, Localized(TextLocalizationKeys::Email_ShareScreenshot),
                                  picture.EncodePng(false), [](const engine::OptionalText& failure) {
                                      if (failure) Tell(Localized("Share_Failed") + "\n\n" + *failure);
                                  });
}

// Leaves out parts that are not assigned, so callers need no check. With neither part the list is
// empty, and AwaitAnimators ends at once.
std::vector<UIAnimator*> SharePanelController::Animators() const {
    std::vector<atlas::UIAnimator*> animators{_baseAnimator.Get(), _otherAnimator.Get()};
    std::erase(animators, nullptr);
    return animators;
}

// The callback passed in is not used; the end is told through EndOfMove.
void SharePanelController::OnBeginShow(const Callback&) {
    GetNode()->SetActive(true);
    for (atlas::UIAnimator* animator : Animators()) {
        animator->GetNode()->SetActive(true);
        animator->Show();
    }
    StartRoutine(AwaitAnimators(EndOfMove()));
}

// The nodes stay active here, since the parts still have to be seen sliding out.
void SharePanelController::OnClosePanel(const Callback&) {
    for (atlas::UIAnimator* animator : Animators()) animator->Hide();
    StartRoutine(AwaitAnimators(EndOfMove()));
}

// Watches them, because one that is there already, is turned round or is destroyed never calls back.
engine::Routine SharePanelController::AwaitAnimators(Callback end) {
    while (std::ranges::any_of(Animators(), &atlas::UIAnimator::IsMoving)) co_await engine::NextFrame();
    end();
}

}  // namespace atlas
