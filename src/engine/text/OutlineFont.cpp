/*
 * Shapes text with Pango at one fixed size, stores the results in ems, and draws single glyphs
 * with FreeType at the size asked for. Shaping first tries a configuration that knows just the
 * font and its fallback; a stretch with missing glyphs is shaped again with the system's fonts
 * added. Each glyph keeps the number of its face in a list that only grows, and Rasterize finds
 * the face by that number, so a glyph has to be drawn by the font object that shaped it.
 */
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
// Pango counts in 1024ths, so an em is 102400 of its units here, and a width of 51200 becomes 0.5.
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

// Pango calls this for the patterns it looks up. The old value has to go first, because Fontconfig
// appends an added value behind those already there.
void SwitchHintingOff(FcPattern* pattern, gpointer) {
    FcPatternDel(pattern, FC_HINTING);
    FcPatternAddBool(pattern, FC_HINTING, FcFalse);
}

// Reads the font's description from the file itself, so no family name has to be given. The
// absolute size keeps the screen's resolution out of the shaping. The caller frees the result.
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

// How Pango finds the fonts for a text: among the files that the configuration knows, and the described one first.
struct FontChoice {
    // Owned from the constructor on, and destroyed with this object.
    FcConfig* config;
    GRef<PangoFontMap> map{pango_ft2_font_map_new()};
    GRef<PangoContext> context;

    FontChoice(FcConfig* known, const Path& file, const Path& fallback) : config(known) {
        // The files have to be known before the map gets the configuration and looks for fonts in
        // it. The fallback may be empty.
        for (const Path& own : {file, fallback})
            if (!own.empty()) FcConfigAppFontAddFile(config, reinterpret_cast<const FcChar8*>(own.c_str()));
        auto* fcMap = PANGO_FC_FONT_MAP(map.get());
        pango_fc_font_map_set_config(fcMap, config);
        pango_fc_font_map_set_default_substitute(fcMap, &SwitchHintingOff, nullptr, nullptr);

        context.reset(pango_font_map_create_context(map.get()));
        PangoFontDescription* description = Describe(file);
        pango_context_set_font_description(context.get(), description);
        pango_font_description_free(description);
        // A set language keeps line breaks and the choice of fonts from depending on the user's
        // locale.
        pango_context_set_language(context.get(), pango_language_from_string("en"));
        // Rounded positions would move in whole units of the shaping size, which are steps of 0.01
        // em.
        pango_context_set_round_glyph_positions(context.get(), FALSE);
    }
    // A copy would destroy the same configuration a second time.
    FontChoice(const FontChoice&) = delete;
    ~FontChoice() {
        // Context and map work with the configuration, so they go before it. Left to the members'
        // own destructors they would go after it.
        context.reset();
        map.reset();
        FcConfigDestroy(config);
    }
};

}  // namespace

// The entries of faces and sources belong together by index, and that index is the face number in
// the glyphs. Nothing may be removed or moved while shaped texts are in use.
struct OutlineFont::Faces {
    const Path file, fallback;
    std::vector<FT_Face> faces;        // the font's own first, the others from their first use
    std::vector<std::string> sources;  // of the faces
    FontChoice bundled;
    std::optional<FontChoice> withSystem;  // from the first text that needs it

    // Members are made in the order of their declaration, so a file that is no font throws in
    // OpenFace before Describe asks Fontconfig about it. A fallback equal to the font itself is
    // dropped.
    Faces(const Path& fontFile, const Path& fallbackFile)
        : file(fontFile),
          fallback(fallbackFile != fontFile ? fallbackFile : Path()),
          faces{OpenFace(fontFile)},
          sources{SourceOf(fontFile.string(), 0)},
          bundled(FcConfigCreate(), file, fallback) {}
    ~Faces() {
        for (const FT_Face face : faces)
            if (face) FT_Done_Face(face);
    }

    // Loading the system's configuration can take long, so it waits for the first call and is then
    // kept.
    PangoContext* WithSystem() {
        if (!withSystem) withSystem.emplace(FcInitLoadConfigAndFonts(), file, fallback);
        return withSystem->context.get();
    }

