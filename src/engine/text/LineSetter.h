// Sets the pieces of a text in lines: shapes the words, breaks the lines, cuts what does not fit, aligns the rest. For
// TextLayout.
#pragma once

#include <deque>
#include <span>

#include "engine/text/Markup.h"

namespace engine {

class LineSetter {
public:
    LineSetter(TextLayout& layout, const TextSettings& settings, Vector2 area)
        : _layout(layout), _settings(settings), _area(area) {}
    // The levels are those of its bytes; none where all is read from the left.
    void Add(const MarkupPiece& piece, std::span<const ReadingLevel> levels);
    void SetLines();

private:
    // What stays together on a line: a word or a part of it, with the blanks behind it.
    struct Unit {
        enum Kind { Word, LineFeed, Indent } kind = Word;
        TextRun run;
        float width = 0;
        float blankWidth = 0;
        bool mayBreakAfter = false;
    };

    const TextStyle& StyleOf(const TextRun& run) const { return _layout._styles[static_cast<std::size_t>(run.style)]; }
    void AddWord(std::string_view word, int place, const MarkupPiece& piece, ReadingLevel level);
    // Each stretch of the word by itself that is read one way.
    void AddStretches(std::string_view word, int place, const MarkupPiece& piece, std::span<const ReadingLevel> levels);
    Unit Part(const Unit& word, int firstGlyph, int endGlyph) const;

    float IndentOf(const Unit& unit) const;
    // How many units the next line takes.
    std::size_t FindLineEnd();
    // Cuts a word that is too long for a line. False when not even its first character fits behind what stands there.
    bool Split(std::size_t unit, float room, bool isAlone);
    // The glyph behind the last character that fits into the room; at least one is taken if so wished.
    int EndWithin(const TextRun& run, float room, bool takesOne) const;
    void AddLine(std::size_t end);
    void PlaceRuns(TextLine& line, std::size_t end);
    void CountCharacters(TextLine& line, const TextLine* before) const;

    bool Cuts() const { return _settings.overflow != TextOverflow::Overflow; }
    // Leaves out the last line when it lies below the area.
    bool DropLineBelowArea();
    // Takes characters off the end of the line that was set last, until it fits with an ellipsis if there is to be one.
    void CutLine(TextLine& line);
    void CutRun(TextRun& run, float right) const;
    float WidthOf(const TextRun& run) const;
    // Puts the runs of a line that is not read from the left alone where they are read.
    void PlaceByReading(const TextLine& line) const;
    void Align(TextLine& line);

    TextLayout& _layout;
    const TextSettings& _settings;
    Vector2 _area;
    std::deque<Unit> _units;  // that no line has taken yet
    float _lineWidth = 0;     // of the words since the last line feed
    float _nextTop = 0;
};

}  // namespace engine
