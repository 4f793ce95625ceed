/*
 * Holds one target with depths for the cameras and one without for the canvases, fits both to the
 * screen whenever they are asked for, and copies the one of later version to the window.
 */
#include "engine/render/gpu/ScreenPicture.h"

#include <epoxy/gl.h>

#include "engine/app/Clock.h"
#include "engine/app/Device.h"
#include "engine/render/RenderTarget.h"
#include "engine/render/gpu/GpuState.h"
#include "engine/render/gpu/TargetBuffers.h"

namespace engine {

namespace {
RenderTarget& FitToScreen(RenderTarget& target) {
    target.Resize(std::max(Device::ScreenWidth(), 1), std::max(Device::ScreenHeight(), 1));
    return target;
}
}  // namespace

RenderTarget& ScreenPicture::World() {
    static RenderTarget target(1, 1, {}, "world");
    return FitToScreen(target);
}

RenderTarget& ScreenPicture::Whole() {
    static RenderTarget target(1, 1, {.depth = false}, "screen");
    return FitToScreen(target);
}

RenderTarget& ScreenPicture::Latest() { return World().Version() > Whole().Version() ? World() : Whole(); }

bool ScreenPicture::TakeOld() {
    static std::int64_t frame = -1;
    // The first call in frame 7 finds an earlier number and stores 7; the next finds 7 and returns
    // false.
    return std::exchange(frame, Clock::FrameNumber()) != Clock::FrameNumber();
}

void ScreenPicture::ClearOld() {
    static const Recipe black;
    // `TakeOld` stands first because it also marks the frame as taken, whatever the other
    // conditions say.
    if (!TakeOld() || !GpuContext::Number() || World().Buffers().IsMadeFrom(black)) return;
    World().Clear(Black);
    World().Buffers().SetRecipe(black);
}

void ScreenPicture::Show(int width, int height) {
    TargetBuffers& buffers = Latest().Buffers();
    const FrameKeeper keeper;
    buffers.Finish();
    // Equal sizes are copied pixel by pixel; others are blended between neighbours.
    const bool scaled = width != buffers.Width() || height != buffers.Height();
    GpuState::BindFrame({0, width, height});
    glBindFramebuffer(GL_READ_FRAMEBUFFER, buffers.FrameName());
    glBlitFramebuffer(0, 0, buffers.Width(), buffers.Height(), 0, 0, width, height, GL_COLOR_BUFFER_BIT,
                      scaled ? GL_LINEAR : GL_NEAREST);
}

}  // namespace engine
