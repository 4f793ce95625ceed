// A font file with the file that has what it misses. Pango shapes the text, FreeType draws the glyphs.
#pragma once

#include "engine/io/Files.h"
#include "engine/text/Font.h"

namespace engine {

class OutlineFont final : public Font {
public:
    OutlineFont(const Path& file, const Path& fallback);
    ~OutlineFont() override;
    GlyphPicture Rasterize(const ShapedGlyph& glyph, float pixelSize, float penShift) override;

protected:
    ShapedText MakeShape(std::string_view text) override;

private:
    struct Faces;
    std::unique_ptr<Faces> _faces;
};

}  // namespace engine
