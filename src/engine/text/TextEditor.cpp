/*
 * Keeps a UTF-8 text with a caret and an anchor, both byte offsets, and turns steps of the keys
 * into new offsets. Movement asks StopAt, which answers from a table that Pango's analysis fills
 * for a stretch around the place. The table belongs to one state of the text, so SetText and
 * Insert clear it before they ask again. Deleting goes through Insert as well, with nothing to put
 * in.
 */
#include "engine/text/TextEditor.h"

#include <pango/pango.h>

#include "engine/base/Text.h"

namespace engine {

void TextEditor::SetText(std::string_view text) {
    _text = ToValidUtf8(text);
    _stops.clear();
    _caret = Fit(_caret);
    _anchor = Fit(_anchor);
}

// Near the ends of what was looked at, its neighbours may count; the ends of the text have none.
TextEditor::Stop TextEditor::StopAt(int place) const {
    // Pango judges a place by its neighbours, so answers within 200 bytes of an inner edge of the
    // table are not used. The place must lie from 0 to the size of the text.
    constexpr int Margin = 200;
    const int end = static_cast<int>(_text.size()), stopsEnd = _stopsFrom + static_cast<int>(_stops.size()) - 1;
    const bool isKnown = !_stops.empty() && (_stopsFrom == 0 || place >= _stopsFrom + Margin) &&
                         (stopsEnd == end || place <= stopsEnd - Margin);
    if (!isKnown) FindStopsAround(place);
    return _stops[static_cast<std::size_t>(place - _stopsFrom)];
}

void TextEditor::FindStopsAround(int place) const {
    constexpr int Reach = 4000;
    // For place 10000 in 20000 bytes of ASCII the table covers 6000 to 14000, and places from 6200
    // to 13800 need no new search. The edges move outwards to whole code points.
    int end = std::min(place + Reach, static_cast<int>(_text.size()));
    _stopsFrom = std::max(place - Reach, 0);
    while (_stopsFrom > 0 && !StartsCharacter(_text[static_cast<std::size_t>(_stopsFrom)])) --_stopsFrom;
    while (end < std::ssize(_text) && !StartsCharacter(_text[static_cast<std::size_t>(end)])) ++end;

    const std::string_view part = std::string_view(_text).substr(static_cast<std::size_t>(_stopsFrom),
                                                                 static_cast<std::size_t>(end - _stopsFrom));
    const int length = static_cast<int>(part.size());
    // Pango wants one attribute more than there are code points, for the position behind the last.
    std::vector<PangoLogAttr> attributes(static_cast<std::size_t>(g_utf8_strlen(part.data(), length)) + 1);
    pango_get_log_attrs(part.data(), length, -1, pango_language_from_string("en"), attributes.data(),
                        static_cast<int>(attributes.size()));
    _stops.assign(part.size() + 1, {});
    std::size_t character = 0;
    for (std::size_t byte = 0; byte <= part.size(); ++byte) {
        // Bytes inside a code point use up no attribute and keep a stop that is false throughout.
        const bool isInside = byte < part.size() && !StartsCharacter(part[byte]);
        if (isInside || character >= attributes.size()) continue;
        const PangoLogAttr& attribute = attributes[character++];
        _stops[byte] = {attribute.is_cursor_position != 0, attribute.is_word_start != 0, attribute.is_word_end != 0};
    }
    // The loops in Fit and Insert end here at the latest, also in an empty text, where both are
    // the same entry.
    _stops.front().ofCharacter = _stops.back().ofCharacter = true;
}

// Goes back, never on, to the nearest character stop.
int TextEditor::Fit(int place) const {
    place = std::clamp(place, 0, static_cast<int>(_text.size()));
    while (!StopAt(place).ofCharacter) --place;
    return place;
}

int TextEditor::Find(int from, Step step, bool forwards) const {
    const int end = static_cast<int>(_text.size());
    if (step == Step::All) return forwards ? end : 0;
    // In "one two" a word step goes forwards from 0 to 3, the end of a word, but backwards from 7
    // to 4, the start of one.
    const auto isStop = [&](int place) {
        const Stop stop = StopAt(place);
        return step == Step::Character ? stop.ofCharacter : forwards ? stop.endsWord : stop.ofWord;
    };
    const int direction = forwards ? 1 : -1;
    // Starts beside the caret, or a caret on a stop would never leave it. At the ends this steps
    // outside, which the clamp undoes.
    int place = from + direction;
    while (place > 0 && place < end && !isStop(place)) place += direction;
    return std::clamp(place, 0, end);
}

std::string TextEditor::SelectedText() const {
    return _text.substr(static_cast<std::size_t>(SelectionStart()),
                        static_cast<std::size_t>(SelectionEnd() - SelectionStart()));
}

void TextEditor::Select(int anchor, int caret) {
    _anchor = Fit(anchor);
    _caret = Fit(caret);
}

void TextEditor::SelectWordAt(int place) {
    place = Fit(place);
    // In "one two" place 5 gives 4 to 7. Place 3, just behind "one", starts no word and so selects
    // 0 to 3.
    const bool isAtStart = StopAt(place).ofWord;
    const int start = isAtStart ? place : Find(place, Step::Word, false);
    Select(start, Find(start, Step::Word, true));
}

void TextEditor::Insert(std::string_view text) {
    const int start = SelectionStart();
    const auto length = static_cast<std::size_t>(SelectionEnd() - start);
    _text.replace(static_cast<std::size_t>(start), length, text);
    _stops.clear();
    // A mark that was typed joins the letter before it; the caret goes behind both.
    int caret = start + static_cast<int>(text.size());
    while (!StopAt(caret).ofCharacter) ++caret;
    _caret = _anchor = caret;
}

void TextEditor::Delete(Step step, bool forwards) {
    // Only the caret moves, so what lies between it and the anchor becomes the selection that
    // Insert replaces.
    if (!HasSelection()) _caret = Find(_caret, step, forwards);
    Insert("");
}

void TextEditor::Move(Step step, bool forwards, bool extendsSelection) {
    // Word steps and jumps to an end start from the caret even with a selection.
    const bool closesSelection = HasSelection() && !extendsSelection && step == Step::Character;
    MoveTo(closesSelection ? (forwards ? SelectionEnd() : SelectionStart()) : Find(_caret, step, forwards),
           extendsSelection);
}

void TextEditor::MoveTo(int place, bool extendsSelection) {
    _caret = Fit(place);
    if (!extendsSelection) _anchor = _caret;
}

}  // namespace engine
