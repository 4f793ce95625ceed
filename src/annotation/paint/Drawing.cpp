/*
 * Changes the pixels of a painting and brings them to its texture. Two rectangles remember what
 * has changed: MarkChanged widens both, an upload empties the one, and the history empties the
 * other. Smoothing happens on the way to the texture, so the pixels themselves stay sharp.
 */
#include "annotation/paint/Drawing.h"

#include "engine/render/Texture.h"

namespace atlas {

namespace {

// The mean of the pixel and those around it, where nearer ones count more and clear ones lend no colour.
engine::Color32 SmoothAt(const engine::Image& pixels, Texel at) {
    constexpr int Shares[] = {1, 2, 1}, AllShares = 16;
    const engine::Color32 own = pixels.At(at.x, at.y);
    bool isAlike = true;
    int red = 0, green = 0, blue = 0, alpha = 0;
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            // Beyond the border the nearest pixel of the edge counts again.
            const int x = std::clamp(at.x + column - 1, 0, pixels.Width() - 1),
                      y = std::clamp(at.y + row - 1, 0, pixels.Height() - 1);
            const engine::Color32 pixel = pixels.At(x, y);
            // An opaque red pixel with three clear ones to its left keeps its full red and gets an
            // alpha of 191, from 12 of 16 shares.
            const int weight = pixel.a * Shares[row] * Shares[column];
            isAlike = isAlike && pixel == own;
            red += pixel.r * weight, green += pixel.g * weight, blue += pixel.b * weight, alpha += weight;
        }
    // Also keeps the division by alpha away from zero.
    if (isAlike || alpha == 0) return own;
    const auto mean = [](int sum, int weights) { return static_cast<std::uint8_t>((sum + weights / 2) / weights); };
    return {mean(red, alpha), mean(green, alpha), mean(blue, alpha), mean(alpha, AllShares)};
}

}  // namespace

void TexelArea::Add(const TexelArea& other) {
    // An empty area begins at zero and would stretch the union to the origin.
    if (other.IsEmpty()) return;
    *this = IsEmpty() ? other : TexelArea{glm::min(min, other.min), glm::max(max, other.max)};
}

engine::Image TexelArea::CutFrom(const engine::Image& image) const {
    return image.Crop(min.x, min.y, max.x - min.x, max.y - min.y);
}

Texel Drawing::TexelAt(engine::Vector2 uv) const {
    const Texel size = Whole().max;
    // In a width of 256, 0.5 gives texel 128, while 1 would give 256 and is brought back to 255.
    return glm::min(Texel(glm::clamp(uv, 0.0f, 1.0f) * engine::Vector2(size)), size - 1);
}

void Drawing::Extend(const TexelArea& area) {
    const Texel size = area.max - area.min;
    const engine::Image before = std::exchange(pixels, engine::Image(size.x, size.y, clearColor));
    auto row = before.Pixels().begin();
    // With an area that begins at -10, the old column 0 becomes column 10.
    for (int y = 0; y < before.Height(); ++y, row += before.Width())
        std::copy_n(row, before.Width(), &pixels.At(-area.min.x, y - area.min.y));
    // Its texels are counted from the old corner; DrawingHistory::Extend records them beforehand.
    notRecorded = {};
    notUploaded = Whole();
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

void Drawing::UploadSmoothly(engine::Texture& texture) {
    if (notUploaded.IsEmpty() || !clearPixels.IsEmpty()) return Upload(texture);
    // One texel wider, because a changed pixel also alters the smoothed values of its neighbours.
    const TexelArea changed = std::exchange(notUploaded, {}), area = Clip({changed.min - 1, changed.max + 1});
    engine::Image smooth = area.CutFrom(pixels);
    for (int y = area.min.y; y < area.max.y; ++y)
        for (int x = area.min.x; x < area.max.x; ++x)
            smooth.At(x - area.min.x, y - area.min.y) = SmoothAt(pixels, {x, y});
    texture.SetPixels(smooth, area.min.x, area.min.y);
}

}  // namespace atlas
