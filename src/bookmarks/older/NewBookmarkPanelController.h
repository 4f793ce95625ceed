// The dialog of the simple list: takes a picture of the screen, and asks what the new bookmark is called.
#pragma once

#include "engine/render/Image.h"
#include "ui/panels/PanelController.h"

namespace engine {
class Button;
class InputField;
}  // namespace engine

namespace atlas {

class PreviewView;

class NewBookmarkPanelController : public PanelController {
public:
    struct Choice {
        std::string name, description, customID;
        const engine::Image* picture;  // null when the screen could not be read
    };
    using OnBookmarkCreationFinished = std::function<void(const Choice*)>;  // null: cancelled

    void Initalize();
    // The completion is called once. A name that is empty or taken is told, and asked for again.
    void ShowPanel(OnBookmarkCreationFinished completion);
    void OnCreateClicked();
    void OnCancelClicked() { Finish(nullptr); }

    engine::Ref<engine::InputField> titleInput, descriptionInput, customIDInput;
    engine::Ref<PreviewView> rawImagePreview;
    engine::Ref<engine::Button> createButton, cancelButton;
    float Size = 0.3f;  // of the preview, as a share of the picture's

    BOOST_DESCRIBE_CLASS(NewBookmarkPanelController, (PanelController),
                         (titleInput, descriptionInput, customIDInput, rawImagePreview, createButton, cancelButton,
                          Size),
                         (), (_targetCanvasRenderer))

private:
    void GrabScreen();
    void OnScreenshotCaptured(const engine::Image* picture);
    void Finish(const Choice* choice);

    engine::Ref<engine::Canvas> _targetCanvasRenderer;  // what must not be in the picture
    OnBookmarkCreationFinished _onUserDidChoise;
    engine::Image _picture;
};

}  // namespace atlas
