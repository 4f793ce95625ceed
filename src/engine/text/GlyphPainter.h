// Draws laid-out text and icons into a canvas's list. Glyphs are made for the size in which they appear, so they are
// sharp at every scale.
#pragma once

#include "engine/render/CanvasPainter.h"
#include "engine/text/TextLayout.h"

namespace engine {

struct ShapedGlyph;

class GlyphPainter {
public:
    // The matrix leads from the node's local space to drawn pixels.
    GlyphPainter(CanvasDrawList& list, const Matrix4& toScreen, const std::optional<Rect>& clip);
    // Text without a colour of its own has the first; colours of the markup are multiplied by the tint, and fade as the
    // first does.
    void SetColors(Color shown, Color tint);

    // The origin is the text's upper left corner.
    void Draw(const TextLayout& layout, Vector2 origin);
    // The pen stands on the baseline at the left of the glyph.
    void Draw(const std::shared_ptr<Font>& font, const ShapedGlyph& glyph, float size, Vector2 pen);

private:
    Vector2 ToScreen(Vector2 local) const { return Vector2(_toScreen * Vector4(local, 0, 1)); }
    void DrawLine(const TextLayout& layout, const TextLine& line, Vector2 origin);
    Color32 ColorOf(const TextStyle& style) const;
    bool IsOutside(float top, float bottom) const;

    CanvasDrawList& _list;
    Matrix4 _toScreen;
    std::optional<Rect> _clip;
    Vector2 _scale;
    bool _isUpright;  // neither turned nor mirrored: glyphs stand on whole pixels
    Color _shown = White;
    Color _tint = White;
    Color32 _color;
};

}  // namespace engine
