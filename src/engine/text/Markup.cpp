/*
 * Walks a text from one '<' to the next, adds the stretch before each tag as a piece and lets the
 * tag change the current style. Bold and italic are counted, the other properties have a stack
 * each whose back is in force, so tags may overlap without being nested. The style is put together
 * from this state when a piece is added. A style tag sends markup from the style sheet through the
 * same reader, and its pieces all get the place of that tag.
 */
#include "engine/text/Markup.h"

#include "engine/base/Text.h"
#include "engine/text/Font.h"
#include "engine/text/TextStyleSheet.h"

namespace engine {

namespace {

constexpr int MaxSheetDepth = 8;  // a style may use other styles, but not itself for ever

enum class TagName { None, Bold, Italic, Break, Size, Color, Align, Font, Indent, LineHeight, Style };

// The names have to be in lower case, since only the letters of the text are lowered: "BR" finds
// Break. Lengths count too, so "bold" is not "b".
TagName FindTagName(std::string_view text) {
    constexpr std::pair<std::string_view, TagName> Names[] = {
        {"b", TagName::Bold},      {"i", TagName::Italic},      {"br", TagName::Break},
        {"size", TagName::Size},   {"color", TagName::Color},   {"align", TagName::Align},
        {"font", TagName::Font},   {"indent", TagName::Indent}, {"line-height", TagName::LineHeight},
        {"style", TagName::Style},
    };
    const auto isSameLetter = [](char a, char b) { return std::tolower(static_cast<unsigned char>(a)) == b; };
    for (const auto& [name, value] : Names)
        if (std::equal(text.begin(), text.end(), name.begin(), name.end(), isSameLetter)) return value;
    return TagName::None;
}

struct Tag {
    TagName name = TagName::None;
    std::string_view value;
    bool isEnd = false;
    std::size_t length = 0;  // in the text, with its brackets
};

std::string_view Unquoted(std::string_view value) {
    if (value.size() >= 2 && value.front() == '"' && value.back() == '"') return value.substr(1, value.size() - 2);
    return value;
}

// Expects a text that starts with '<'. There is no tag when no '>' lies within the first 128 bytes
// or when it follows at once, as in "<>", so front() has a character to look at. An unknown name
// still gives a tag, with the name None, which Open and Close turn down.
std::optional<Tag> ReadTag(std::string_view text) {
    constexpr std::size_t MaxLength = 128;
    const std::size_t end = text.substr(0, MaxLength).find('>');
    if (end == std::string_view::npos || end < 2) return {};
    std::string_view inside = text.substr(1, end - 1);
    // In "<size=20>" the '>' is at 8, so the length is 9, the name is Size and the value "20".
    Tag tag{.length = end + 1};
    if (inside.front() == '/') {
        tag.isEnd = true;
        tag.name = FindTagName(inside.substr(1));
    } else if (inside.front() == '#') {
        // "<#ff0000>" means the same as "<color=#ff0000>"; the value keeps its '#', as OpenColor
        // asks for one.
        tag.name = TagName::Color;
        tag.value = inside;
    } else {
        const std::size_t equals = inside.find('=');
        tag.name = FindTagName(inside.substr(0, equals));
        if (equals != std::string_view::npos) tag.value = Unquoted(inside.substr(equals + 1));
    }
    return tag;
}

struct Measure {
    float value = 0;
    bool isPercent = false;
};

// "20", "20px", "150%"
std::optional<Measure> ReadMeasure(std::string_view text) {
    const bool isPercent = text.ends_with('%');
    if (isPercent) text.remove_suffix(1);
    if (text.ends_with("px")) text.remove_suffix(2);
    const auto value = ParseFloat(text);
    // Infinity and NaN would spoil what is computed from them. Negative numbers pass, and the
    // callers raise them to 0.
    if (!value || !std::isfinite(*value)) return {};
    return Measure{*value, isPercent};
}

class MarkupReader {
public:
    // Each stack starts with the value that holds outside all tags. An endless width becomes 0, so
    // that indents in percent stay finite.
    MarkupReader(const TextSettings& settings, float width, std::vector<TextStyle>& styles)
        : _settings(settings), _width(std::isfinite(width) ? width : 0), _styles(styles) {
        _fonts.push_back(Font::FindOrDefault(settings.font));
        _sizes.push_back(settings.size);
        _colors.push_back({});
        _alignments.push_back(settings.alignment);
        _indents.push_back(0);
        _lineHeights.push_back(1);
    }

