/*
 * Paints a bordered plate with a centred caption into an image and hands it to the mesh's material
 * as a texture. The image is made from scratch at the start and again whenever the localization
 * manager calls, so nothing of the former caption remains. Apart from that, each frame checks
 * whether the node should turn by a quarter to keep the caption upright.
 */
#include "interaction/cube/CubeSideCaption.h"

#include "engine/render/MeshRenderer.h"
#include "engine/render/Texture.h"
#include "engine/text/Font.h"

namespace atlas {

REGISTER_CLASS(CubeSideCaption);

namespace {

// In pixels.
constexpr int Side = 256;
constexpr int EdgeWidth = 6;
constexpr float LongestLine = 200;
constexpr float LargestLetters = 62;
constexpr float HeightOfCapitals = 0.71f;  // of the size of the letters

engine::Image Plate(engine::Color32 face, engine::Color32 edge) {
    engine::Image plate(Side, Side, edge);
    // The image begins in the colour of the edge, and the face covers the inner 244 by 244 pixels.
    for (int y = EdgeWidth; y < Side - EdgeWidth; ++y) std::fill_n(&plate.At(EdgeWidth, y), Side - 2 * EdgeWidth, face);
    return plate;
}

// In white.
void Stamp(engine::Image& plate, const engine::GlyphPicture& glyph, glm::ivec2 pen) {
    auto coverage = glyph.coverage.begin();
    for (int row = 0; row < glyph.height; ++row)
        for (int column = 0; column < glyph.width; ++column, ++coverage) {
            // The glyph's rows run downwards and the plate's y upwards, hence the minus. The
            // coverage moves on in the loop's head, so pixels skipped beyond the plate do not
            // shift the rest.
            const int x = pen.x + glyph.left + column, y = pen.y + glyph.top - 1 - row;
            if (std::min(x, y) < 0 || std::max(x, y) >= Side) continue;
            engine::Color32& pixel = plate.At(x, y);
            // Full coverage gives 255 and none leaves the plate's colour. Alpha is not touched.
            for (std::uint8_t* channel : {&pixel.r, &pixel.g, &pixel.b})
                *channel = static_cast<std::uint8_t>(*channel + (255 - *channel) * *coverage / 255);
        }
}

void WriteInTheMiddle(engine::Image& plate, std::string_view text) {
    const auto font = engine::Font::FindOrDefault("OpenSans-Bold");
    // The plate then stays blank. An empty text would also have no width to divide by.
    if (!font || text.empty()) return;
    const auto line = font->Shape(text);
    const float size = std::min(LargestLetters, LongestLine / line->width);
    // At size 62 the capitals are about 44 pixels high, so the baseline lies at 106 and as much is
    // left above them.
    const int baseline = engine::RoundToInt((Side - size * HeightOfCapitals) / 2);
    float pen = (Side - line->width * size) / 2;
    for (const engine::ShapedGlyph& glyph : line->glyphs) {
        // The glyph is placed at a whole pixel and the rest goes into its rasterizing: a pen at
        // 80.4 gives 80 and 0.4. The pen itself is not rounded, so errors do not add up along the
        // line.
        const float pixel = std::floor(pen);
        if (glyph.isVisible) Stamp(plate, font->Rasterize(glyph, size, pen - pixel), {pixel, baseline});
        pen += glyph.advance * size;
    }
}

}  // namespace

void CubeSideCaption::OnStart() {
    LocalizationManager::Instance().RegisterLocalizable(this);
    Localize();
}

// The manager was given a pointer to this component and must not keep it any longer.
void CubeSideCaption::OnDestroyed() { LocalizationManager::Instance().UnregisterLocalizable(this); }

// By quarters, and not to and fro where two of them are as good.
void CubeSideCaption::OnUpdate() {
    // Tilted by 50 degrees, the upright share is 0.64 against 0.77 after a quarter, and nothing
    // happens. At 60 degrees it is 0.5 against 0.87, and the caption turns. Where the side lies
    // flat all shares are near 0, so it stays as it is.
    constexpr float FarMore = 0.3f;
    engine::Node& node = *GetNode();
    const auto uprightAfter = [&](engine::Quaternion turn) { return (node.Rotation() * turn * engine::Up).y; };
    for (const float degrees : {90.0f, 180.0f, 270.0f}) {
        const engine::Quaternion turn = engine::AngleAxis(degrees, engine::Forward);
        if (uprightAfter(turn) > uprightAfter({1, 0, 0, 0}) + FarMore)
            node.SetLocalRotation(node.LocalRotation() * turn);
    }
}

void CubeSideCaption::Localize() {
    engine::Image plate = Plate(_face.To32(), _edge.To32());
    WriteInTheMiddle(plate, LocalizationManager::Instance().Get(_key).value_or(_text));
    Get<engine::MeshRenderer>()->OwnMaterial()->SetTexture(std::make_shared<engine::Texture>(
        std::move(plate), engine::TextureOptions{.wrap = engine::TextureWrap::Clamp}, _key));
}

}  // namespace atlas
