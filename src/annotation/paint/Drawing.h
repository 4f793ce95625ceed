// The pixels of a painting and the settings by which brushes and fills change them. It needs no scene.
#pragma once

#include <cstdint>
#include <vector>

#include <boost/describe.hpp>

#include "engine/base/Maths.h"
#include "engine/render/Image.h"

namespace engine {
class Texture;
}

namespace atlas {

using Texel = glm::ivec2;  // from the lower left

// From `min` up to, but without, `max`.
struct TexelArea {
    Texel min{0}, max{0};

    bool IsEmpty() const { return max.x <= min.x || max.y <= min.y; }
    void Add(const TexelArea& other);
    engine::Image CutFrom(const engine::Image& image) const;
};

struct Drawing {
    engine::Image pixels;
    // These three are empty or as large as `pixels`.
    engine::Image clearPixels;                 // the picture that the painting started from
    engine::Image maskPixels;                  // outlines for fills and locks
    std::vector<std::uint8_t> lockMaskPixels;  // 1 inside the locked area
    engine::Image customBrush;                 // only its alpha counts
    engine::Image customPattern;

    engine::Color32 paintColor{255, 0, 0, 255};
    engine::Color32 clearColor{255, 255, 255, 255};
    int BrushSize = 24;           // the radius of round brushes
    bool hiQualityBrush = false;  // a stamp at every pixel of a line
    bool useLockArea = false;
    bool useThreshold = false;
    int paintThreshold = 128;
    bool useMaskLayerOnly = false;  // fills and locks look at the mask, not at the pixels
    bool canDrawOnBlack = true;

    TexelArea notUploaded;  // changed since the last Upload
    TexelArea notRecorded;  // changed since the history last looked

    TexelArea Whole() const { return {{0, 0}, {pixels.Width(), pixels.Height()}}; }
    TexelArea Clip(const TexelArea& area) const { return {glm::max(area.min, 0), glm::min(area.max, Whole().max)}; }
    bool Contains(Texel at) const { return at.x >= 0 && at.y >= 0 && at.x < pixels.Width() && at.y < pixels.Height(); }
    std::size_t IndexOf(Texel at) const { return static_cast<std::size_t>(at.x + at.y * pixels.Width()); }
    bool Covers(const engine::Image& layer) const { return Texel(layer.Width(), layer.Height()) == Whole().max; }
    // The texel of a texture coordinate; 1 is the last one.
    Texel TexelAt(engine::Vector2 uv) const;

    // With clear paper around it. The area is one of the present texels, and begins at zero or below.
    void Extend(const TexelArea& area);
    void MarkChanged(const TexelArea& area);
    void Clear();  // to the picture that it started from, else to the clear colour
    // Sends what has changed, and no more, to a texture of the same size. The outlines of strokes look smooth there,
    // whose pixels are painted or not; a picture under them stays as it is.
    void Upload(engine::Texture& texture);
    void UploadSmoothly(engine::Texture& texture);
};
BOOST_DESCRIBE_STRUCT(Drawing, (),
                      (BrushSize, hiQualityBrush, useLockArea, useThreshold, paintThreshold, useMaskLayerOnly,
                       canDrawOnBlack))

}  // namespace atlas