    // A text that stands in for a tag has the tag's place.
    void Read(std::string_view text, std::optional<int> tagPlace = {}) {
        // The start of what is in no piece yet. "a<b>c</b>" gives "a" at place 0 and, after the
        // tag of length 3, "c" at place 4; the empty rest adds nothing.
        std::size_t start = 0;
        for (std::size_t at = text.find('<'); at != std::string_view::npos; at = text.find('<', at)) {
            const auto tag = ReadTag(text.substr(at));
            const auto place = tagPlace.value_or(static_cast<int>(at));
            // The text before the tag goes in first, because the tag changes the style and may add
            // pieces of its own. If it turns out to be no tag, that piece is taken back and start
            // stays where it is, so "1 < 2" becomes one piece with its '<'.
            const std::size_t before = _pieces.size();
            Add(text.substr(start, at - start), tagPlace.value_or(static_cast<int>(start)), tagPlace.has_value());
            if (!tag || !(tag->isEnd ? Close(*tag, place) : Open(*tag, place))) {
                _pieces.resize(before);
                ++at;
                continue;
            }
            at += tag->length;
            start = at;
        }
        Add(text.substr(start), tagPlace.value_or(static_cast<int>(start)), tagPlace.has_value());
    }

    std::vector<MarkupPiece> TakePieces() { return std::move(_pieces); }

private:
    // False for what is no tag, and is shown.
    bool Open(const Tag& tag, int place) {
        switch (tag.name) {
            case TagName::Bold:
                return Count(_bold, tag);
            case TagName::Italic:
                return Count(_italic, tag);
            case TagName::Break:
                // The view is of a literal, so it stays valid however long the pieces are kept.
                Add("\n", place, true);
                return true;
            case TagName::Size:
                return OpenSize(tag);
            case TagName::Color:
                return OpenColor(tag);
            case TagName::Align:
                return OpenAlign(tag);
            case TagName::Font:
                return OpenFont(tag);
            case TagName::Indent:
                return OpenIndent(tag, place);
            case TagName::LineHeight:
                return OpenLineHeight(tag);
            case TagName::Style:
                return OpenStyle(tag, place);
            case TagName::None:
                return false;
        }
        return false;
    }

    // An end without a start does nothing.
    bool Close(const Tag& tag, int place) {
        const auto pop = [](auto& stack) {
            // The entry from the constructor is never popped, so back() is valid on these stacks
            // at any time.
            if (stack.size() > 1) stack.pop_back();
        };
        switch (tag.name) {
            case TagName::Bold:
                _bold = std::max(_bold - 1, 0);
                return true;
            case TagName::Italic:
                _italic = std::max(_italic - 1, 0);
                return true;
            case TagName::Break:
                return true;
            case TagName::Size:
                pop(_sizes);
                return true;
            case TagName::Color:
                pop(_colors);
                return true;
            case TagName::Align:
                pop(_alignments);
                return true;
            case TagName::Font:
                pop(_fonts);
                return true;
            case TagName::Indent:
                pop(_indents);
                return true;
            case TagName::LineHeight:
                pop(_lineHeights);
                return true;
            case TagName::Style:
                CloseStyle(place);
                return true;
            case TagName::None:
                return false;
        }
        return false;
    }

