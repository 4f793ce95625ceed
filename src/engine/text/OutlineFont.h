// A font file with the file that has what it misses; the system's fonts have the rest. Pango shapes the text, FreeType
// draws the glyphs.
#pragma once

#include "engine/io/Files.h"
#include "engine/text/Font.h"

typedef struct _PangoContext PangoContext;
typedef struct _PangoItem PangoItem;
typedef struct _PangoGlyphString PangoGlyphString;

namespace engine {

class OutlineFont final : public Font {
public:
    OutlineFont(const Path& file, const Path& fallback);
    ~OutlineFont() override;
    GlyphPicture Rasterize(const ShapedGlyph& glyph, float pixelSize, float penShift) override;

protected:
    ShapedText MakeShape(std::string_view text, bool isFromRight) override;

private:
    struct Faces;
    void AddItem(ShapedText& shaped, const PangoItem& item, const PangoGlyphString& glyphs);
    // What these fonts lack is left to those of the system.
    void AddGlyphs(ShapedText& shaped, PangoContext* fonts, int start, int length);

    std::unique_ptr<Faces> _faces;
};

}  // namespace engine
