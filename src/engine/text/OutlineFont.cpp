#include "engine/text/OutlineFont.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <pango/pangofc-font.h>
#include <pango/pangofc-fontmap.h>
#include <pango/pangoft2.h>

#include "engine/base/Text.h"

namespace engine {

namespace {

// Everything is shaped once, large and unhinted, and scaled from there: so widths are the same at every scale.
constexpr int ShapingSize = 100;
constexpr float ToEm = 1.0f / (ShapingSize * PANGO_SCALE);

struct GObjectDeleter {
    void operator()(void* object) const { g_object_unref(object); }
};
template <class T>
using GRef = std::unique_ptr<T, GObjectDeleter>;

FT_Library FreeType() {
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return library;
}

FT_Face OpenFace(const Path& file) {
    FT_Face face = nullptr;
    if (FT_New_Face(FreeType(), file.c_str(), 0, &face) != 0) throw FileError(file, "this is no font");
    return face;
}

void SwitchHintingOff(FcPattern* pattern, gpointer) {
    FcPatternDel(pattern, FC_HINTING);
    FcPatternAddBool(pattern, FC_HINTING, FcFalse);
}

PangoFontDescription* Describe(const Path& file) {
    int count = 0;
    FcPattern* pattern = FcFreeTypeQuery(reinterpret_cast<const FcChar8*>(file.c_str()), 0, nullptr, &count);
    PangoFontDescription* description = pango_fc_font_description_from_pattern(pattern, FALSE);
    FcPatternDestroy(pattern);
    pango_font_description_set_absolute_size(description, ShapingSize * PANGO_SCALE);
    return description;
}

int CountCharacters(std::string_view text) {
    return static_cast<int>(std::count_if(text.begin(), text.end(), &StartsCharacter));
}

}  // namespace

struct OutlineFont::Faces {
    Path file;
    FT_Face face = nullptr;
    FT_Face fallback = nullptr;
    FcConfig* config = FcConfigCreate();  // knows these two files and nothing of the system's
    GRef<PangoFontMap> map{pango_ft2_font_map_new()};
    GRef<PangoContext> context;

    Faces(const Path& fontFile, const Path& fallbackFile) : file(fontFile), face(OpenFace(fontFile)) {
        const bool hasFallback = !fallbackFile.empty() && fallbackFile != fontFile;
        if (hasFallback) fallback = OpenFace(fallbackFile);
        FcConfigAppFontAddFile(config, reinterpret_cast<const FcChar8*>(file.c_str()));
        if (hasFallback) FcConfigAppFontAddFile(config, reinterpret_cast<const FcChar8*>(fallbackFile.c_str()));
        auto* fcMap = PANGO_FC_FONT_MAP(map.get());
        pango_fc_font_map_set_config(fcMap, config);
        pango_fc_font_map_set_default_substitute(fcMap, &SwitchHintingOff, nullptr, nullptr);

        context.reset(pango_font_map_create_context(map.get()));
        PangoFontDescription* description = Describe(file);
        pango_context_set_font_description(context.get(), description);
        pango_font_description_free(description);
        pango_context_set_language(context.get(), pango_language_from_string("en"));
        pango_context_set_round_glyph_positions(context.get(), FALSE);
    }
    ~Faces() {
        context.reset();
        map.reset();
        FcConfigDestroy(config);
        if (fallback) FT_Done_Face(fallback);
        FT_Done_Face(face);
    }

