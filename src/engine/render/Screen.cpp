/*
 * Reads the latest picture back from the GPU and counts what the drawing did. A read first
 * replaces a draft by a full drawing, then takes the pixels. The statistics are one shared record,
 * in which two figures are fetched anew at each request.
 */
#include "engine/render/Screen.h"

#include "engine/render/Camera.h"
#include "engine/render/CanvasPainter.h"
#include "engine/render/RenderTarget.h"
#include "engine/render/gpu/CameraPainter.h"
#include "engine/render/gpu/GpuObject.h"
#include "engine/render/gpu/Motion.h"
#include "engine/render/gpu/ScreenPicture.h"

namespace engine {

namespace {

// What is read is kept, so it is never the draft of a picture in motion.
void Complete() {
    // While a camera is current nothing is drawn again, since DrawAll would then run inside
    // another drawing.
    if (!Motion::AllowsDrafts() || Camera::Current() || !CameraPainter::IsDraftOnScreen()) return;
    // Drafts are off for this one drawing only. Canvases follow the cameras, as they lie on top.
    Motion::SetAllowsDrafts(false);
    Camera::DrawAll();
    CanvasPainter::DrawAll();
    Motion::SetAllowsDrafts(true);
}

}  // namespace

Image Screen::Read() {
    const RenderTarget& picture = ScreenPicture::Latest();
    return Read({0, 0, static_cast<float>(picture.Width()), static_cast<float>(picture.Height())});
}

Image Screen::Read(const Rect& area) {
    if (!Graphics::IsAvailable()) return {};
    Complete();
    Image image = ScreenPicture::Latest().Pixels(area);
    for (Color32& pixel : image.Pixels()) pixel.a = 255;
    return image;
}

void Screen::SavePng(const Path& file) { Files::Write(file, Read().EncodePng(false)); }

namespace {
RenderStatistics statistics;
}

bool Graphics::IsAvailable() { return GpuContext::Number() != 0; }

RenderStatistics& Graphics::Statistics() {
    statistics.gpuObjects = GpuContext::ObjectCount();
    statistics.errors = GpuContext::ErrorCount();
    return statistics;
}

}  // namespace engine
