// Pictures of glyphs, each in the size in which it is drawn, side by side on a few textures.
#pragma once

#include <memory>

#include "engine/base/Maths.h"
#include "engine/text/Font.h"

namespace engine {

class Texture;

// Where a glyph's picture is, and where it goes from the pen's pixel.
struct AtlasGlyph {
    std::shared_ptr<Texture> page;  // coverage in the alpha channel; null for a glyph without ink
    Vector2 uvMin{0}, uvMax{0};
    Vector2 lowerLeft{0};  // drawn pixels, upwards
    Vector2 size{0};
};

class GlyphAtlas {
public:
    // The pen may stand between two pixels, in quarters.
    static constexpr int PenSteps = 4;
    static const AtlasGlyph& Find(const std::shared_ptr<Font>& font, const ShapedGlyph& glyph, float pixelSize,
                                  int penStep);
};

}  // namespace engine
