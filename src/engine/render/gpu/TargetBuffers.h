// The framebuffers of a render target: one with a texture that can be sampled, and for smooth edges another one with
// several samples for each pixel, which is merged into the first when somebody looks. Without a graphics card several
// samples cost too much, because every hidden surface is shaded then; there the finished picture is smoothed instead.
#pragma once

#include "engine/base/Color.h"
#include "engine/render/Image.h"
#include "engine/render/RenderTarget.h"
#include "engine/render/gpu/GpuObject.h"
#include "engine/render/gpu/PixelArea.h"
#include "engine/render/gpu/Recipe.h"

namespace engine {

struct CameraMemory;

class TargetBuffers {
public:
    // Starts transparent.
    TargetBuffers(int width, int height, const RenderTargetOptions& options);

    bool IsValid() const { return _plain.frame.IsValid(); }
    int Width() const { return _width; }
    int Height() const { return _height; }
    PixelArea Area() const { return {0, 0, _width, _height}; }
    const RenderTargetOptions& Options() const { return _options; }

    // The next drawing lands here. With one sample it goes straight into the texture. `keeps`: what is there still
    // counts, else all of it will be cleared or covered.
    void Begin(int samples, bool keeps);
    // The same for a part of the finished picture; the rest stays as it is.
    void BeginWithin(const PixelArea& area);
    // Merges the samples or smooths the edges.
    void Finish();
    void Clear(Color color);  // with depth and stencil
    // Between finished pictures of one size; this one has been begun.
    void CopyFrom(const TargetBuffers& other, const PixelArea& area);
    void CopyFrom(const TargetBuffers& other, const PixelArea& area, glm::ivec2 to);  // of any size
    void CopyWithDepthFrom(const TargetBuffers& other, const PixelArea& area);        // and with the stencil

    // Grows whenever somebody begins to draw.
    std::uint64_t Version() const { return _version; }
    // Where the picture may differ from that of an earlier version.
    PixelArea ChangedSince(std::uint64_t version) const;
    // What the picture was drawn from, told by whoever drew it; forgotten as soon as somebody else begins to draw.
    void SetRecipe(Recipe recipe) { _recipe = std::move(recipe); }
    bool IsMadeFrom(const Recipe& recipe) const { return _recipe == recipe; }

    unsigned TextureName();  // finished
    void Write(const Image& image, int x, int y);
    Image Read(int x, int y, int width, int height);
    // The framebuffer that was begun last; for copying its depth.
    unsigned FrameName() const { return _isSmooth ? _smooth.frame.Name() : _plain.frame.Name(); }

    // The highest number of samples up to the wanted one that this device has, else its lowest; 1 for none.
    static int SamplesFor(int wanted);

    std::shared_ptr<CameraMemory> cameraMemory;  // what the painter of cameras keeps with the picture

private:
    struct Frame {
        GpuObject frame;
        GpuObject color;
        GpuObject depth;
    };
    // What is drawn next lies on the finished picture and stays as it is.
    void BeginOnFinished();
    void MakeSmooth(int samples);
    void SmoothEdges();
    void CopyToPlain(const Frame& from, const PixelArea& area, glm::ivec2 to, bool withDepth = false) const;
    void AddDepth(Frame& frame, int samples) const;

    int _width;
    int _height;
    RenderTargetOptions _options;
    Frame _plain;
    Frame _smooth;
    int _samples = 1;
    bool _isSmooth = false;  // the last drawing went there
    bool _needsMerging = false;
    bool _needsSmoothing = false;
    std::uint64_t _version = 0;
    std::uint64_t _versionBefore = 0;
    PixelArea _changed;  // since then
    std::optional<Recipe> _recipe;
};

}  // namespace engine
