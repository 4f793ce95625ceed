#include "engine/render/gpu/ScreenPicture.h"

#include <epoxy/gl.h>

#include "engine/app/Clock.h"
#include "engine/app/Device.h"
#include "engine/render/RenderTarget.h"
#include "engine/render/gpu/TargetBuffers.h"

namespace engine {

RenderTarget& ScreenPicture::Target() {
    static RenderTarget target(1, 1, {}, "screen");
    target.Resize(std::max(Device::ScreenWidth(), 1), std::max(Device::ScreenHeight(), 1));
    return target;
}

bool ScreenPicture::TakeOld() {
    static std::int64_t frame = -1;
    return std::exchange(frame, Clock::FrameNumber()) != Clock::FrameNumber();
}

void ScreenPicture::ClearOld() {
    if (TakeOld()) Target().Clear(Black);
}

void ScreenPicture::Show(int width, int height) {
    TargetBuffers& buffers = Target().Buffers();
    buffers.BeginOnFinished();
    const bool scaled = width != buffers.Width() || height != buffers.Height();
    glBindFramebuffer(GL_READ_FRAMEBUFFER, buffers.FrameName());
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, buffers.Width(), buffers.Height(), 0, 0, width, height, GL_COLOR_BUFFER_BIT,
                      scaled ? GL_LINEAR : GL_NEAREST);
}

}  // namespace engine
