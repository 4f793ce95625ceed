/*
 * Keeps one picture in a texture and draws it either straight there or through a second
 * framebuffer with several samples for each pixel. Begin chooses the framebuffer, gives the
 * picture a new version and notes whether merging or smoothing is owed. Finish settles that once,
 * before the picture is sampled, read or written to. Copies take only the other target's plain
 * frame and do not finish it, so samples still waiting there are not seen.
 */
#include "engine/render/gpu/TargetBuffers.h"

#include <epoxy/gl.h>

#include "engine/render/gpu/GpuState.h"
#include "engine/render/gpu/ScreenPass.h"

namespace engine {

namespace {

// Works on whichever framebuffer is bound, so callers bind theirs first.
void Attach(GLenum place, const GpuObject& renderbuffer) {
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, renderbuffer.Name());
}

GpuObject MakeRenderbuffer(GLenum format, int samples, int width, int height) {
    GpuObject buffer(GpuKind::Renderbuffer);
    glBindRenderbuffer(GL_RENDERBUFFER, buffer.Name());
    // One sample is asked for as 0, which means ordinary storage. For other numbers the device may
    // give more samples than wanted, and the depth would then not match the texture beside it.
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples > 1 ? samples : 0, format, width, height);
    return buffer;
}

}  // namespace

TargetBuffers::TargetBuffers(int width, int height, const RenderTargetOptions& options)
    : _width(width), _height(height), _options(options) {
    const FrameKeeper keeper;
    _plain.frame = GpuObject(GpuKind::Framebuffer);
    _plain.color = GpuObject(GpuKind::Texture);
    GpuState::BindTexture(ScratchUnit, GL_TEXTURE_2D, _plain.color.Name());
    glTexImage2D(GL_TEXTURE_2D, 0, _options.alpha ? GL_RGBA8 : GL_RGB8, width, height, 0,
                 _options.alpha ? GL_RGBA : GL_RGB, GL_UNSIGNED_BYTE, nullptr);
    // The default minifying filter wants mipmaps; without them the texture would be incomplete.
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
        glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    for (const GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
        glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);

    GpuState::BindFrame({_plain.frame.Name(), _width, _height});
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _plain.color.Name(), 0);
    AddDepth(_plain, 1);
    // New storage has undefined contents until it is cleared.
    Clear(engine::Clear);
}

void TargetBuffers::AddDepth(Frame& frame, int samples) const {
    if (!_options.depth) return;
    frame.depth = MakeRenderbuffer(GL_DEPTH24_STENCIL8, samples, _width, _height);
    Attach(GL_DEPTH_STENCIL_ATTACHMENT, frame.depth);
}

void TargetBuffers::MakeSmooth(int samples) {
    _samples = samples;
    _smooth.frame = GpuObject(GpuKind::Framebuffer);
    GpuState::BindFrame({_smooth.frame.Name(), _width, _height});
    _smooth.color = MakeRenderbuffer(_options.alpha ? GL_RGBA8 : GL_RGB8, samples, _width, _height);
    Attach(GL_COLOR_ATTACHMENT0, _smooth.color);
    // The framebuffer is complete only when color and depth have equally many samples.
    AddDepth(_smooth, samples);
    GpuState::Clear(engine::Clear, _options.depth);
}

void TargetBuffers::Begin(int samples, bool keeps) {
    _versionBefore = std::exchange(_version, NextVersion());
    _changed = Area();
    _recipe.reset();
    if (GpuContext::IsSoftware()) {
        // What was smoothed once and is drawn on further would blur more and more.
        _needsSmoothing = (samples > 1 && !keeps) || (_needsSmoothing && keeps);
        samples = 1;
    }
    const bool smooth = samples > 1;
    // Samples still waiting must reach the texture before drawing goes on there, or before
    // MakeSmooth replaces their storage. After Begin(4, false), a Begin(1, true) merges the four
    // samples here first.
    if (smooth != _isSmooth || (smooth && samples != _samples)) Finish();
    if (smooth && (!_smooth.frame.IsValid() || samples != _samples)) {
        const FrameKeeper keeper;
        MakeSmooth(samples);
    }
    // The plain frame was drawn last, so the smooth one holds something older and gets the
    // finished picture painted over it. This has to be decided before _isSmooth changes below.
    const bool brings = keeps && smooth && !_isSmooth;
    _isSmooth = smooth;
    _needsMerging = smooth;
    GpuState::BindFrame({FrameName(), _width, _height});
    if (!brings) return;
    static const ScreenPass copy("Internal/Copy");
    GpuState::Set({.depthTest = DepthTest::Always, .writesDepth = false, .cull = CullMode::Off});
    copy.SetTexture("_MainTex", _plain.color.Name());
    copy.Set("_Part", {1, 1, 0, 0});
    copy.Run();
}

void TargetBuffers::BeginOnFinished() {
    // Without this, Begin(1, true) would carry owed smoothing along on a software renderer, and it
    // would later blur what is drawn now as well.
    Finish();
    Begin(1, true);
}

void TargetBuffers::BeginWithin(const PixelArea& area) {
    BeginOnFinished();
    // Has to follow BeginOnFinished, because Begin marks the whole area as changed.
    _changed = area;
    GpuState::Limit(area);
}

PixelArea TargetBuffers::ChangedSince(std::uint64_t version) const {
    // Only one step back is remembered. If BeginWithin turned version 7 into 9, asking with 7
    // gives its area, and asking with 5 gives the whole picture.
    return version == _version ? PixelArea() : version == _versionBefore ? _changed : Area();
}

