// A text set in lines: where every character stands, in canvas units. The same at every scale, without any drawing.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include <boost/describe.hpp>

#include "engine/base/Color.h"
#include "engine/base/Maths.h"

namespace engine {

class Font;
struct ShapedText;

// What happens to what does not fit into the area.
enum class TextOverflow {
    Overflow,  // it is drawn all the same
    Truncate,  // it is left out, also from the lines and characters
    Ellipsis,  // and "…" stands in its place
};
BOOST_DESCRIBE_ENUM(TextOverflow, Overflow, Truncate, Ellipsis)

struct TextSettings {
    std::string font;
    float size = 0;
    bool isRich = false;
    bool wraps = true;
    float alignment = 0;  // 0 left, 0.5 centre, 1 right
    TextOverflow overflow = TextOverflow::Overflow;
    bool operator==(const TextSettings&) const = default;
};

// Characters are counted without markup. Heights grow downwards from the upper edge of the text.
struct TextLine {
    int firstCharacter = 0;
    int characterCount = 0;  // with its line feed
    // At or before the end of the line; none that is visible: -1.
    int lastVisibleCharacter = -1;
    float left = 0;
    float width = 0;  // without the blanks at its end
    float top = 0;
    float height = 0;
    float baseline = 0;

    // For drawing.
    std::size_t firstRun = 0;
    std::size_t endRun = 0;
};

struct TextCharacter {
    char32_t code = 0;
    int sourcePlace = 0;  // in bytes; of its tag for what a tag stands for
    int line = 0;
    float left = 0;
    float right = 0;
    float bottom = 0;
    bool isFromRight = false;

    // Between it and the character before.
    float Start() const { return isFromRight ? right : left; }
    float End() const { return isFromRight ? left : right; }
};

// How a stretch of text is drawn.
struct TextStyle {
    std::shared_ptr<Font> font;
    float size = 0;
    std::optional<Color32> color;  // none: the label's own
    float alignment = 0;
    float indent = 0;
    float lineHeight = 1;  // times the height of the line, to the next one
    bool operator==(const TextStyle&) const = default;
};

// Odd where a text is read from the right, and higher for what stands within.
struct ReadingLevel {
    std::uint8_t own = 0;
    std::uint8_t around = 0;  // of the paragraph
    bool operator==(const ReadingLevel&) const = default;
};

// Glyphs of one style, side by side. Runs follow each other in the order of reading.
struct TextRun {
    std::shared_ptr<const ShapedText> text;  // null for a line feed
    int firstGlyph = 0, endGlyph = 0;
    int firstByte = 0, endByte = 0;  // of the shaped text
    int sourcePlace = 0;
    bool isInserted = false;  // stands for a tag: all its characters have that place
    int style = 0;
    float left = 0;
    ReadingLevel level;
};

class TextLayout {
public:
    // The width counts for wrapping, for alignment and for indents in percent.
    TextLayout(std::string_view text, const TextSettings& settings, Vector2 area);

    // The size of the whole text, whatever fits; remembered, because lists ask for thousands.
    static Vector2 Measure(std::string_view text, const TextSettings& settings, float width);

    Vector2 Size() const { return _size; }
    const std::vector<TextLine>& Lines() const { return _lines; }
    const std::vector<TextRun>& Runs() const { return _runs; }
    const std::vector<TextStyle>& Styles() const { return _styles; }
    const std::vector<TextCharacter>& Characters() const;  // made when first asked for

private:
    friend class LineSetter;
    void AddCharacters(const TextRun& run, int line) const;

    Vector2 _size{0};
    std::vector<TextLine> _lines;
    std::vector<TextRun> _runs;
    std::vector<TextStyle> _styles;
    mutable std::vector<TextCharacter> _characters;
};

}  // namespace engine
