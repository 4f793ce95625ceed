// A font by name: a file in `assets/fonts/`, or icons that stand for characters. Which font is the bold or italic form
// of another, and which one has the characters that others miss, stands in `assets/fonts/fonts.json`. What that one
// misses, too, comes from the fonts of the system.
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/Maths.h"
#include "engine/base/OrderedMap.h"

namespace engine {

// Glyphs of a piece of text side by side, for a font size of 1.
struct ShapedGlyph {
    unsigned index = 0;
    bool isVisible = true;
    int face = 0;       // the font's own, or another one that it knows by this number
    Vector2 offset{0};  // upwards
    float advance = 0;
    int byte = 0;  // the first of its characters
};

struct ShapedText {
    std::string characters;
    std::vector<ShapedGlyph> glyphs;  // in the order of reading
    bool isFromRight = false;         // the first glyph stands at the right
    std::vector<int> breaks;          // glyphs before which a line may break
    float width = 0;
    float blankWidth = 0;  // of the blanks at the end
};

// How much of each pixel a glyph covers, the upper row first.
struct GlyphPicture {
    int width = 0;
    int height = 0;
    int left = 0;  // from the pen to the left column
    int top = 0;   // from the baseline up to the upper edge
    std::vector<std::uint8_t> coverage;
};

class Font {
public:
    // Null when there is none of this name, which is logged once.
    static std::shared_ptr<Font> Find(std::string_view name);
    // For whoever has to show something. Null only when the assets are missing.
    static constexpr std::string_view DefaultName = "OpenSans-Regular";
    static std::shared_ptr<Font> FindOrDefault(std::string_view name);

    virtual ~Font() = default;
    // This font where it has no such form.
    std::shared_ptr<Font> Bold();
    std::shared_ptr<Font> Italic();
    // Above and below the baseline, for a font size of 1.
    float Ascent() const { return _ascent; }
    float Descent() const { return _descent; }
    // Remembered, because texts repeat their words.
    const std::shared_ptr<const ShapedText>& Shape(std::string_view text, bool isFromRight = false);
    // The pen may stand up to a pixel to the right of a pixel's edge.
    virtual GlyphPicture Rasterize(const ShapedGlyph& glyph, float pixelSize, float penShift) = 0;

protected:
    Font(float ascent, float descent) : _ascent(ascent), _descent(descent) {}
    virtual ShapedText MakeShape(std::string_view text, bool isFromRight) = 0;
    void SetHeights(float ascent, float descent) {
        _ascent = ascent;
        _descent = descent;
    }

private:
    struct Table;
    static std::shared_ptr<Font> Load(std::string_view name);

    std::string _name;
    std::string _bold;
    std::string _italic;
    float _ascent;
    float _descent;
    using ShapedTexts = std::unordered_map<std::string, std::shared_ptr<const ShapedText>, TextHash, std::equal_to<>>;
    ShapedTexts _shaped, _shapedFromRight;
};

}  // namespace engine