    // None for what has no outlines, as small pictures.
    std::optional<int> NumberOf(PangoFont* font) {
        FcChar8* name = nullptr;
        int index = 0;
        FcPattern* pattern = font ? pango_fc_font_get_pattern(PANGO_FC_FONT(font)) : nullptr;
        if (!pattern || FcPatternGetString(pattern, FC_FILE, 0, &name) != FcResultMatch) return {};
        FcPatternGetInteger(pattern, FC_INDEX, 0, &index);
        // A collection has several fonts in one file, so the index is part of the key: "a.ttc#0"
        // and "a.ttc#1" are two faces.
        const std::string path = reinterpret_cast<const char*>(name), source = SourceOf(path, index);
        const auto known = std::ranges::find(sources, source);
        const auto number = static_cast<std::size_t>(known - sources.begin());
        if (known == sources.end()) {
            FT_Face face = nullptr;
            FT_New_Face(FreeType(), path.c_str(), index, &face);
            // A face that could not be opened is added as null, so that the two lists keep step
            // and the file is not tried again for each text.
            faces.push_back(face);
            sources.push_back(source);
        }
        return faces[number] && FT_IS_SCALABLE(faces[number]) ? std::optional(static_cast<int>(number)) : std::nullopt;
    }

    static std::string SourceOf(const std::string& path, int index) { return path + "#" + std::to_string(index); }
};

// The base is made before the faces are open, so it starts with heights of 0 and gets the real
// ones here. FreeType's descender is negative below the baseline: with 1000 units per em, 900 and
// -250 become 0.9 and 0.25.
OutlineFont::OutlineFont(const Path& file, const Path& fallback)
    : Font(0, 0), _faces(std::make_unique<Faces>(file, fallback)) {
    const FT_Face face = _faces->faces.front();
    const auto unitsPerEm = static_cast<float>(face->units_per_EM);
    SetHeights(static_cast<float>(face->ascender) / unitsPerEm, -static_cast<float>(face->descender) / unitsPerEm);
}

// Stands here because the unique_ptr needs the whole of Faces to delete it, and the header only
// declares it.
OutlineFont::~OutlineFont() = default;

namespace {

// For a character without a glyph Pango sets this flag and puts the character's number in the
// other bits, so the value is no index into a font.
bool IsMissing(const PangoGlyphInfo& glyph) {
    return glyph.glyph != PANGO_GLYPH_EMPTY && (glyph.glyph & PANGO_GLYPH_UNKNOWN_FLAG);
}

// What no font has shows as this font's empty box.
void ShowMissing(ShapedGlyph& glyph, FT_Face face) {
    FT_Load_Glyph(face, 0, FT_LOAD_NO_SCALE);
    glyph.index = 0;
    glyph.face = 0;
    glyph.advance = static_cast<float>(face->glyph->metrics.horiAdvance) / static_cast<float>(face->units_per_EM);
}

// Turns Pango's breaks between characters into indices of the glyphs that would start a new line.
// It needs the glyphs in the order of their bytes, since both are walked once, side by side. In "a
// fi b" with one glyph for "fi" the breaks are 2 and 4.
void AddBreaks(ShapedText& shaped, PangoLanguage* language) {
    const std::string& text = shaped.characters;
    // Pango wants one entry more than there are characters, for the end of the text.
    std::vector<PangoLogAttr> attributes(static_cast<std::size_t>(CountCharacters(text)) + 1);
    pango_get_log_attrs(text.data(), static_cast<int>(text.size()), -1, language, attributes.data(),
                        static_cast<int>(attributes.size()));
    std::size_t character = 0;
    std::size_t glyph = 0;
    for (std::size_t byte = 0; byte < text.size(); ++byte) {
        if (!StartsCharacter(text[byte])) continue;
        const bool mayBreak = attributes[character++].is_line_break && byte > 0;
        while (glyph < shaped.glyphs.size() && shaped.glyphs[glyph].byte < static_cast<int>(byte)) ++glyph;
        // A break inside a ligature or cluster has no glyph that starts there, and is left out.
        const bool startsGlyph = glyph < shaped.glyphs.size() && shaped.glyphs[glyph].byte == static_cast<int>(byte);
        if (mayBreak && startsGlyph) shaped.breaks.push_back(static_cast<int>(glyph));
    }
}

}  // namespace

void OutlineFont::AddItem(ShapedText& shaped, const PangoItem& item, const PangoGlyphString& glyphs) {
    const std::optional<int> face = _faces->NumberOf(item.analysis.font);
    for (int i = 0; i < glyphs.num_glyphs; ++i) {
        // Taken from the far end, the glyphs of a text from the right come in reading order, as
        // AddBreaks needs them.
        const int place = shaped.isFromRight ? glyphs.num_glyphs - 1 - i : i;  // Pango counts from the left
        const PangoGlyphInfo& info = glyphs.glyphs[place];
        const PangoGlyphGeometry& geometry = info.geometry;
        ShapedGlyph glyph{.index = info.glyph,
                          .isVisible = info.glyph != PANGO_GLYPH_EMPTY,
                          .face = face.value_or(0),
                          .offset = Vector2(geometry.x_offset, -geometry.y_offset) * ToEm,
                          .advance = static_cast<float>(geometry.width) * ToEm,
                          .byte = item.offset + glyphs.log_clusters[place]};
        // Without a usable face each visible glyph becomes a box. Invisible ones keep their
        // advance and draw nothing.
        if (glyph.isVisible && (!face || IsMissing(info))) ShowMissing(glyph, _faces->faces.front());
        shaped.glyphs.push_back(glyph);
    }
}

