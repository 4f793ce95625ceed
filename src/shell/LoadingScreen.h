// What the loading scenes have in common: one picture, a bar that fills evenly while the model scene loads, and a box that
// says what went wrong. When the body is there the picture fades and its scene is unloaded.
#pragma once

#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "shell/LoadingController.h"

namespace atlas {

class LoadingScreen : public engine::Component {
public:
    float SceneTransitionDuration = 3;  // seconds of the last fade

    static bool HasFailed();  // some loading scene shows its error

    void OnCreated() override;

    BOOST_DESCRIBE_CLASS(LoadingScreen, (engine::Component), (SceneTransitionDuration),
                         (_loadingBar, _images, _canvasGroup, _loadingController, _sceneToUnloadName, _dbErrorMessage,
                          _dbErrorReason, _dbErrorExitButton),
                         ())

protected:
    // The others are destroyed.
    void KeepPicture(std::size_t index);
    void KeepRandomPicture();
    // False, with the reason in the log and in the box, when the content database does not open.
    bool OpenDatabase();
    engine::Routine LoadModelScene();
    // The end of the start: all that is left to do is to quit.
    void ShowError(std::string_view reason);

    std::vector<engine::Ref<engine::Node>> _images;

private:
    std::shared_ptr<engine::SceneLoad> StartLoading();
    engine::Routine DoFill();
    engine::Routine DoFinishLoad();
    float BarLength() const;
    void SetBarLength(float length);

    engine::Ref<engine::Node> _loadingBar;  // its horizontal scale is the length of the bar
    engine::Ref<engine::CanvasGroup> _canvasGroup;
    engine::Ref<LoadingController> _loadingController;
    std::string _sceneToUnloadName = "init_scene";
    engine::Ref<engine::Node> _dbErrorMessage;
    engine::Ref<engine::Label> _dbErrorReason;
    engine::Ref<engine::Button> _dbErrorExitButton;

    float _startSize = 1;  // of the full bar
    float _targetHeight = 0;  // the length that the bar moves towards
};

}  // namespace atlas