void TargetBuffers::Clear(Color color) {
    const FrameKeeper keeper;
    Begin(1, false);
    GpuState::Clear(color, _options.depth);
}

void TargetBuffers::CopyFrom(const TargetBuffers& other, const PixelArea& area) {
    CopyFrom(other, area, {area.left, area.bottom});
}

void TargetBuffers::CopyFrom(const TargetBuffers& other, const PixelArea& area, glm::ivec2 to) {
    CopyToPlain(other._plain, area, to);
}

void TargetBuffers::CopyWithDepthFrom(const TargetBuffers& other, const PixelArea& area) {
    CopyToPlain(other._plain, area, {area.left, area.bottom}, _options.depth);
}

void TargetBuffers::CopyToPlain(const Frame& from, const PixelArea& area, glm::ivec2 to, bool withDepth) const {
    if (area.IsEmpty()) return;
    const FrameKeeper keeper;
    GpuState::BindFrame({_plain.frame.Name(), _width, _height});
    glBindFramebuffer(GL_READ_FRAMEBUFFER, from.frame.Name());
    const auto [left, bottom, right, top] = area;
    // Both rectangles have the same size, so nothing is scaled: an area from (10, 20) to (30, 50)
    // copied to (0, 0) fills up to (20, 30). From a frame with several samples this merges them.
    // Depth and stencil may only be copied with GL_NEAREST.
    glBlitFramebuffer(left, bottom, right, top, to.x, to.y, to.x + area.Width(), to.y + area.Height(),
                      GL_COLOR_BUFFER_BIT | (withDepth ? GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT : 0), GL_NEAREST);
}

void TargetBuffers::SmoothEdges() {
    static std::unique_ptr<TargetBuffers> stepped;
    if (!stepped || !stepped->IsValid() || stepped->_width != _width || stepped->_height != _height)
        stepped = std::make_unique<TargetBuffers>(_width, _height, RenderTargetOptions{.depth = false});
    const FrameKeeper keeper;
    // A texture cannot be sampled reliably while it is drawn to, so the pass reads from a copy.
    // All targets share that copy, which is made anew when the size differs.
    stepped->CopyFrom(*this, Area());
    static const ScreenPass smooth("Internal/Smooth");
    GpuState::BindFrame({_plain.frame.Name(), _width, _height});
    GpuState::Set({.depthTest = DepthTest::Always, .writesDepth = false, .cull = CullMode::Off});
    smooth.SetTexture("_MainTex", stepped->_plain.color.Name());
    smooth.Run();
}

void TargetBuffers::Finish() {
    // The flags are cleared as they are read, so a second Finish does nothing.
    if (std::exchange(_needsSmoothing, false)) SmoothEdges();
    if (std::exchange(_needsMerging, false)) CopyToPlain(_smooth, Area(), {0, 0});
}

unsigned TargetBuffers::TextureName() {
    Finish();
    return _plain.color.Name();
}

void TargetBuffers::Write(const Image& image, int x, int y) {
    const FrameKeeper keeper;
    BeginOnFinished();
    GpuState::BindTexture(ScratchUnit, GL_TEXTURE_2D, _plain.color.Name());
    const Bytes pixels = image.ToBytes(_options.alpha ? PixelOrder::RGBA : PixelOrder::RGB);
    // Rows follow each other without gaps: three RGB pixels take 9 bytes, where the default
    // alignment of 4 would expect 12. The default is put back afterwards.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, image.Width(), image.Height(), _options.alpha ? GL_RGBA : GL_RGB,
                    GL_UNSIGNED_BYTE, pixels.data());
    glPixelStorei(GL_UNPACK_ALIGNMENT, 4);
}

Image TargetBuffers::Read(int x, int y, int width, int height) {
    Finish();
    const FrameKeeper keeper;
    Image image(width, height);
    glBindFramebuffer(GL_FRAMEBUFFER, _plain.frame.Name());
    glReadPixels(x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, image.Pixels().data());
    return image;
}

int TargetBuffers::SamplesFor(int wanted) {
    static int context = 0;
    static std::vector<GLint> counts;  // the highest first
    // The device is asked again only when the context is another one.
    if (std::exchange(context, GpuContext::Number()) != GpuContext::Number()) {
        GLint count = 0;
        if (epoxy_gl_version() >= 42 || GpuContext::IsEmbedded() ||
            epoxy_has_gl_extension("GL_ARB_internalformat_query")) {
            glGetInternalformativ(GL_RENDERBUFFER, GL_RGBA8, GL_NUM_SAMPLE_COUNTS, 1, &count);
            counts.assign(static_cast<std::size_t>(count), 0);
            glGetInternalformativ(GL_RENDERBUFFER, GL_RGBA8, GL_SAMPLES, count, counts.data());
        } else {
            GLint most = 1;
            glGetIntegerv(GL_MAX_SAMPLES, &most);
            // A limit of 8 gives 8, 4, 2.
            for (counts.clear(); most > 1; most /= 2) counts.push_back(most);
        }
    }
    std::erase(counts, 1);
    // With 8 and 4 on offer, 6 wanted gives 4 here; 2 wanted fits none and falls through to the
    // lowest, again 4.
    for (const GLint count : counts)
        if (count <= wanted) return count;
    return wanted > 1 && !counts.empty() ? counts.back() : 1;
}

}  // namespace engine
