/*
 * Draws one glyph of the icon font in a centred square, as wide as the rect's shorter side; an
 * empty or unknown name draws nothing.
 */
#include "engine/ui/IconView.h"

#include "engine/text/GlyphPainter.h"
#include "engine/text/IconFont.h"

namespace engine {

REGISTER_CLASS(IconView);

void IconView::SetIcon(std::string_view name) {
    if (_icon == name) return;
    _icon = name;
    MarkChanged();
}

void IconView::Draw(const Paint& paint) {
    if (_icon.empty()) return;
    const auto glyph = IconFont::FindIcon(_icon);
    if (!glyph) return;
    const std::shared_ptr<Font> font = IconFont::All();
    const engine::Rect rect = Rect()->LocalRect();
    const float size = std::min(rect.width, rect.height);
    // In a rect of 40 by 24 the square is 24 wide and begins 12 left of the centre and 12 below
    // it.
    const Vector2 lowerLeft = rect.Center() - Vector2(size / 2);
    GlyphPainter painter(paint.list, paint.toScreen, paint.clip);
    painter.SetColors(paint.color, Tint());
    painter.Draw(font, *glyph, size, lowerLeft + Vector2(0, font->Descent() * size));
}

}  // namespace engine