    bool IsFallback(PangoFont* font) const {
        FcChar8* name = nullptr;
        FcPatternGetString(pango_fc_font_get_pattern(PANGO_FC_FONT(font)), FC_FILE, 0, &name);
        return name && file != reinterpret_cast<const char*>(name);
    }
};

OutlineFont::OutlineFont(const Path& file, const Path& fallback)
    : Font(0, 0), _faces(std::make_unique<Faces>(file, fallback)) {
    const auto unitsPerEm = static_cast<float>(_faces->face->units_per_EM);
    SetHeights(static_cast<float>(_faces->face->ascender) / unitsPerEm,
               -static_cast<float>(_faces->face->descender) / unitsPerEm);
}

OutlineFont::~OutlineFont() = default;

namespace {

// What no font has shows as this font's empty box.
void ShowMissing(ShapedGlyph& glyph, FT_Face face) {
    FT_Load_Glyph(face, 0, FT_LOAD_NO_SCALE);
    glyph.index = 0;
    glyph.isFromFallback = false;
    glyph.advance = static_cast<float>(face->glyph->metrics.horiAdvance) / static_cast<float>(face->units_per_EM);
}

void AddBreaks(ShapedText& shaped, PangoLanguage* language) {
    const std::string& text = shaped.characters;
    std::vector<PangoLogAttr> attributes(static_cast<std::size_t>(CountCharacters(text)) + 1);
    pango_get_log_attrs(text.data(), static_cast<int>(text.size()), -1, language, attributes.data(),
                        static_cast<int>(attributes.size()));
    std::size_t character = 0;
    std::size_t glyph = 0;
    for (std::size_t byte = 0; byte < text.size(); ++byte) {
        if (!StartsCharacter(text[byte])) continue;
        const bool mayBreak = attributes[character++].is_line_break && byte > 0;
        while (glyph < shaped.glyphs.size() && shaped.glyphs[glyph].byte < static_cast<int>(byte)) ++glyph;
        const bool startsGlyph = glyph < shaped.glyphs.size() && shaped.glyphs[glyph].byte == static_cast<int>(byte);
        if (mayBreak && startsGlyph) shaped.breaks.push_back(static_cast<int>(glyph));
    }
}

}  // namespace

ShapedText OutlineFont::MakeShape(std::string_view given) {
    ShapedText shaped{.characters = ToValidUtf8(given)};
    const std::string& text = shaped.characters;
    const int length = static_cast<int>(text.size());
    PangoAttrList* attributes = pango_attr_list_new();
    GList* items = pango_itemize(_faces->context.get(), text.data(), 0, length, attributes, nullptr);
    pango_attr_list_unref(attributes);
    PangoGlyphString* glyphs = pango_glyph_string_new();
    for (GList* link = items; link; link = link->next) {
        auto* item = static_cast<PangoItem*>(link->data);
        const bool isFromFallback = item->analysis.font && _faces->IsFallback(item->analysis.font);
        // Its glyphs stand in the order of reading and run against the characters, so these share them all.
        const bool isRightToLeft = item->analysis.level % 2 == 1;
        pango_shape_item(item, text.data(), length, nullptr, glyphs, PANGO_SHAPE_NONE);
        for (int i = 0; i < glyphs->num_glyphs; ++i) {
            const PangoGlyphInfo& info = glyphs->glyphs[i];
            const PangoGlyphGeometry& geometry = info.geometry;
            ShapedGlyph glyph{.index = info.glyph,
                              .isVisible = info.glyph != PANGO_GLYPH_EMPTY,
                              .isFromFallback = isFromFallback,
                              .offset = Vector2(geometry.x_offset, -geometry.y_offset) * ToEm,
                              .advance = static_cast<float>(geometry.width) * ToEm,
                              .byte = item->offset + (isRightToLeft ? 0 : glyphs->log_clusters[i])};
            if (glyph.isVisible && (info.glyph & PANGO_GLYPH_UNKNOWN_FLAG)) ShowMissing(glyph, _faces->face);
            shaped.glyphs.push_back(glyph);
        }
    }
    pango_glyph_string_free(glyphs);
    g_list_free_full(items, [](gpointer item) { pango_item_free(static_cast<PangoItem*>(item)); });

    const std::size_t blanksStart = text.find_last_not_of(" \t") + 1;
    for (const ShapedGlyph& glyph : shaped.glyphs) {
        shaped.width += glyph.advance;
        if (glyph.byte >= static_cast<int>(blanksStart)) shaped.blankWidth += glyph.advance;
    }
    AddBreaks(shaped, pango_context_get_language(_faces->context.get()));
    return shaped;
}

GlyphPicture OutlineFont::Rasterize(const ShapedGlyph& glyph, float pixelSize, float penShift) {
    const FT_Face face = glyph.isFromFallback ? _faces->fallback : _faces->face;
    const auto to26Dot6 = [](float value) { return static_cast<FT_F26Dot6>(std::lround(value * 64)); };
    FT_Set_Char_Size(face, 0, to26Dot6(pixelSize), 72, 72);
    // Light hinting puts horizontal strokes on whole pixels and leaves widths alone.
    if (FT_Load_Glyph(face, glyph.index, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0) return {};
    FT_Outline_Translate(&face->glyph->outline, to26Dot6(penShift), 0);
    if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL) != 0) return {};

    const FT_Bitmap& bitmap = face->glyph->bitmap;
    GlyphPicture picture{.width = static_cast<int>(bitmap.width),
                         .height = static_cast<int>(bitmap.rows),
                         .left = face->glyph->bitmap_left,
                         .top = face->glyph->bitmap_top};
    for (int row = 0; row < picture.height; ++row) {
        const unsigned char* start = bitmap.buffer + row * bitmap.pitch;
        picture.coverage.insert(picture.coverage.end(), start, start + picture.width);
    }
    return picture;
}

}  // namespace engine
