// A text under the user's hands: its caret, its selection, and what the keys do to them. Places are bytes of the text
// and never inside a character, however many code points it is made of.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {

class TextEditor {
public:
    enum class Step { Character, Word, All };

    const std::string& Text() const { return _text; }
    // The caret stays as far as the new text allows.
    void SetText(std::string_view text);

    int Caret() const { return _caret; }  // where the selection ends
    int SelectionStart() const { return std::min(_caret, _anchor); }
    int SelectionEnd() const { return std::max(_caret, _anchor); }
    bool HasSelection() const { return _caret != _anchor; }
    std::string SelectedText() const;
    void Select(int anchor, int caret);
    void SelectWordAt(int place);

    // In place of the selection.
    void Insert(std::string_view text);
    // The selection, or from the caret on when there is none.
    void Delete(Step step, bool forwards);
    // Without extending, a selection ends at its side.
    void Move(Step step, bool forwards, bool extendsSelection);
    void MoveTo(int place, bool extendsSelection);

private:
    struct Stop {
        bool ofCharacter = false;
        bool ofWord = false;
        bool endsWord = false;
    };
    Stop StopAt(int place) const;
    void FindStopsAround(int place) const;
    int Fit(int place) const;
    int Find(int from, Step step, bool forwards) const;

    std::string _text;
    int _caret = 0;
    int _anchor = 0;
    // For each byte from here on, and for the one behind them. A text may be millions of letters long.
    mutable std::vector<Stop> _stops;
    mutable int _stopsFrom = 0;
};

}  // namespace engine
