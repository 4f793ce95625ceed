// What the loading scenes have in common: one picture, and a bar that fills evenly while the model scene loads. The
// picture gives way as soon as the body is there, and the bar when it is full; then their scene is unloaded.
#pragma once

#include <string>
#include <vector>

#include "engine/ui/CanvasGroup.h"
#include "shell/start/LoadingController.h"
#include "shell/start/StartScreen.h"

namespace atlas {

class LoadingScreen : public StartScreen {
public:
    float SceneTransitionDuration = 3;  // seconds of the last fade

    // For a model scene that has loaded and cannot begin: it goes again, and the box says why. Where there is no
    // loading scene, the reason is only logged.
    static void GiveUp(std::string_view reason);

    void OnCreated() override;

    BOOST_DESCRIBE_CLASS(LoadingScreen, (StartScreen), (SceneTransitionDuration), (_images),
                         (_loadingBar, _canvasGroup, _cover, _loadingController, _sceneToUnloadName))

protected:
    // The others are destroyed.
    void KeepPicture(std::size_t index);
    void KeepRandomPicture();
    engine::Routine LoadModelScene();

    std::vector<engine::Ref<engine::Node>> _images;

private:
    std::shared_ptr<engine::SceneLoad> StartLoading();
    void Fail(std::string_view reason);
    engine::Routine DoFill();
    engine::Routine DoUncover();
    engine::Routine DoFinishLoad();
    float BarLength() const;
    void SetBarLength(float length);

    engine::Ref<engine::Node> _loadingBar;  // its horizontal scale is the length of the bar
    engine::Ref<engine::CanvasGroup> _canvasGroup;
    engine::Ref<engine::CanvasGroup> _cover;  // all that hides the body
    engine::Ref<LoadingController> _loadingController;
    std::string _sceneToUnloadName = "init_scene";

    float _startSize = 1;     // of the full bar
    float _targetHeight = 0;  // the length that the bar moves towards
};

}  // namespace atlas