void OutlineFont::AddGlyphs(ShapedText& shaped, PangoContext* fonts, int start, int length) {
    const std::string& text = shaped.characters;
    PangoAttrList* attributes = pango_attr_list_new();
    GList* items = pango_itemize(fonts, text.data(), start, length, attributes, nullptr);
    pango_attr_list_unref(attributes);
    PangoGlyphString* glyphs = pango_glyph_string_new();
    for (GList* link = items; link; link = link->next) {
        auto* item = static_cast<PangoItem*>(link->data);
        // The direction is the caller's choice for the whole text and replaces what Pango found;
        // an odd level is read from the right.
        item->analysis.level = shaped.isFromRight;
        pango_shape_item(item, text.data(), static_cast<int>(text.size()), nullptr, glyphs, PANGO_SHAPE_NONE);
        const bool isWhole = std::none_of(glyphs->glyphs, glyphs->glyphs + glyphs->num_glyphs, &IsMissing);
        // The system's fonts are only asked for when something is missing. In the second round the
        // contexts are equal, so what is still missing is added as it is and the recursion ends.
        if (isWhole || fonts == _faces->WithSystem())
            AddItem(shaped, *item, *glyphs);
        else
            AddGlyphs(shaped, _faces->WithSystem(), item->offset, item->length);
    }
    pango_glyph_string_free(glyphs);
    g_list_free_full(items, [](gpointer item) { pango_item_free(static_cast<PangoItem*>(item)); });
}

// Glyph bytes count in the repaired copy of the text, not in the given one.
ShapedText OutlineFont::MakeShape(std::string_view given, bool isFromRight) {
    ShapedText shaped{.characters = ToValidUtf8(given), .isFromRight = isFromRight};
    const std::string& text = shaped.characters;
    PangoContext* fonts = _faces->bundled.context.get();
    AddGlyphs(shaped, fonts, 0, static_cast<int>(text.size()));
    // For "ab " this is 2, so the last glyph counts as blank. In a text of blanks alone npos + 1
    // wraps to 0 and all of it counts. The blanks are part of the width as well.
    const std::size_t blanksStart = text.find_last_not_of(" \t") + 1;
    for (const ShapedGlyph& glyph : shaped.glyphs) {
        shaped.width += glyph.advance;
        if (glyph.byte >= static_cast<int>(blanksStart)) shaped.blankWidth += glyph.advance;
    }
    AddBreaks(shaped, pango_context_get_language(fonts));
    return shaped;
}

GlyphPicture OutlineFont::Rasterize(const ShapedGlyph& glyph, float pixelSize, float penShift) {
    const FT_Face face = _faces->faces[static_cast<std::size_t>(glyph.face)];
    const auto to26Dot6 = [](float value) { return static_cast<FT_F26Dot6>(std::lround(value * 64)); };
    // The face is shared by all sizes, so the size is set each time. At 72 dpi a point is a pixel:
    // 12.5 pixels are 800 in 64ths.
    FT_Set_Char_Size(face, 0, to26Dot6(pixelSize), 72, 72);
    // Light hinting puts horizontal strokes on whole pixels and leaves widths alone.
    if (FT_Load_Glyph(face, glyph.index, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP) != 0) return {};
    // Moved between loading and rendering, so that the fraction of a pixel shows in the smoothed
    // edges. This needs an outline, hence no bitmaps above.
    FT_Outline_Translate(&face->glyph->outline, to26Dot6(penShift), 0);
    if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL) != 0) return {};

    const FT_Bitmap& bitmap = face->glyph->bitmap;
    GlyphPicture picture{.width = static_cast<int>(bitmap.width),
                         .height = static_cast<int>(bitmap.rows),
                         .left = face->glyph->bitmap_left,
                         .top = face->glyph->bitmap_top};
    for (int row = 0; row < picture.height; ++row) {
        // Rows in the bitmap may be padded; the picture's rows follow each other without gaps.
        const unsigned char* start = bitmap.buffer + row * bitmap.pitch;
        picture.coverage.insert(picture.coverage.end(), start, start + picture.width);
    }
    return picture;
}

}  // namespace engine
