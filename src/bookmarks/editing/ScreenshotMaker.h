// Pictures of the screen as the user sees it, and of the camera's view at any size.
#pragma once

#include "engine/render/Camera.h"
#include "engine/render/Image.h"
#include "engine/scene/Event.h"

namespace atlas {

class ScreenshotMaker : public engine::Component {
public:
    using Handler = std::function<void(const engine::Image* picture)>;  // null: there is none
    struct MakerConfig {
        engine::Vector2 res{0};  // pixels
        std::string filename;    // in the data folder, without ".png"
        int amountOfFrames = 0;  // for the caller
    };

    static ScreenshotMaker* Instance();  // null, and an error in the log, when the scene has none

    // The screen at the end of this frame. The handler is called in any case, as long as its owner lives.
    static void MakeScreenshot(const engine::Object* owner, Handler handler);
    // Throws std::runtime_error without a camera, and when the file cannot be written.
    void MakeScreenshot(const MakerConfig& config);

    int ScreenshotMask = ~0;  // the layers that the camera draws for a picture of the screen

    BOOST_DESCRIBE_CLASS(ScreenshotMaker, (engine::Component), (ScreenshotMask), (), (_camera))

private:
    engine::Camera* GetCamera() const;
    engine::Routine GrabScreen();

    engine::Ref<engine::Camera> _camera;  // without one, the main camera
    engine::Event<const engine::Image*> _onScreenshotReady;
    engine::RoutineHandle _grab;
};

}  // namespace atlas
