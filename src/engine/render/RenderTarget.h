// A texture that cameras draw into. It starts transparent and keeps its content until it is cleared, so stamps add up.
// Its colours are stored premultiplied with their alpha, so that the picture can lie on a canvas.
//
// Scene files share one between a camera and a canvas by naming the same file, "targets/cube.target":
// { "width": 256, "height": 256, "alpha": true, "depth": true }.
#pragma once

#include "engine/base/Maths.h"
#include "engine/render/Texture.h"

namespace engine {

class TargetBuffers;

struct RenderTargetOptions {
    bool alpha = true;  // without it every pixel is opaque
    bool depth = true;  // 24 bits, with a stencil
    bool operator==(const RenderTargetOptions&) const = default;
};

class RenderTarget final : public Texture {
public:
    RenderTarget(int width, int height, RenderTargetOptions options = {}, std::string name = "");
    ~RenderTarget() override;
    // From a pool, cleared; goes back there with its last holder.
    static std::shared_ptr<RenderTarget> Temporary(int width, int height, RenderTargetOptions options = {});

    const RenderTargetOptions& TargetOptions() const { return _targetOptions; }
    void Resize(int width, int height);  // loses the content
    void Clear(Color color = engine::Clear);

    Color32 Pixel(int x, int y) const override;
    Image Pixels() const override;
    // Writes over what was drawn there.
    void SetPixels(const Image& image, int x = 0, int y = 0) override;
    // A rectangle in pixels, cut off at the borders.
    Image Pixels(const Rect& area) const;
    bool IsPremultiplied() const override { return true; }
    unsigned GpuName() override;
    std::uint64_t Version() const override;

    // For drawing only; made at the first call.
    TargetBuffers& Buffers() const;

private:
    RenderTargetOptions _targetOptions;
    mutable std::unique_ptr<TargetBuffers> _buffers;
};

}  // namespace engine
