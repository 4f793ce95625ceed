#include "annotation/paint/Drawing.h"

#include "engine/render/Texture.h"

namespace atlas {

void TexelArea::Add(const TexelArea& other) {
    if (other.IsEmpty()) return;
    *this = IsEmpty() ? other : TexelArea{glm::min(min, other.min), glm::max(max, other.max)};
}

engine::Image TexelArea::CutFrom(const engine::Image& image) const {
    return image.Crop(min.x, min.y, max.x - min.x, max.y - min.y);
}

Texel Drawing::TexelAt(engine::Vector2 uv) const {
    const Texel size = Whole().max;
    return glm::min(Texel(glm::clamp(uv, 0.0f, 1.0f) * engine::Vector2(size)), size - 1);
}

void Drawing::MarkChanged(const TexelArea& area) {
    notUploaded.Add(area);
    notRecorded.Add(area);
}

void Drawing::Clear() {
    if (Covers(clearPixels))
        pixels = clearPixels;
    else
        std::fill(pixels.Pixels().begin(), pixels.Pixels().end(), clearColor);
    MarkChanged(Whole());
}

void Drawing::Upload(engine::Texture& texture) {
    const TexelArea area = std::exchange(notUploaded, {});
    if (!area.IsEmpty()) texture.SetPixels(area.CutFrom(pixels), area.min.x, area.min.y);
}

}  // namespace atlas
