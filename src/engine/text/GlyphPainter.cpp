/*
 * Turns glyphs into textured quads. For a layout, lines outside the clip are skipped, then the
 * runs of the others are walked from left to right, and each visible glyph gets its picture from
 * the atlas. Under an upright matrix the quad is placed on whole screen pixels; otherwise its
 * corners go through the matrix. Drawing a layout overwrites the current colour run by run, so a
 * single glyph drawn afterwards needs SetColors again to have the shown colour.
 */
#include "engine/text/GlyphPainter.h"

#include "engine/text/Font.h"
#include "engine/text/GlyphAtlas.h"

namespace engine {

namespace {
constexpr float LargestPicture = 256;  // larger glyphs are drawn from this size
}

GlyphPainter::GlyphPainter(CanvasDrawList& list, const Matrix4& toScreen, const std::optional<Rect>& clip)
    : _list(list),
      _toScreen(toScreen),
      _clip(clip),
      _scale(glm::length(Vector2(toScreen[0])), glm::length(Vector2(toScreen[1]))) {
    const float slant = std::max(std::abs(toScreen[0].y), std::abs(toScreen[1].x));
    _isUpright = slant < 1e-4f && toScreen[0].x > 0 && toScreen[1].y > 0 && std::abs(_scale.x - _scale.y) < 1e-3f;
}

void GlyphPainter::SetColors(Color shown, Color tint) {
    _shown = shown;
    _tint = tint;
    _color = shown.To32();
}

Color32 GlyphPainter::ColorOf(const TextStyle& style) const {
    if (!style.color) return _shown.To32();
    const Color own(*style.color);
    // The tint's own alpha is not used: a markup alpha of 0.5 under a shown alpha of 0.5 gives
    // 0.25.
    return Color(own.r * _tint.r, own.g * _tint.g, own.b * _tint.b, own.a * _shown.a).To32();
}

// Long texts are mostly out of sight.
bool GlyphPainter::IsOutside(float top, float bottom) const {
    // Comparing heights alone is enough only while lines run level on the screen.
    if (!_clip || !_isUpright) return false;
    return ToScreen({0, top}).y < _clip->y || ToScreen({0, bottom}).y > _clip->Max().y;
}

void GlyphPainter::Draw(const TextLayout& layout, Vector2 origin) {
    for (const TextLine& line : layout.Lines()) {
        // Letters may reach a little beyond their line.
        const float slack = line.height / 2;
        if (!IsOutside(origin.y - line.top + slack, origin.y - line.top - line.height - slack))
            DrawLine(layout, line, origin);
    }
}

void GlyphPainter::DrawLine(const TextLayout& layout, const TextLine& line, Vector2 origin) {
    for (std::size_t i = line.firstRun; i < line.endRun; ++i) {
        const TextRun& run = layout.Runs()[i];
        const TextStyle& style = layout.Styles()[static_cast<std::size_t>(run.style)];
        _color = ColorOf(style);
        if (!run.text || _color.a == 0 || style.size <= 0) continue;
        Vector2 pen = origin + Vector2(run.left, -line.baseline);
        for (int i = run.firstGlyph; i < run.endGlyph; ++i) {
            // Glyphs are stored in the order of the text, but the pen moves right. For a run from
            // the right with glyphs 2 to 4 the order is 4, 3, 2.
            const int glyph = run.text->isFromRight ? run.firstGlyph + run.endGlyph - 1 - i : i;
            const ShapedGlyph& shaped = run.text->glyphs[static_cast<std::size_t>(glyph)];
            if (shaped.isVisible) Draw(style.font, shaped, style.size, pen + shaped.offset * style.size);
            pen.x += shaped.advance * style.size;
        }
    }
}

void GlyphPainter::Draw(const std::shared_ptr<Font>& font, const ShapedGlyph& glyph, float size, Vector2 pen) {
    const float pixelSize = std::min(size * _scale.y, LargestPicture);
    // Also returns for a size of zero, by which the next line would divide.
    if (pixelSize < 1) return;
    const float pixelsPerUnit = pixelSize / size;
    const bool isExact = _isUpright && pixelSize < LargestPicture;
    Vector2 place = ToScreen(pen);
    int penStep = 0;
    if (isExact) {
        const int steps = static_cast<int>(std::lround(place.x * GlyphAtlas::PenSteps));
        // The added PenSteps keep the step positive left of zero: x = -0.3 gives steps = -1,
        // penStep 3 and pixel -1, which is -0.25 again. At x = 10.3 it is step 1 of pixel 10.
        penStep = ((steps % GlyphAtlas::PenSteps) + GlyphAtlas::PenSteps) % GlyphAtlas::PenSteps;
        const int pixel = (steps - penStep) / GlyphAtlas::PenSteps;
        place = {static_cast<float>(pixel), std::round(place.y)};
    }
    const AtlasGlyph& picture = GlyphAtlas::Find(font, glyph, pixelSize, penStep);
    if (!picture.page) return;
    const auto corner = [&](float x, float y) {
        const Vector2 fromPen = picture.lowerLeft + picture.size * Vector2(x, y);
        const Vector2 uv = glm::mix(picture.uvMin, picture.uvMax, Vector2(x, y));
        // Picture pixels go back to local units before the matrix: size 400 at scale 1 uses a 256
        // pixel picture, so they are divided by 0.64.
        return CanvasVertex{isExact ? place + fromPen : ToScreen(pen + fromPen / pixelsPerUnit), uv, _color};
    };
    _list.AddQuad({corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0)}, picture.page, CanvasBatch::Blend::Mask,
                  _clip);
}

}  // namespace engine
