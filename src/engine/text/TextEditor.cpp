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

const std::vector<TextEditor::Stop>& TextEditor::Stops() const {
    if (!_stops.empty()) return _stops;
    const int length = static_cast<int>(_text.size());
    std::vector<PangoLogAttr> attributes(static_cast<std::size_t>(g_utf8_strlen(_text.data(), length)) + 1);
    pango_get_log_attrs(_text.data(), length, -1, pango_language_from_string("en"), attributes.data(),
                        static_cast<int>(attributes.size()));
    _stops.resize(_text.size() + 1);
    std::size_t character = 0;
    for (std::size_t byte = 0; byte <= _text.size(); ++byte) {
        const bool isInside = byte < _text.size() && !StartsCharacter(_text[byte]);
        if (isInside || character >= attributes.size()) continue;
        const PangoLogAttr& attribute = attributes[character++];
        _stops[byte] = {attribute.is_cursor_position != 0, attribute.is_word_start != 0, attribute.is_word_end != 0};
    }
    _stops.front().ofCharacter = _stops.back().ofCharacter = true;
    return _stops;
}

int TextEditor::Fit(int place) const {
    place = std::clamp(place, 0, static_cast<int>(_text.size()));
    while (!Stops()[static_cast<std::size_t>(place)].ofCharacter) --place;
    return place;
}

int TextEditor::Find(int from, Step step, bool forwards) const {
    const int end = static_cast<int>(_text.size());
    if (step == Step::All) return forwards ? end : 0;
    const std::vector<Stop>& stops = Stops();
    const auto isStop = [&](int place) {
        const Stop& stop = stops[static_cast<std::size_t>(place)];
        return step == Step::Character ? stop.ofCharacter : forwards ? stop.endsWord : stop.ofWord;
    };
    const int direction = forwards ? 1 : -1;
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
    const bool isAtStart = Stops()[static_cast<std::size_t>(place)].ofWord;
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
    while (!Stops()[static_cast<std::size_t>(caret)].ofCharacter) ++caret;
    _caret = _anchor = caret;
}

void TextEditor::Delete(Step step, bool forwards) {
    if (!HasSelection()) _caret = Find(_caret, step, forwards);
    Insert("");
}

void TextEditor::Move(Step step, bool forwards, bool extendsSelection) {
    const bool closesSelection = HasSelection() && !extendsSelection && step == Step::Character;
    MoveTo(closesSelection ? (forwards ? SelectionEnd() : SelectionStart()) : Find(_caret, step, forwards),
           extendsSelection);
}

void TextEditor::MoveTo(int place, bool extendsSelection) {
    _caret = Fit(place);
    if (!extendsSelection) _anchor = _caret;
}

}  // namespace engine
