/*
 * Takes a picture of the screen, then asks for a name, a description and an identifier. ShowPanel
 * keeps the completion and calls GrabScreen, OnScreenshotCaptured brings up the dialog, and Finish
 * hands over the result. A refused name leads through a message back to GrabScreen, with the
 * completion still waiting.
 */
#include "bookmarks/older/NewBookmarkPanelController.h"

#include "bookmarks/editing/PreviewView.h"
#include "bookmarks/editing/ScreenshotMaker.h"
#include "bookmarks/store/BookmarkDatabase.h"
#include "common/LocalizationManager.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/InputField.h"
#include "engine/ui/RectTransform.h"
#include "ui/dialogs/ModalDialogPanel.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(NewBookmarkPanelController);

void NewBookmarkPanelController::Initalize() {
    BindClick(createButton, this, &NewBookmarkPanelController::OnCreateClicked);
    BindClick(cancelButton, this, &NewBookmarkPanelController::OnCancelClicked);
}

void NewBookmarkPanelController::ShowPanel(OnBookmarkCreationFinished completion) {
    _onUserDidChoise = std::move(completion);
    GrabScreen();
}

void NewBookmarkPanelController::GrabScreen() {
    // The canvas stays off until the picture arrives, and is turned on again even if there is
    // none.
    _targetCanvasRenderer->SetEnabled(false);
    ScreenshotMaker::MakeScreenshot(this, [this](const engine::Image* picture) { OnScreenshotCaptured(picture); });
}

void NewBookmarkPanelController::OnScreenshotCaptured(const engine::Image* picture) {
    _targetCanvasRenderer->SetEnabled(true);
    SetShown(true);
    // Kept until the user clicks. Without a picture it is empty, which OnCreateClicked passes on
    // as null.
    _picture = picture ? *picture : engine::Image();
    rawImagePreview->Show(picture ? std::make_shared<engine::Texture>(_picture) : nullptr);
    rawImagePreview->Rect()->SetSizeDelta(engine::Vector2(_picture.Width(), _picture.Height()) * Size);
}

void NewBookmarkPanelController::OnCreateClicked() {
    // The choice points to _picture, which the next picture overwrites, so it is meant for use
    // during the completion only.
    const Choice choice{titleInput->Text(), descriptionInput->Text(), customIDInput->Text(),
                        _picture.IsEmpty() ? nullptr : &_picture};
    // Spaces alone do not count as a name.
    const bool hasTitle = !engine::Trim(choice.name).empty();
    if (hasTitle && !BookmarkDatabase::Instance().ExistsBookmarkWithName(choice.name)) return Finish(&choice);

    ClosePanel();  // the completion waits for the next try
    const char* reason = !hasTitle ? "Bookmark_New_NoTitleSpecified" : "Bookmark_Name_AlreadyExists";
    if (ModalDialogPanel* dialog = ModalDialogPanel::Instance())
        dialog->ShowMessage(Localized(reason), {}, [this] { GrabScreen(); });
}

void NewBookmarkPanelController::Finish(const Choice* choice) {
    ClosePanel();
    // Emptied before the call, so that a completion that opens the dialog again does not lose its
    // new one.
    if (const auto completion = std::exchange(_onUserDidChoise, nullptr)) completion(choice);
}

}  // namespace atlas
