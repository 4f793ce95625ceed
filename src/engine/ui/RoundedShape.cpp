#include "engine/ui/RoundedShape.h"

#include "engine/ui/NineSlice.h"

namespace engine {

namespace {

// All in pixels. The texture holds the lower left corner, from beyond its edge to where nothing changes any more.
struct Corner {
    float radius;
    float outlineWidth;
    float softness;
    auto operator<=>(const Corner&) const = default;

    int Outside() const { return static_cast<int>(std::ceil(softness)) + 1; }
    int Inside() const { return static_cast<int>(std::ceil(std::max({radius, outlineWidth, softness}))) + 1; }
    int Size() const { return Outside() + Inside(); }

    // How much of a point is covered whose distance from the edge is this, negative inside.
    float CoverageAt(float distance) const {
        if (softness <= 0) return Clamp01(0.5f - distance);
        const float t = Clamp01(0.5f - distance / (2 * softness));
        return t * t * (3 - 2 * t);
    }

    float Coverage(Vector2 pixel) const {
        const Vector2 inset = Vector2(radius) - pixel;  // from the centre of the round corner outwards
        const float distance =
            glm::length(glm::max(inset, Vector2(0))) + std::min(std::max(inset.x, inset.y), 0.0f) - radius;
        return CoverageAt(distance) - (outlineWidth > 0 ? CoverageAt(distance + outlineWidth) : 0);
    }

    std::shared_ptr<Texture> MakeTexture() const {
        Image image(Size(), Size(), {255, 255, 255, 0});
        for (int y = 0; y < Size(); ++y)
            for (int x = 0; x < Size(); ++x) {
                const Vector2 pixel = Vector2(x, y) + 0.5f - static_cast<float>(Outside());
                image.At(x, y).a = static_cast<std::uint8_t>(std::lround(255 * Clamp01(Coverage(pixel))));
            }
        return std::make_shared<Texture>(std::move(image), TextureOptions{.wrap = TextureWrap::Clamp},
                                         "Rounded corner");
    }
};

// Fine enough that nobody sees the difference, coarse enough that a growing panel does not need a texture a frame.
float Quarters(float pixels) { return std::round(pixels * 4) / 4; }

std::shared_ptr<Texture> TextureOf(const Corner& corner) {
    static std::map<Corner, std::weak_ptr<Texture>> textures;
    if (std::shared_ptr<Texture> texture = textures[corner].lock()) return texture;
    std::erase_if(textures, [](const auto& entry) { return entry.second.expired(); });
    std::shared_ptr<Texture> texture = corner.MakeTexture();
    textures[corner] = texture;
    return texture;
}

// Along one side: places from beyond the near edge to beyond the far one, and what they show of the corner's texture.
void Slice(float start, float length, const Corner& corner, float pixelsPerUnit, std::array<float, 4>& places,
           std::array<float, 4>& texture) {
    const float outside = static_cast<float>(corner.Outside()) / pixelsPerUnit;
    const float inside = std::min(static_cast<float>(corner.Inside()) / pixelsPerUnit, length / 2);
    const float end = start + length;
    places = {start - outside, start + inside, end - inside, end + outside};
    const float inner = (outside + inside) * pixelsPerUnit / static_cast<float>(corner.Size());
    texture = {0, inner, inner, 0};
}

}  // namespace

void RoundedShape::Draw(const Graphic::Paint& paint, const Rect& rect) const {
    const float pixelsPerUnit = glm::length(Vector3(paint.toScreen[0]));
    if (pixelsPerUnit <= 0 || rect.width <= 0 || rect.height <= 0) return;
    const float largestRadius = std::min(rect.width, rect.height) / 2;
    const Corner corner{Quarters(std::min(radius, largestRadius) * pixelsPerUnit),
                        Quarters(outlineWidth * pixelsPerUnit), Quarters(softness * pixelsPerUnit)};
    NineSlice slices;
    Slice(rect.x, rect.width, corner, pixelsPerUnit, slices.x, slices.u);
    Slice(rect.y, rect.height, corner, pixelsPerUnit, slices.y, slices.v);
    slices.hasCenter = corner.outlineWidth <= 0;
    slices.Draw(paint, TextureOf(corner), CanvasBatch::Blend::Straight);
}

}  // namespace engine