    static bool Count(int& depth, const Tag& tag) {
        // A value makes it no tag: "<b=1>" is shown as text.
        if (!tag.value.empty()) return false;
        ++depth;
        return true;
    }
    bool OpenSize(const Tag& tag) {
        const auto size = ReadMeasure(tag.value);
        if (!size) return false;
        // Percent are of the size in the settings, not of the size around the tag: with 20 there,
        // "150%" is 30 even inside another size tag.
        _sizes.push_back(std::max(size->isPercent ? _settings.size * size->value / 100 : size->value, 0.0f));
        return true;
    }
    bool OpenColor(const Tag& tag) {
        const auto color = tag.value.starts_with('#') ? Color::FromHex(tag.value) : std::nullopt;
        if (!color) return false;
        _colors.push_back(color->To32());
        return true;
    }
    bool OpenAlign(const Tag& tag) {
        constexpr std::pair<std::string_view, float> Names[] = {{"left", 0.0f}, {"center", 0.5f}, {"right", 1.0f}};
        for (const auto& [name, fraction] : Names)
            if (tag.value == name) return _alignments.push_back(fraction), true;
        return false;
    }
    bool OpenFont(const Tag& tag) {
        if (tag.value.empty()) return false;
        const auto font = Font::Find(tag.value);
        // An unknown font repeats the current one, so that its end tag has an entry of its own to
        // pop.
        _fonts.push_back(font ? font : _fonts.back());
        return true;
    }
    bool OpenIndent(const Tag& tag, int place) {
        const auto indent = ReadMeasure(tag.value);
        if (!indent) return false;
        _indents.push_back(std::max(indent->isPercent ? _width * indent->value / 100 : indent->value, 0.0f));
        // The style is taken after the push, so this empty piece carries the new indent to which
        // the pen moves.
        _pieces.push_back({.sourcePlace = place, .isInserted = true, .style = CurrentStyle()});
        return true;
    }
    bool OpenLineHeight(const Tag& tag) {
        const auto height = ReadMeasure(tag.value);
        if (!height) return false;
        // Without "%" it is in the units of the text.
        const Font* font = _fonts.back().get();
        // The stack holds multiples of the font's own height, for the font and size in force at
        // this tag. With a height of 1.2 and size 20 the whole is 24, so "36" gives 1.5, just as
        // "150%" does. A whole of 0 gives 1 instead of a division by zero.
        const float whole = height->isPercent || !font ? 100 : (font->Ascent() + font->Descent()) * _sizes.back();
        _lineHeights.push_back(whole > 0 ? std::max(height->value, 0.0f) / whole : 1);
        return true;
    }
    bool OpenStyle(const Tag& tag, int place) {
        if (tag.value.empty()) return false;
        const StyleMarkup* markup = TextStyleSheet::Default()->Find(tag.value);
        // An unknown style is pushed as null, so that its end tag does not close the style around
        // it.
        _sheetStyles.push_back(markup);
        if (markup) ReadSheet(markup->opening, place);
        return true;
    }
    void CloseStyle(int place) {
        if (_sheetStyles.empty()) return;
        const StyleMarkup* markup = _sheetStyles.back();
        // Popped before the closing markup is read, so that an end of style in there closes the
        // next style further out and not this one again.
        _sheetStyles.pop_back();
        if (markup) ReadSheet(markup->closing, place);
    }
    void ReadSheet(std::string_view markup, int place) {
        // Read comes back here for each style tag in the markup. At the limit the markup is passed
        // over, which ends a style that uses itself.
        if (_sheetDepth == MaxSheetDepth) return;
        ++_sheetDepth;
        Read(markup, place);
        --_sheetDepth;
    }

    void Add(std::string_view text, int place, bool isInserted) {
        if (!text.empty()) _pieces.push_back({text, place, isInserted, CurrentStyle()});
    }

    // Gives the index of the current style. Only the last style is compared, so neighbours of
    // equal style share an entry, while one that returns later gets a new one: "a<b>b</b>c" has
    // the styles 0, 1 and 2. Earlier entries are left as they are, so indices in pieces stay
    // valid.
    int CurrentStyle() {
        std::shared_ptr<Font> font = _fonts.back();
        if (font && _bold > 0) font = font->Bold();
        if (font && _italic > 0) font = font->Italic();
        TextStyle style{font, _sizes.back(), _colors.back(), _alignments.back(), _indents.back(), _lineHeights.back()};
        if (_styles.empty() || _styles.back() != style) _styles.push_back(std::move(style));
        return static_cast<int>(_styles.size()) - 1;
    }

    const TextSettings& _settings;
    float _width;
    std::vector<TextStyle>& _styles;
    std::vector<MarkupPiece> _pieces;

    int _bold = 0;
    int _italic = 0;
    std::vector<std::shared_ptr<Font>> _fonts;
    std::vector<float> _sizes;
    // Empty where no tag sets a color.
    std::vector<std::optional<Color32>> _colors;
    std::vector<float> _alignments;
    std::vector<float> _indents;
    std::vector<float> _lineHeights;
    std::vector<const StyleMarkup*> _sheetStyles;
    int _sheetDepth = 0;
};

}  // namespace

std::vector<MarkupPiece> ReadMarkup(std::string_view text, const TextSettings& settings, float width,
                                    std::vector<TextStyle>& styles) {
    MarkupReader reader(settings, width, styles);
    reader.Read(text);
    return reader.TakePieces();
}

}  // namespace engine
