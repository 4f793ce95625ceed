/*
 * Sets a text into lines, runs and styles, and derives from them where the characters stand. The
 * constructor makes pieces of the text, with or without markup, and gives them with their reading
 * levels to a LineSetter that works on this layout. Measure takes the same way without a limit to
 * the height and keeps the sizes in a shared table. The characters are worked out from the
 * finished runs when they are first asked for.
 */
#include "engine/text/TextLayout.h"

#include <boost/functional/hash.hpp>

#include "engine/base/Single.h"
#include "engine/base/Text.h"
#include "engine/text/Font.h"
#include "engine/text/LineSetter.h"
#include "engine/text/ReadingOrder.h"
#include "engine/text/TextStyleSheet.h"

namespace engine {

namespace {

// The sizes of the texts that were measured lately.
struct MeasuredTexts {
    // The whole key is kept beside the size, because the map knows only its hash and two texts may
    // share one.
    struct Entry {
        std::string text;
        TextSettings settings;
        float width;
        Vector2 size;
    };
    static constexpr std::size_t MaxEntries = 50'000;
    std::unordered_map<std::size_t, Entry> entries;
    unsigned styleRevision = 0;

    // Alignment and overflow are not part of the hash. Settings that differ only there take the
    // same slot and displace each other, and the comparison in Measure keeps them apart.
    static std::size_t Hash(std::string_view text, const TextSettings& settings, float width) {
        std::size_t hash = std::hash<std::string_view>()(text);
        boost::hash_combine(hash, settings.font);
        boost::hash_combine(hash, settings.size);
        boost::hash_combine(hash, width);
        boost::hash_combine(hash, settings.isRich * 2 + settings.wraps);
        return hash;
    }
};

TextStyle PlainStyle(const TextSettings& settings) {
    return {.font = Font::FindOrDefault(settings.font), .size = settings.size, .alignment = settings.alignment};
}

}  // namespace

TextLayout::TextLayout(std::string_view text, const TextSettings& settings, Vector2 area) {
    std::vector<MarkupPiece> pieces;
    if (settings.isRich) {
        // The width of the area goes in here as well, and the styles are filled along with the
        // pieces. An empty plain text has neither.
        pieces = ReadMarkup(text, settings, area.x, _styles);
    } else if (!text.empty()) {
        _styles.push_back(PlainStyle(settings));
        pieces = {{.text = text}};
    }
    LineSetter setter(*this, settings, area);
    // Made from all pieces before the first is added, since the direction of one may depend on its
    // neighbours.
    const ReadingOrder order(pieces);
    for (std::size_t i = 0; i < pieces.size(); ++i) setter.Add(pieces[i], order.Of(i));
    setter.SetLines();
}

Vector2 TextLayout::Measure(std::string_view text, const TextSettings& settings, float width) {
    if (text.empty()) return Vector2(0);
    auto& measured = Single<MeasuredTexts>::Instance();
    // Rich texts may use named styles, so a new default sheet makes the remembered sizes
    // worthless. A full table is emptied as a whole, too.
    const bool isStale = measured.styleRevision != TextStyleSheet::Revision();
    if (isStale || measured.entries.size() >= MeasuredTexts::MaxEntries) measured.entries.clear();
    measured.styleRevision = TextStyleSheet::Revision();

    // A missing entry is created here with an empty text. It cannot pass for a match, because
    // empty texts have returned above.
    MeasuredTexts::Entry& entry = measured.entries[MeasuredTexts::Hash(text, settings, width)];
    if (entry.text == text && entry.width == width && entry.settings == settings) return entry.size;
    // The size must cover the whole text, so the layout leaves nothing out. The entry keeps the
    // settings as they were asked for, or the next comparison would fail.
    TextSettings whole = settings;
    whole.overflow = TextOverflow::Overflow;
    entry = {std::string(text), settings, width, TextLayout(text, whole, {width, Infinity}).Size()};
    return entry.size;
}

// --- characters ---

// A glyph may stand for several characters, which share its width.
void TextLayout::AddCharacters(const TextRun& run, int line) const {
    const TextStyle& style = _styles[static_cast<std::size_t>(run.style)];
    const float bottom =
        _lines[static_cast<std::size_t>(line)].baseline + (style.font ? style.font->Descent() * style.size : 0);
    // A line feed has no glyphs; it becomes a character without width, so that a caret can stand
    // there.
    if (!run.text) {
        _characters.push_back({U'\n', run.sourcePlace, line, run.left, run.left, bottom});
        return;
    }
    float pen = run.left;
    const std::size_t firstOfRun = _characters.size();
    for (int glyph = run.firstGlyph; glyph < run.endGlyph;) {
        const auto byteOf = [&](int index) { return run.text->glyphs[static_cast<std::size_t>(index)].byte; };
        float width = 0;
        int next = glyph;
        // Several glyphs may also belong to one byte, such as a letter and its mark; their
        // advances add up. The bytes up to the next group, or to the end of the run, are the
        // characters they stand for. This needs glyphs in rising order of bytes.
        while (next < run.endGlyph && byteOf(next) == byteOf(glyph))
            width += run.text->glyphs[static_cast<std::size_t>(next++)].advance * style.size;
        const int endByte = next < run.endGlyph ? byteOf(next) : run.endByte;
        const std::size_t first = _characters.size();
        for (int byte = byteOf(glyph); byte < endByte; ++byte) {
            if (!StartsCharacter(run.text->characters[static_cast<std::size_t>(byte)])) continue;
            const int place = run.isInserted ? run.sourcePlace : run.sourcePlace + byte - run.firstByte;
            auto at = static_cast<std::size_t>(byte);
            _characters.push_back({NextCharacter(run.text->characters, at), place, line, 0, 0, bottom});
        }
        // A ligature for "fi" that is 10 wide gives 5 to each: 0 to 5 and 5 to 10. The lower bound
        // of 1 avoids dividing by zero when no character starts in the group.
        const float step = width / static_cast<float>(std::max<std::size_t>(_characters.size() - first, 1));
        for (std::size_t i = first; i < _characters.size(); ++i) {
            _characters[i].left = pen + step * static_cast<float>(i - first);
            _characters[i].right = _characters[i].left + step;
        }
        pen += width;
        glyph = next;
    }
    // The characters were placed from the left in the order of reading; here they are mirrored
    // within the run. In a run from 100 to 130 the first one, at 100 to 110, goes to 120 to 130.
    // The exchange sets the new right side from the old left one before the left is overwritten.
    if (!run.text->isFromRight) return;
    for (std::size_t i = firstOfRun; i < _characters.size(); ++i) {
        TextCharacter& character = _characters[i];
        character.isFromRight = true;
        character.left = run.left + pen - std::exchange(character.right, run.left + pen - character.left);
    }
}

// An empty list means not made yet. Lines and their runs are taken in turn, so the characters come
// in the order of reading.
const std::vector<TextCharacter>& TextLayout::Characters() const {
    if (!_characters.empty()) return _characters;
    for (std::size_t line = 0; line < _lines.size(); ++line)
        for (std::size_t run = _lines[line].firstRun; run < _lines[line].endRun; ++run)
            AddCharacters(_runs[run], static_cast<int>(line));
    return _characters;
}

}  // namespace engine
