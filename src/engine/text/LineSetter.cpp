/*
 * Breaks styled text into lines and places its runs. Add cuts the pieces of markup into units:
 * words with the blanks behind them, line feeds and indents. Once all pieces are added, SetLines
 * takes units from the front, line by line, and moves their runs into the layout, where they stay
 * in reading order. Lines that don't fit are cut or dropped on the way. At the end a second pass
 * gives the runs their final places, for text that reads from the right and for alignment.
 */
#include "engine/text/LineSetter.h"

#include "engine/base/Text.h"
#include "engine/text/Font.h"

namespace engine {

namespace {

constexpr float Tolerance = 0.01f;  // a text fits into the width that was measured for it
constexpr std::string_view Blanks = " \t";
constexpr std::size_t LongestWord = 1000;  // a longer one is set in pieces, each as long as this

int EndByte(const ShapedText& text, int endGlyph) {
    const auto end = static_cast<std::size_t>(endGlyph);
    return end < text.glyphs.size() ? text.glyphs[end].byte : static_cast<int>(text.characters.size());
}

std::string_view CharactersOf(const TextRun& run) {
    const auto first = static_cast<std::size_t>(run.firstByte);
    return std::string_view(run.text->characters).substr(first, static_cast<std::size_t>(run.endByte) - first);
}

// Up to and with the blanks behind it.
std::size_t EndOfWord(std::string_view text, std::size_t start) {
    const std::string_view ahead = text.substr(start, LongestWord);
    std::size_t end = start + std::min(ahead.find_first_of(" \t\r\n"), ahead.size());
    // The limit of LongestWord may fall inside a UTF-8 character. It has at most four bytes, so
    // three steps back reach its start.
    for (int back = 0; back < 3 && end < text.size() && !StartsCharacter(text[end]); ++back) --end;
    return std::min(text.find_first_not_of(Blanks, end), text.size());
}

// Of the source text.
int EndPlace(const TextRun& run) {
    // Inserted text has no length in the source: its start and end are the same place.
    return run.isInserted ? run.sourcePlace : run.sourcePlace + run.endByte - run.firstByte;
}

}  // namespace

// --- from text to units ---

void LineSetter::Add(const MarkupPiece& piece, std::span<const ReadingLevel> levels) {
    // The run of a line feed or an indent keeps this form, without text. Later code tells a feed's
    // run by that.
    const TextRun run{.sourcePlace = piece.sourcePlace, .isInserted = piece.isInserted, .style = piece.style};
    if (piece.text.empty()) {
        _units.push_back({.kind = Unit::Indent, .run = run});
        return;
    }
    for (std::size_t start = 0; start < piece.text.size();) {
        const int place = piece.isInserted ? piece.sourcePlace : piece.sourcePlace + static_cast<int>(start);
        const char first = piece.text[start];
        if (first == '\n') {
            _units.push_back({.kind = Unit::LineFeed, .run = run});
            _units.back().run.sourcePlace = place;
            _lineWidth = 0;
        }
        if (first == '\n' || first == '\r') {
            ++start;
            continue;
        }
        const std::size_t end = EndOfWord(piece.text, start);
        // What lies beyond the edge of a line that doesn't wrap would be cut anyway, so it isn't
        // shaped. The word that crosses the edge is still added, and by it AddLine sees that the
        // line must be cut. The next line feed starts the measuring anew.
        const bool isOutOfSight = Cuts() && !_settings.wraps && _lineWidth > _area.x + Tolerance;
        const std::string_view word = piece.text.substr(start, end - start);
        if (!isOutOfSight && levels.empty()) AddWord(word, place, piece, {});
        if (!isOutOfSight && !levels.empty()) AddStretches(word, place, piece, levels.subspan(start, word.size()));
        start = end;
    }
}

// Cuts a word where the reading level changes and before its final blanks, so that "ab  " becomes
// "ab" and "  ". PlaceByReading can then give blanks at the end of a line another level than the
// word. There is one level for each byte.
void LineSetter::AddStretches(std::string_view word, int place, const MarkupPiece& piece,
                              std::span<const ReadingLevel> levels) {
    // For a word of blanks alone this wraps around to 0, which no end equals, so the blanks aren't
    // cut off from themselves.
    const std::size_t blanks = word.find_last_not_of(Blanks) + 1;
    for (std::size_t start = 0; start < word.size();) {
        std::size_t end = start + 1;
        while (end < word.size() && end != blanks && levels[end] == levels[start]) ++end;
        const int stretchPlace = piece.isInserted ? place : place + static_cast<int>(start);
        AddWord(word.substr(start, end - start), stretchPlace, piece, levels[start]);
        start = end;
    }
}

void LineSetter::AddWord(std::string_view word, int place, const MarkupPiece& piece, ReadingLevel level) {
    const TextStyle& style = _layout._styles[static_cast<std::size_t>(piece.style)];
    if (!style.font) return;
    // Odd levels read from the right.
    const std::shared_ptr<const ShapedText>& text = style.font->Shape(word, level.own % 2 == 1);
    const int glyphs = static_cast<int>(text->glyphs.size());
    Unit unit{.run = {.text = text,
                      .endGlyph = glyphs,
                      .endByte = static_cast<int>(word.size()),
                      .sourcePlace = place,
                      .isInserted = piece.isInserted,
                      .style = piece.style,
                      .level = level},
              .width = text->width * style.size,
              .blankWidth = text->blankWidth * style.size,
              .mayBreakAfter = Blanks.find(word.back()) != std::string_view::npos};
    // Final blanks are left out, so the sum doesn't overstate the width and no word is skipped too
    // early.
    if (unit.width > unit.blankWidth) _lineWidth += unit.width - unit.blankWidth;
    int start = 0;
    // Places inside the word where a line may end, as glyph indices. Breaks 1 and 2 in three
    // glyphs make three units of one glyph.
    for (const int glyph : text->breaks) {
        _units.push_back(Part(unit, start, glyph));
        start = glyph;
    }
    _units.push_back(start == 0 ? std::move(unit) : Part(unit, start, glyphs));
}

// Takes glyphs from firstGlyph up to, but not including, endGlyph, and derives bytes, source place
// and width from them. The shaped text is shared, not shaped again.
LineSetter::Unit LineSetter::Part(const Unit& word, int firstGlyph, int endGlyph) const {
    const ShapedText& text = *word.run.text;
    Unit part = word;
    part.run.firstGlyph = firstGlyph;
    part.run.endGlyph = endGlyph;
    part.run.firstByte = text.glyphs[static_cast<std::size_t>(firstGlyph)].byte;
    part.run.endByte = EndByte(text, endGlyph);
    if (!part.run.isInserted) part.run.sourcePlace += part.run.firstByte - word.run.firstByte;
    part.width = 0;
    for (int glyph = firstGlyph; glyph < endGlyph; ++glyph)
        part.width += text.glyphs[static_cast<std::size_t>(glyph)].advance * StyleOf(word.run).size;
    // The last part keeps the word's blanks and its rule for breaking. An earlier part has no
    // blanks at its end, and a line may end after it.
    if (endGlyph == word.run.endGlyph) return part;
    part.blankWidth = 0;
    part.mayBreakAfter = true;
    return part;
}

// --- from units to lines ---

void LineSetter::SetLines() {
    while (!_units.empty() && _units.back().kind == Unit::Indent) _units.pop_back();
    while (!_units.empty()) {
        const std::size_t end = FindLineEnd();
        AddLine(end);
        if (Cuts() && DropLineBelowArea()) break;
        // FindLineEnd returns at least 1, so the units run out and the loop ends.
        _units.erase(_units.begin(), _units.begin() + static_cast<std::ptrdiff_t>(end));
    }
    for (TextLine& line : _layout._lines) {
        // Measured before Align, so the size doesn't grow with the shift.
        _layout._size = {std::max(_layout._size.x, line.left + line.width), line.top + line.height};
        PlaceByReading(line);
        Align(line);
    }
}

// Room for a few letters stays, however narrow the area is.
float LineSetter::IndentOf(const Unit& unit) const {
    const TextStyle& style = StyleOf(unit.run);
    // An indent of 60 in an area of 100 with size 20 becomes 40, and it becomes 0 in an area of 60
    // or less.
    return _settings.wraps ? std::min(style.indent, std::max(_area.x - 3 * style.size, 0.0f)) : style.indent;
}

// Returns how many units the next line takes. It remembers the last place where a line may end and
// goes back to it when a word doesn't fit; without such a place the word itself is split. The
// units may grow by one in that case.
std::size_t LineSetter::FindLineEnd() {
    float pen = IndentOf(_units[0]);
    std::size_t breakPlace = 0;
    bool isAlone = true;
    for (std::size_t i = 0; i < _units.size(); ++i) {
        const Unit& unit = _units[i];
        // The feed belongs to the line that it ends, so one at the very end of the text opens no
        // further line.
        if (unit.kind == Unit::LineFeed) return i + 1;
        if (unit.kind == Unit::Indent) {
            pen = std::max(pen, IndentOf(unit));
            continue;
        }
        // Final blanks may hang over the edge: in an area of 100, a word 25 wide with 6 of blanks
        // fits at 80.
        if (_settings.wraps && pen + unit.width - unit.blankWidth > _area.x + Tolerance) {
            if (breakPlace > 0) return breakPlace;
            // A word alone on its line gives up at least one character even if that is too wide.
            // Otherwise the line would take nothing, and SetLines would not come to an end.
            return Split(i, _area.x - pen, isAlone) ? i + 1 : i;
        }
        pen += unit.width;
        isAlone = false;
        if (unit.mayBreakAfter) breakPlace = i + 1;
    }
    return _units.size();
}

bool LineSetter::Split(std::size_t unit, float room, bool isAlone) {
    const TextRun run = _units[unit].run;
    const int cut = EndWithin(run, room, isAlone);
    if (cut == run.firstGlyph) return false;
    // A single character that is too wide but has to be taken: there is nothing to split.
    if (cut == run.endGlyph) return true;
    // A copy, because its place is overwritten before the second part is made.
    const Unit word = _units[unit];
    _units[unit] = Part(word, run.firstGlyph, cut);
    _units.insert(_units.begin() + static_cast<std::ptrdiff_t>(unit) + 1, Part(word, cut, run.endGlyph));
    return true;
}

// Glyphs that share a byte belong together and are taken or left as one. With a room of 25 and
// advances of 10 the end comes after two glyphs. With a room of 5 it comes at once, or after one
// glyph if takesOne is set.
int LineSetter::EndWithin(const TextRun& run, float room, bool takesOne) const {
    const std::vector<ShapedGlyph>& glyphs = run.text->glyphs;
    const float size = StyleOf(run).size;
    int end = run.firstGlyph;
    while (end < run.endGlyph) {
        int next = end;
        const int byte = glyphs[static_cast<std::size_t>(end)].byte;
        while (next < run.endGlyph && glyphs[static_cast<std::size_t>(next)].byte == byte)
            room -= glyphs[static_cast<std::size_t>(next++)].advance * size;
        if (room < -Tolerance && !(takesOne && end == run.firstGlyph)) break;
        end = next;
    }
    return end;
}

void LineSetter::AddLine(std::size_t end) {
    TextLine line{.left = IndentOf(_units[0]), .top = _nextTop};
    float ascent = 0, descent = 0;
    const auto reserve = [&](const Unit& unit) {
        const TextStyle& style = StyleOf(unit.run);
        if (!style.font) return;
        ascent = std::max(ascent, style.font->Ascent() * style.size);
        descent = std::max(descent, style.font->Descent() * style.size);
    };
    bool hasWords = false;
    for (std::size_t i = 0; i < end; ++i) {
        if (_units[i].kind != Unit::Word) continue;
        hasWords = true;
        reserve(_units[i]);
    }
    // An empty line is as high as the style of its last unit makes it.
    if (!hasWords) reserve(_units[end - 1]);
    line.height = ascent + descent;
    line.baseline = line.top + ascent;
    // The factor moves the next line and leaves this one's height alone: with height 20 and factor
    // 1.5 the next top is 30 further down.
    _nextTop += line.height * StyleOf(_units[end - 1].run).lineHeight;

    PlaceRuns(line, end);
    if (Cuts() && line.left + line.width > _area.x + Tolerance) CutLine(line);
    // Comes after the cutting, which changes the runs that are counted.
    CountCharacters(line, _layout._lines.empty() ? nullptr : &_layout._lines.back());
    _layout._lines.push_back(line);
}

void LineSetter::PlaceRuns(TextLine& line, std::size_t end) {
    line.firstRun = _layout._runs.size();
    float pen = line.left;
    for (std::size_t i = 0; i < end; ++i) {
        Unit& unit = _units[i];
        if (unit.kind == Unit::Indent) {
            pen = std::max(pen, IndentOf(unit));
            continue;
        }
        unit.run.left = pen;
        pen += unit.width;
        // Ends with the last unit that has more than blanks. A word 30 wide with 6 of blanks,
        // placed at 10 on a line with left 10, gives a width of 24.
        if (unit.width > unit.blankWidth) line.width = pen - unit.blankWidth - line.left;
        _layout._runs.push_back(std::move(unit.run));
    }
    line.endRun = _layout._runs.size();
}

// Numbers characters through the whole layout, going on from the line before. A line feed counts
// as one, and blanks count without being visible. A line with nothing visible takes over the last
// visible character from before, or -1 if there was none.
void LineSetter::CountCharacters(TextLine& line, const TextLine* before) const {
    line.firstCharacter = before ? before->firstCharacter + before->characterCount : 0;
    line.lastVisibleCharacter = before ? before->lastVisibleCharacter : -1;
    int character = line.firstCharacter;
    for (std::size_t i = line.firstRun; i < line.endRun; ++i) {
        const TextRun& run = _layout._runs[i];
        if (!run.text) {
            ++character;
            continue;
        }
        for (const char byte : CharactersOf(run)) {
            if (!StartsCharacter(byte)) continue;
            if (Blanks.find(byte) == std::string_view::npos) line.lastVisibleCharacter = character;
            ++character;
        }
    }
    line.characterCount = character - line.firstCharacter;
}

// --- what does not fit ---

bool LineSetter::DropLineBelowArea() {
    std::vector<TextLine>& lines = _layout._lines;
    const TextLine& last = lines.back();
    // The first line stays however low the area is.
    if (lines.size() == 1 || last.top + last.height <= _area.y + Tolerance) return false;
    // The line's runs go before the line itself, to which the reference still points.
    _layout._runs.resize(last.firstRun);
    lines.pop_back();
    if (_settings.overflow == TextOverflow::Ellipsis) {
        // The line above fits by itself, but it gets the mark to show that text follows. Its
        // characters are counted again because its runs have changed.
        CutLine(lines.back());
        CountCharacters(lines.back(), lines.size() > 1 ? &lines.back() - 1 : nullptr);
    }
    return true;
}

// Shortens a line to the area's width and, if asked, ends it with an ellipsis. The line's runs
// must be the last in the layout, since they are taken from the back. A line feed at the end is
// set aside and put back, so that it still counts as a character.
void LineSetter::CutLine(TextLine& line) {
    std::vector<TextRun>& runs = _layout._runs;
    const TextRun last = runs.back();
    const bool endsWithFeed = !last.text;
    if (endsWithFeed) runs.pop_back();
    if (runs.size() == line.firstRun) return runs.push_back(last);

    // Copied from the last run for its style and level.
    TextRun mark = runs.back();
    float room = _area.x;
    if (_settings.overflow == TextOverflow::Ellipsis) {
        mark.text = StyleOf(mark).font->Shape("…");
        mark.firstGlyph = mark.firstByte = 0;
        mark.endGlyph = static_cast<int>(mark.text->glyphs.size());
        mark.endByte = static_cast<int>(mark.text->characters.size());
        mark.isInserted = true;
        mark.level.own = mark.level.around;
        room -= WidthOf(mark);
    }
    float right = line.left;
    // Goes from the last run backwards. In an area of 100 with a mark of 10 the runs must end by
    // 90: one from 60 to 110 is shortened, while one that starts at 95 loses all its glyphs and is
    // removed, and the run before it is tried.
    while (runs.size() > line.firstRun) {
        CutRun(runs.back(), room);
        right = runs.back().left + WidthOf(runs.back());
        if (runs.back().endGlyph > runs.back().firstGlyph) break;
        mark.sourcePlace = runs.back().sourcePlace;
        runs.pop_back();
    }
    if (_settings.overflow == TextOverflow::Ellipsis) {
        // The mark stands in the source where the kept text ends. If no run is left, it has the
        // place of the first one removed.
        if (runs.size() > line.firstRun) mark.sourcePlace = EndPlace(runs.back());
        mark.left = right;
        right += WidthOf(mark);
        runs.push_back(mark);
    }
    line.width = right - line.left;
    if (endsWithFeed) runs.push_back(last);
    line.endRun = runs.size();
}

void LineSetter::CutRun(TextRun& run, float right) const {
    const std::vector<ShapedGlyph>& glyphs = run.text->glyphs;
    const auto endsWithBlank = [&] {
        return Blanks.find(run.text->characters[static_cast<std::size_t>(run.endByte) - 1]) != std::string_view::npos;
    };
    const int end = EndWithin(run, right - run.left, false);
    // Without a cut the byte stays as it is, for the run may be part of a longer text.
    if (end < run.endGlyph) run.endByte = EndByte(*run.text, end);
    run.endGlyph = end;
    // Blanks before the cut go too, even from a run that fits whole, so the mark follows a letter.
    // "ab  " shrinks from end byte 4 to 2. The glyph check comes first, so an emptied run isn't
    // looked at.
    while (run.endGlyph > run.firstGlyph && endsWithBlank()) {
        run.endByte = glyphs[static_cast<std::size_t>(run.endGlyph) - 1].byte;
        while (run.endGlyph > run.firstGlyph && glyphs[static_cast<std::size_t>(run.endGlyph) - 1].byte == run.endByte)
            --run.endGlyph;
    }
}

float LineSetter::WidthOf(const TextRun& run) const {
    float width = 0;
    for (int glyph = run.firstGlyph; glyph < run.endGlyph; ++glyph)
        width += run.text->glyphs[static_cast<std::size_t>(glyph)].advance;
    return width * StyleOf(run).size;
}

// --- alignment ---

// The blanks at the end of a line hang beyond it.
void LineSetter::PlaceByReading(const TextLine& line) const {
    std::vector<TextRun*> shown;  // from left to right in the end
    for (std::size_t i = line.firstRun; i < line.endRun; ++i)
        if (_layout._runs[i].text) shown.push_back(&_layout._runs[i]);
    // Plain text from the left has its places from PlaceRuns already. A line without shown runs
    // also ends here, before the search for the highest level, which needs at least one.
    if (std::ranges::all_of(shown, [](const TextRun* run) { return run->level == ReadingLevel(); })) return;

    float pen = line.left;
    for (auto run = shown.rbegin(); run != shown.rend(); ++run) {
        if (CharactersOf(**run).find_first_not_of(Blanks) != std::string_view::npos) break;
        (*run)->level.own = (*run)->level.around;
        // In a paragraph from the right the blanks end up at the left, so the pen starts further
        // left by their width and the words keep their place.
        if ((*run)->level.around % 2 == 1) pen -= WidthOf(**run);
    }
    const int highest =
        (*std::ranges::max_element(shown, {}, [](const TextRun* run) { return run->level.own; }))->level.own;
    // From the highest level down, neighbouring runs of at least that level are reversed. Levels 1
    // 2 2 1 on runs A B C D give A C B D after level 2 and D B C A after level 1. Just the
    // pointers change order; glyphs inside a run from the right are turned when they are drawn.
    for (int level = highest; level > 0; --level) {
        const auto isWithin = [&](const TextRun* run) { return run->level.own >= level; };
        for (auto first = shown.begin(); first != shown.end();) {
            first = std::find_if(first, shown.end(), isWithin);
            const auto end = std::find_if_not(first, shown.end(), isWithin);
            std::reverse(first, end);
            first = end;
        }
    }
    for (TextRun* run : shown) {
        run->left = pen;
        pen += WidthOf(*run);
    }
}

void LineSetter::Align(TextLine& line) {
    if (line.firstRun == line.endRun) return;
    const float alignment = StyleOf(_layout._runs[line.firstRun]).alignment;
    // An area without limit has no right edge or middle to align to.
    if (alignment == 0 || !std::isfinite(_area.x)) return;
    // The free room is shared out by the factor: an area of 100, a line of 60 at 0 and alignment
    // 0.5 give a shift of 20.
    const float shift = (_area.x - line.left - line.width) * alignment;
    for (std::size_t run = line.firstRun; run < line.endRun; ++run) _layout._runs[run].left += shift;
    line.left += shift;
}

}  // namespace engine
