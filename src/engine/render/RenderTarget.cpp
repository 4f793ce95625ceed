/*
 * Gives a texture buffers to draw into, and reuses temporary targets through a pool. Buffers makes
 * them when they are first needed and anew when they are no longer valid. Clear, SetPixels and
 * Pixels look for an OpenGL context first, so without one they draw nothing and read transparent
 * pixels. A target from Temporary returns to the pool when its last holder lets go, and is cleared
 * when it is taken out again.
 */
#include "engine/render/RenderTarget.h"

#include <epoxy/gl.h>

#include "engine/render/gpu/GpuState.h"
#include "engine/render/gpu/TargetBuffers.h"

namespace engine {

namespace {

// Temporary targets that nobody holds; the next wish for the same kind takes one.
class Pool {
public:
    std::unique_ptr<RenderTarget> Take(int width, int height, const RenderTargetOptions& options) {
        for (auto& target : _targets) {
            if (target->Width() != width || target->Height() != height || target->TargetOptions() != options) continue;
            auto taken = std::move(target);
            // Closes the gap that the move left, since the search looks into each entry without
            // asking for null. The loop must end here, as its iterators no longer hold.
            std::erase(_targets, nullptr);
            taken->Clear();
            return taken;
        }
        return std::make_unique<RenderTarget>(width, height, options, "temporary");
    }

    void Give(std::unique_ptr<RenderTarget> target) {
        constexpr std::size_t most = 8;
        // With eight waiting, the one that has waited longest is destroyed to make room.
        if (_targets.size() == most) _targets.erase(_targets.begin());
        _targets.push_back(std::move(target));
    }

private:
    std::vector<std::unique_ptr<RenderTarget>> _targets;
};

Pool& ThePool() {
    static Pool pool;
    return pool;
}

}  // namespace

RenderTarget::RenderTarget(int width, int height, RenderTargetOptions options, std::string name)
    : Texture(width, height, {.wrap = TextureWrap::Clamp}, std::move(name)), _targetOptions(options) {}

// Stands here because the header only declares TargetBuffers, and the unique pointer needs the
// whole type to delete it.
RenderTarget::~RenderTarget() = default;

std::shared_ptr<RenderTarget> RenderTarget::Temporary(int width, int height, RenderTargetOptions options) {
    ThePool();  // outlives the pointer below
    // The deleter does not destroy the target but wraps it up again for the pool.
    return {ThePool().Take(width, height, options).release(),
            [](RenderTarget* target) { ThePool().Give(std::unique_ptr<RenderTarget>(target)); }};
}

TargetBuffers& RenderTarget::Buffers() const {
    if (!_buffers || !_buffers->IsValid())
        _buffers = std::make_unique<TargetBuffers>(Width(), Height(), _targetOptions);
    return *_buffers;
}

void RenderTarget::Resize(int width, int height) {
    if (width == Width() && height == Height()) return;
    SetSize(width, height);
    // The next call of Buffers makes them in the new size, so that has to be set before.
    _buffers.reset();
    MarkSamplingChanged();
}

void RenderTarget::Clear(Color color) {
    if (GpuContext::Number()) Buffers().Clear(color);
}

Color32 RenderTarget::Pixel(int x, int y) const {
    // Places outside give the nearest border pixel: an x of -5 reads column 0.
    const Image pixel = Pixels(Rect{static_cast<float>(std::clamp(x, 0, Width() - 1)),
                                    static_cast<float>(std::clamp(y, 0, Height() - 1)), 1, 1});
    return pixel.IsEmpty() ? Color32{0, 0, 0, 0} : pixel.At(0, 0);
}

Image RenderTarget::Pixels() const {
    return Pixels(Rect{0, 0, static_cast<float>(Width()), static_cast<float>(Height())});
}

void RenderTarget::SetPixels(const Image& image, int x, int y) {
    CheckFits(image, x, y);
    if (GpuContext::Number()) Buffers().Write(image, x, y);
}

// Without an OpenGL context nothing was ever drawn.
Image RenderTarget::Pixels(const Rect& area) const {
    // The edges are rounded, not the width: from 1.4 with a width of 1.2 they become 1 and 3,
    // which is two columns.
    const auto place = [](float at, int size) { return std::clamp(static_cast<int>(std::lround(at)), 0, size); };
    const int left = place(area.x, Width()), right = place(area.x + area.width, Width());
    const int bottom = place(area.y, Height()), top = place(area.y + area.height, Height());
    if (right <= left || top <= bottom) return {};
    if (!GpuContext::Number()) return Image(right - left, top - bottom, {0, 0, 0, 0});
    return Buffers().Read(left, bottom, right - left, top - bottom);
}

std::uint64_t RenderTarget::Version() const { return std::max(Texture::Version(), _buffers ? _buffers->Version() : 0); }

unsigned RenderTarget::GpuName() {
    const unsigned texture = Buffers().TextureName();
    if (TakeSamplingChanged()) {
        // OpenGL sets sampling on the bound texture, so it has to be bound first.
        GpuState::BindTexture(ScratchUnit, GL_TEXTURE_2D, texture);
        ApplySampling();
    }
    return texture;
}

}  // namespace engine
