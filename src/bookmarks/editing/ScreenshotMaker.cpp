/*
 * Takes pictures in two ways. Requests for the screen gather in one event and share a routine,
 * which narrows the camera's layers, waits for the end of the frame, reads the screen and gives
 * the picture to the waiting handlers. The other way draws the camera into a temporary target at
 * once and writes it as a PNG file.
 */
#include "bookmarks/editing/ScreenshotMaker.h"

#include "common/GlobalState.h"
#include "engine/app/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/render/RenderTarget.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scene.h"
#include "interaction/camera/Sheet.h"

namespace atlas {

REGISTER_CLASS(ScreenshotMaker);

namespace {
constexpr const char* NoCamera = "Object Image Camera must be set";
}

ScreenshotMaker* ScreenshotMaker::Instance() {
    auto* maker = engine::FindFirst<ScreenshotMaker>();
    if (!maker) engine::LogError("There needs to be one active ScreenshotMaker in the scene.");
    return maker;
}

engine::Camera* ScreenshotMaker::GetCamera() const { return _camera ? _camera.Get() : GlobalState::MainCamera(); }

void ScreenshotMaker::MakeScreenshot(const engine::Object* owner, Handler handler) {
    ScreenshotMaker* maker = Instance();
    if (!maker) return handler(nullptr);
    // Added before the routine starts, so that even one that ends at once finds the handler.
    // Requests made while it runs share its picture.
    maker->_onScreenshotReady.AddOnce(owner, std::move(handler));
    if (!maker->_grab.IsRunning()) maker->_grab = maker->StartRoutine(maker->GrabScreen());
}

engine::Routine ScreenshotMaker::GrabScreen() {
    const engine::Ref<engine::Camera> camera = GetCamera();
    if (!camera) {
        _onScreenshotReady.Raise(nullptr);
        engine::LogError(NoCamera, GetNode());
        co_return;
    }
    const unsigned mask = camera->LayerMask();
    // This can only take layers away: with 0111 and a mask of 0101 the camera draws 0101, and ~0
    // changes nothing.
    camera->SetLayerMask(mask & static_cast<unsigned>(ScreenshotMask));
    co_await engine::EndOfFrame();

    const double begin = engine::Clock::Stopwatch();
    const engine::Image picture = engine::Screen::Read();  // may have to finish it
    // Only after the read, which may still have to finish the frame. The camera is tested again,
    // as it may have gone during the wait.
    if (camera) camera->SetLayerMask(mask);
    engine::LogInfo(engine::Format("Elapsed={0}", engine::Clock::Stopwatch() - begin));
    _grab = {};  // a handler may ask for the next one
    // The picture is a local of this routine, so a handler that wants to keep it has to copy it.
    _onScreenshotReady.Raise(picture.IsEmpty() ? nullptr : &picture);
}

void ScreenshotMaker::MakeScreenshot(const MakerConfig& config) {
    engine::Camera* camera = GetCamera();
    if (!camera) throw std::runtime_error(NoCamera);
    const Sheet::Flat flat;
    const glm::ivec2 size(config.res);
    const auto target = engine::RenderTarget::Temporary(size.x, size.y, {.alpha = false});
    // ScreenshotMask has no part in this; the camera draws with the layers it has.
    camera->DrawInto(target);
    const engine::Path file = engine::Files::DataFolder() / (config.filename + ".png");
    engine::Files::Write(file, target->Pixels().EncodePng(false));
    engine::LogInfo(engine::Format("Took screenshot to: {0}", file.string()));
}

}  // namespace atlas
