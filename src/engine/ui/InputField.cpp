/*
 * Edits text through a TextEditor and mirrors the outcome into a label. Input events go to the one
 * field that is being edited; they move the caret or change the text by way of Edit, and Show then
 * renews the label's text, the scroll and the marks. Places are bytes of two kinds: the editor
 * counts from the start of the whole text, the label from _shownFrom and with the composed text
 * put in at the caret. Editing begins in OnSelected and ends in OnDeselected, which also start and
 * stop the blinking and the system's text input.
 */
#include "engine/ui/InputField.h"

#include <span>

#include "engine/app/Clock.h"
#include "engine/base/Text.h"
#include "engine/input/Clipboard.h"
#include "engine/input/Input.h"
#include "engine/input/PointerRouter.h"
#include "engine/ui/ScrollView.h"

namespace engine {

REGISTER_CLASS(InputField);

namespace {

// Set by OnSelected; OnDeselected clears it if it still points to that field.
Ref<InputField> editedField;

}  // namespace

// The initialiser registers one handler on behalf of all fields, so a field needs no registration
// of its own.
const bool InputField::_isListening = Input::AddHandler(InputTurn::Text, {.onEvent = &InputField::Listen});

void InputField::Listen(const InputEvent& event) {
    if (editedField) editedField->HandleInput(event);
}

// --- text ---

void InputField::OnCreated() { Show(); }

// The text may have been authored, or copied from a template.
TextEditor& InputField::Edited() const {
    // SetTextSilently writes only _text too, and the editor catches up here at its next use. The
    // comparison may run over the whole text, so a loop should fetch the reference once.
    if (_editor.Text() != _text) _editor.SetText(_text);
    return _editor;
}

template <class Change>
void InputField::Edit(Change change) {
    // A copy with caret and selection, for the case that the handler puts the old text back.
    const TextEditor before = Edited();
    change(_editor);
    _isToBeReplaced = false;
    _text = _editor.Text();
    _composition.clear();
    Show();
    // Show has run already, so a handler finds the field in its new state. A change that leaves
    // the text as it was raises nothing.
    if (_text == before.Text()) return;
    OnValueChanged.Raise(_text);
    // If "ab" became "abc" and the handler set "ab" again, the old editor returns with its caret.
    // Another text, such as "ABC", stays as the handler left it.
    if (_text != before.Text()) return;
    _editor = before;
    Show();
}

void InputField::SetText(std::string_view text) {
    // This also ends the recursion when a handler of OnValueChanged sets the text that is there
    // already.
    if (text == Text()) return;
    SetTextSilently(text);
    OnValueChanged.Raise(_text);
}

void InputField::SetTextSilently(std::string_view text) {
    // Mends the encoding but does not apply Allowed: line feeds set by code stay, even in a
    // one-line field.
    _text = ToValidUtf8(text);
    Show();
}

// What a field of this kind can hold: no control characters, and no line feeds in one line.
std::string InputField::Allowed(std::string_view text) const {
    std::string allowed;
    // "\r\n" is folded first, so that one break does not become two. "a\r\nb" turns into "a b" in
    // one line and keeps a single line feed in several. The cast below lets the bytes of non-ASCII
    // characters pass, which would be negative where char is signed.
    for (const char byte : Replace(ToValidUtf8(text), "\r\n", "\n")) {
        const bool isBreak = byte == '\n' || byte == '\r';
        if (isBreak || byte == '\t')
            allowed += !_multiLine ? ' ' : isBreak ? '\n' : '\t';
        else if (static_cast<unsigned char>(byte) >= 0x20 && byte != 0x7F)
            allowed += byte;
    }
    return allowed;
}

void InputField::Insert(std::string_view text) {
    const std::string allowed = Allowed(text);
    // Input of which nothing is left does not touch the selection; an empty insertion would delete
    // it.
    if (!allowed.empty()) Edit([&](TextEditor& editor) { editor.Insert(allowed); });
}

void InputField::Select(int anchor, int caret) {
    Edited().Select(anchor, caret);
    Show();
}

void InputField::SelectAll() { Select(0, static_cast<int>(Text().size())); }

void InputField::Copy() const {
    // Without a selection the clipboard keeps what it holds.
    if (Edited().HasSelection()) Clipboard::SetText(Edited().SelectedText());
}

void InputField::Cut() {
    Copy();
    // Inserting nothing removes the selection. It goes to the editor by way of Edit, as the
    // field's own Insert ignores empty text.
    if (Edited().HasSelection()) Edit([](TextEditor& editor) { editor.Insert(""); });
}

void InputField::Paste() { Insert(Clipboard::Text()); }

// --- editing ---

void InputField::Focus() {
    if (!IsActiveAndEnabled()) return;
    // The caret is moved first, so that OnSelected already shows it at the end. If the field is
    // being edited, OnSelected returns early, hence the Show below.
    Edited().Move(TextEditor::Step::All, true, false);
    Selectable::Select();
    Show();
}

void InputField::FocusToReplace() {
    Focus();
    SelectAll();
    // Comes last and depends on whether editing did start. The flag protects the selection from
    // the next left press, and a change of the text clears it.
    _isToBeReplaced = _isEditing;
}

void InputField::OnSelected() {
    Selectable::OnSelected();
    // A repeated call must not start a second blinking routine.
    if (_isEditing) return;
    _isEditing = true;
    editedField = this;
    _blinking = StartRoutine(KeepBlinking());
    Input::StartTextInput(GetNode()->Rect()->WorldRect());
    Show();
}

void InputField::OnDeselected() {
    Selectable::OnDeselected();
    if (!_isEditing) return;
    _isEditing = false;
    _composition.clear();
    _blinking.Stop();
    // Another field may have taken over by now; its reference and its text input must then go on.
    if (editedField == this) {
        editedField = nullptr;
        Input::StopTextInput();
    }
    Show();
    // Raised when the state is already cleared, so that a handler sees a field that is no longer
    // edited.
    OnEditingEnded.Raise(Text());
}

void InputField::EndEditing() {
    if (_isEditing) PointerRouter::Select(nullptr);
}

void InputField::OnTransition(WidgetState state, bool instant) {
    Selectable::OnTransition(state, instant);
    if (state == WidgetState::Disabled) EndEditing();
}

void InputField::HandleInput(const InputEvent& event) {
    switch (event.kind) {
        case InputEvent::Kind::Text:
            // Done before the insertion and for typed text; arrow keys rely on the scroll within
            // the label alone.
            ComeIntoView();  // it may have been scrolled away
            return Insert(event.text);
        case InputEvent::Kind::Composition:
            _composition = event.text;
            _compositionCaret = event.caret;
            return Show();
        case InputEvent::Kind::FocusLost:
            _composition.clear();
            return Show();
        case InputEvent::Kind::KeyDown:
            // While text is being composed, its keys belong to the system.
            if (_composition.empty()) HandleKey(event);
            return;
        default:
            return;
    }
}

void InputField::HandleKey(const InputEvent& event) {
    // Control or command widens a step from a character to a word, and Home and End from the line
    // to the whole text. Shift keeps the anchor of the selection, except with Tab, where it turns
    // the direction.
    const bool isCommand = event.modifiers.control || event.modifiers.command;
    const bool extends = event.modifiers.shift;
    const auto step = isCommand ? TextEditor::Step::Word : TextEditor::Step::Character;
    switch (event.key) {
        case Key::Backspace:
        case Key::Delete:
            return Edit([&](TextEditor& editor) { editor.Delete(step, event.key == Key::Delete); });
        case Key::Left:
        case Key::Right:
            Edited().Move(step, event.key == Key::Right, extends);
            return Show();
        case Key::Up:
        case Key::Down:
            Edited().MoveTo(PlaceBeside(event.key == Key::Down ? 1 : -1), extends);
            return Show();
        case Key::Home:
        case Key::End:
            if (isCommand)
                Edited().Move(TextEditor::Step::All, event.key == Key::End, extends);
            else
                Edited().MoveTo(LineSide(event.key == Key::End), extends);
            return Show();
        case Key::Enter:
        case Key::KeypadEnter:
            return HandleEnter();
        case Key::Tab:
            return FocusNeighbour(!extends);
        case Key::Escape:
            return EndEditing();
        default:
            // Control with alt is left out because many keyboards report AltGr that way, and
            // characters are typed with it.
            if (isCommand && !event.modifiers.alt) HandleShortcut(event);
    }
}

void InputField::HandleShortcut(const InputEvent& event) {
    if (event.key == Key::A) SelectAll();
    if (event.key == Key::C) Copy();
    if (event.key == Key::X) Cut();
    if (event.key == Key::V) Paste();
}

void InputField::HandleEnter() {
    if (_multiLine) return Insert("\n");
    OnSubmitted.Raise(Text());
    EndEditing();
}

// Typing replaces what stands there. After the last field nothing comes: the first would lose what was typed into it.
void InputField::FocusNeighbour(bool isNext) {
    std::vector<InputField*> fields = Form();
    if (!isNext) std::ranges::reverse(fields);
    // Reversed, the previous field becomes the following one: from B in A, B, C the order C, B, A
    // leads to A. The step by one needs this field in the list.
    const auto following = std::ranges::find(fields, this) + 1;
    if (following == fields.end()) return;
    (*following)->Focus();
    (*following)->SelectAll();
}

// The fields that scroll together, else those below one node.
std::vector<InputField*> InputField::Form() {
    const ScrollView* page = GetNode()->GetAbove<ScrollView>();
    const Node* form = page ? page->GetNode() : GetNode()->Parent();
    if (!form) return {this};
    std::vector<InputField*> fields = form->GetAllBelow<InputField>();
    // This field stays even when it cannot be used, since FocusNeighbour looks for its own
    // position.
    std::erase_if(fields, [this](const InputField* field) { return field != this && !field->IsInteractable(); });
    return fields;
}

void InputField::ComeIntoView() {
    // Goes on past the first scroll view, so that nested ones follow too, from the inside out.
    for (const Node* node = GetNode()->Parent(); node; node = node->Parent())
        if (auto* page = node->Get<ScrollView>()) page->BringIntoView(*GetNode()->Rect());
}

// --- pointer ---

void InputField::OnPointerDown(const PointerData& data) {
    Selectable::OnPointerDown(data);
    if (data.button != PointerButton::Left || !IsInteractable()) return;
    // After FocusToReplace the first left press leaves the selection alone; the exchange clears
    // the flag, so the second one places the caret.
    if (std::exchange(_isToBeReplaced, false)) return;
    const int place = PlaceAtScreen(data.position);
    // Two clicks take the word, more take the whole text. For a single click shift extends the
    // selection only if editing was under way; a first press would otherwise select from an old
    // caret.
    if (data.clickCount == 2)
        Edited().SelectWordAt(place);
    else if (data.clickCount > 2)
        Edited().Select(0, static_cast<int>(Text().size()));
    else
        Edited().MoveTo(place, _isEditing && Input::HeldModifiers().shift);
    Show();
}

void InputField::OnBeginDrag(const PointerData& data) {
    // A finger that moved by (3, 10) pulls the list, while one that moved by (10, 3) selects text.
    // If no scroll view stands above, _pulled is null and the drag selects text after all.
    const Vector2 way = glm::abs(data.position - data.pressPosition);
    const bool isFinger = data.pointer >= 0;
    const bool isSwipe = way.y > way.x && (isFinger || !_multiLine);  // a mouse selects lines
    _pulled = isSwipe ? GetNode()->GetAbove<ScrollView>() : nullptr;
    if (_pulled) _pulled->OnBeginDrag(data);
}

void InputField::OnEndDrag(const PointerData& data) {
    // _pulled is emptied before the call, so the next drag starts without it.
    if (const Ref<ScrollView> pulled = std::exchange(_pulled, nullptr)) pulled->OnEndDrag(data);
}

void InputField::OnDrag(const PointerData& data) {
    // The choice made at the beginning holds until the drag ends, even if its direction changes.
    if (_pulled) return _pulled->OnDrag(data);
    if (!_isEditing || data.button != PointerButton::Left) return;
    Edited().MoveTo(PlaceAtScreen(data.position), true);
    Show();
}

// --- the look ---

void InputField::SetMultiLine(bool multiLine) {
    _multiLine = multiLine;
    Show();
}

void InputField::SetWraps(bool wraps) {
    _wraps = wraps;
    Show();
}

void InputField::OnRectSizeChanged() { Show(); }

void InputField::SetTextLabel(Label* label) {
    _label = label;
    Show();
}

// An invisible character keeps a line for the caret where the text has none.
void InputField::Show() {
    if (!_label) return;
    _label->SetRich(false);
    _label->SetWraps(Wraps());
    _label->SetOverflow(TextOverflow::Overflow);
    // ShownPart has to come first, as it sets the _shownFrom that the next line subtracts. With
    // _shownFrom at 6000 and the caret at 9000, the composed text goes in at byte 3000 of the
    // part.
    std::string shown = ShownPart();
    shown.insert(static_cast<std::size_t>(Edited().Caret() - _shownFrom), _composition);
    // Tested before the invisible character is added, which would make the text look filled.
    // Composed text hides the placeholder too.
    if (_placeholder) _placeholder->GetNode()->SetActive(shown.empty());
    if (shown.empty() || shown.back() == '\n') shown += "\u200B";
    _label->SetText(shown);
    // Needs the new text in the label. ShowMarks comes after it, because the boxes are computed
    // from the scrolled origin.
    ScrollToCaret();
    // Starts the blinking anew with a visible caret, so that it can be seen while typing.
    _lastChange = Clock::RealTime();
    _isCaretShown = true;
    ShowMarks();
}

// It stays while the caret moves about in it.
std::string InputField::ShownPart() {
    constexpr int Most = 8000, Air = 2000;
    const std::string& text = Text();
    const int caret = Edited().Caret(), end = static_cast<int>(text.size());
    // Of 20000 bytes with the caret at 10000, bytes 6000 to 14000 are shown. They stay while the
    // caret is between 8000 and 12000; at 12001 the part moves to 8001 to 16001. Air is not asked
    // for at a side where the text itself ends. Before the first call both ends are 0, which
    // counts as outside.
    const bool isInside = _shownTo > _shownFrom && caret >= _shownFrom + (_shownFrom > 0 ? Air : 0) &&
                          caret <= std::min(_shownFrom + Most, end) - (_shownFrom + Most < end ? Air : 0);
    if (end <= Most)
        _shownFrom = 0;
    else if (!isInside)
        _shownFrom = std::clamp(caret - Most / 2, 0, end - Most);
    _shownTo = std::min(_shownFrom + Most, end);
    // Both ends are moved outwards to the start of a character, so that no UTF-8 sequence is cut.
    // The part may therefore be a few bytes longer than Most.
    const auto isWithin = [&](int place) {
        return place > 0 && place < end && !StartsCharacter(text[static_cast<std::size_t>(place)]);
    };
    while (isWithin(_shownFrom)) --_shownFrom;
    while (isWithin(_shownTo)) ++_shownTo;
    return text.substr(static_cast<std::size_t>(_shownFrom), static_cast<std::size_t>(_shownTo - _shownFrom));
}

// _compositionCaret counts characters, but places are bytes. With "äb" composed and its caret at
// 1, two bytes are added. A value outside the composed text is brought to its nearer end.
int InputField::ShownCaret() const {
    const std::u32string composed = ToUtf32(_composition);
    const auto before = std::min(composed.size(), static_cast<std::size_t>(std::max(_compositionCaret, 0)));
    return Edited().Caret() - _shownFrom + static_cast<int>(FromUtf32(composed.substr(0, before)).size());
}

Rect InputField::CaretBox() const {
    // Needs at least one laid-out character, since the last one is read when the caret stands
    // behind them all. The box has no width; ShowMarks gives it one.
    const std::vector<TextCharacter>& characters = _label->Characters();
    const int place = ShownCaret();
    const auto next = std::find_if(characters.begin(), characters.end(),
                                   [&](const TextCharacter& character) { return character.sourcePlace >= place; });
    const bool isAtEnd = next == characters.end();
    const TextCharacter& beside = isAtEnd ? characters.back() : *next;
    const TextLine& line = _label->Lines()[static_cast<std::size_t>(beside.line)];
    const Vector2 origin = _label->Origin();
    // Lines are measured downwards from the origin, while local y points up. With the origin at
    // 100, a line with top 20 and height 20 spans 60 to 80.
    return {origin.x + (isAtEnd ? beside.End() : beside.Start()), origin.y - line.top - line.height, 0, line.height};
}

namespace {

// How far content must be moved along one axis, so that the caret is in the window and no room is wasted.
float ScrollAlong(float scroll, Vector2 window, Vector2 content, Vector2 caret) {
    // The vectors are ranges here, x the low end and y the high one. With a window of 0 to 100,
    // content of 0 to 300 and the caret at 150, a scroll of 0 becomes -50, which puts the caret at
    // the window's edge. Content that fits is not scrolled.
    if (content.y - content.x <= window.y - window.x) return 0;
    scroll = std::clamp(scroll, window.y - content.y, window.x - content.x);
    // The low end is applied last and wins if the caret is larger than the window.
    return std::max(std::min(scroll, window.y - caret.y), window.x - caret.x);
}

}  // namespace

void InputField::ScrollToCaret() {
    // The label gets the old scroll first, so that its origin and CaretBox agree with _scroll,
    // which is then subtracted to measure the unscrolled content.
    _label->SetScroll(_scroll);
    if (_label->Lines().empty()) return;
    const Padding& margins = _label->Margins();
    const Rect rect = _label->Rect()->LocalRect();
    const Vector2 origin = _label->Origin() - _scroll;
    const Rect caret = CaretBox();
    const Vector2 size = _label->Layout().Size();
    const float left = origin.x + _label->Lines().front().left;
    // The caret may stand to the right of the measured text, so the content reaches at least that
    // far.
    const float right = std::max(left + size.x, caret.x - _scroll.x);
    _scroll.x = ScrollAlong(_scroll.x, {rect.x + margins.left, rect.Max().x - margins.right}, {left, right},
                            Vector2(caret.x - _scroll.x));
    _scroll.y = ScrollAlong(_scroll.y, {rect.y + margins.bottom, rect.Max().y - margins.top},
                            {origin.y - size.y, origin.y}, Vector2(caret.y, caret.Max().y) - _scroll.y);
    // When editing is over, the text goes back to its unscrolled place.
    if (!_isEditing) _scroll = Vector2(0);
    _label->SetScroll(_scroll);
}

void InputField::ShowMarks() {
    if (!_label) return;
    if (!_isEditing || _label->Lines().empty()) {
        if (_marks) _marks->SetMarks({});
        return;
    }
    if (!_marks) {
        Node* node = Node::CreateRect("Marks", _label->GetNode());
        // The same pivot and the full stretch give this node the label's local space, so boxes
        // computed for the label can be used unchanged.
        node->Rect()->SetPivot(_label->Rect()->Pivot());
        node->Rect()->Stretch();
        _marks = node->Add<FieldMarks>();
        // Presses on the marks are meant for the field beneath.
        _marks->SetTakesPointers(false);
    }
    std::vector<FieldMarks::Mark> marks = SelectionMarks();
    const Rect caret = CaretBox();
    // A font size of 24 gives a caret 2 wide; small fonts get at least 1. Half of it lies to each
    // side of the place.
    const float width = std::max(_label->FontSize() / 12, 1.0f);
    if (_isCaretShown) marks.push_back({{caret.x - width / 2, caret.y, width, caret.height}, _label->GetColor()});
    _marks->SetMarks(std::move(marks));

    // Reported anew whenever the marks are, because typing and scrolling move the caret.
    const Vector2 corner(_label->GetNode()->PointToWorld(Vector3(caret.Min(), 0)));
    const Vector2 opposite(_label->GetNode()->PointToWorld(Vector3(caret.Max(), 0)));
    Input::StartTextInput(Rect::FromCorners(corner, opposite));
}

// A box for each selected character, and a line under each composed one.
std::vector<FieldMarks::Mark> InputField::SelectionMarks() const {
    constexpr float Touch = 0.01f;
    std::vector<FieldMarks::Mark> marks;
    const TextEditor& editor = Edited();  // once: it looks over the whole text
    const int composed = static_cast<int>(_composition.size());
    const auto mark = [&](const Rect& box, Color color) {
        // Boxes of one colour that touch in the same line are joined: 10 to 18 and 18 to 25 become
        // 10 to 25. The test works in both directions, and Touch allows for rounding.
        FieldMarks::Mark* last = marks.empty() || marks.back().color != color ? nullptr : &marks.back();
        const bool continues =
            last && last->box.y == box.y && last->box.x <= box.Max().x + Touch && box.x <= last->box.Max().x + Touch;
        if (continues)
            last->box = Rect::FromCorners(glm::min(last->box.Min(), box.Min()), glm::max(last->box.Max(), box.Max()));
        else
            marks.push_back({box, color});
    };
    const Vector2 origin = _label->Origin();
    for (const TextCharacter& character : _label->Characters()) {
        const TextLine& line = _label->Lines()[static_cast<std::size_t>(character.line)];
        // Gives a line feed some width, so that a selected empty line can be seen.
        const float lineFeedWidth = character.code == '\n' ? line.height / 4 : 0;
        const Rect box{origin.x + character.left, origin.y - line.top - line.height,
                       character.right - character.left + lineFeedWidth, line.height};
        const int place = character.sourcePlace + _shownFrom;
        // The composed bytes stand in the label but not in the editor's text, so places behind the
        // caret differ and the selection is not drawn meanwhile. With the caret at 5 and three
        // composed bytes, places 5, 6 and 7 get a line.
        if (composed > 0) {
            const bool isComposed = place >= editor.Caret() && place < editor.Caret() + composed;
            if (isComposed) mark({box.x, box.y, box.width, 1}, _label->GetColor());
        } else if (place >= editor.SelectionStart() && place < editor.SelectionEnd()) {
            mark(box, _selectionColor);
        }
    }
    return marks;
}

Routine InputField::KeepBlinking() {
    // The caret is shown for 0.53 seconds and hidden for as long, counted from the last change.
    // The loop has no end of its own; OnDeselected stops the routine.
    constexpr double Period = 1.06;
    co_await NextFrame();  // or the press that has chosen it would miss its place in the text
    ComeIntoView();
    while (true) {
        co_await NextFrame();
        const bool isShown = std::fmod(Clock::RealTime() - _lastChange, Period) < Period / 2;
        // The marks are rebuilt when the caret flips, not in each frame.
        if (isShown == _isCaretShown) continue;
        _isCaretShown = isShown;
        ShowMarks();
    }
}

// --- places ---

int InputField::EndOfLine(const TextLine& line) const {
    const std::vector<TextCharacter>& characters = _label->Characters();
    // The line must hold a character, as the one before next is read. If "ab\ncd" is shown from 0,
    // the first line ends at 2, before its line feed, and the last one at _shownTo, which is 5.
    const auto next = static_cast<std::size_t>(line.firstCharacter + line.characterCount);
    // Behind the last character of a wrapped line the caret would stand on the next one.
    return next < characters.size() || characters[next - 1].code == '\n' ? _shownFrom + characters[next - 1].sourcePlace
                                                                         : _shownTo;
}

int InputField::PlaceAt(Vector2 localPoint) const {
    const std::vector<TextLine>& lines = _label->Lines();
    if (lines.empty()) return 0;
    const Vector2 origin = _label->Origin();
    const Vector2 point(localPoint.x - origin.x, origin.y - localPoint.y);
    // Where lines wrap, a point above the text means the start of the shown part and one below it
    // the end. Otherwise such a point still finds the nearest character by its x.
    if (point.y < 0 && Wraps()) return _shownFrom;
    const TextLine* line = &lines.front();
    for (const TextLine& candidate : lines)
        if (candidate.top <= point.y) line = &candidate;
    if (point.y > line->top + line->height && Wraps()) return _shownTo;
    const auto ofLine =
        std::span(_label->Characters())
            .subspan(static_cast<std::size_t>(line->firstCharacter), static_cast<std::size_t>(line->characterCount));
    const auto distance = [&](float edge) { return std::abs(point.x - edge); };
    const auto nearest = std::ranges::min_element(
        ofLine, {}, [&](const TextCharacter& character) { return distance(character.Start()); });
    // The search compares starting edges, so the end of the last character is tested apart. With
    // starts at 0 and 10 and the end at 20, x = 16 is nearer to the end; a tie goes to the end as
    // well.
    const bool isAtEnd = distance(ofLine.back().End()) <= distance(nearest->Start());
    return isAtEnd ? EndOfLine(*line) : _shownFrom + nearest->sourcePlace;
}

int InputField::PlaceAtScreen(Vector2 screenPoint) const {
    // Without a label, or if the point has no local counterpart, the caret's present place is
    // returned.
    const auto local = _label ? _label->Rect()->ScreenToLocal(screenPoint) : std::nullopt;
    return local ? PlaceAt(*local) : Edited().Caret();
}

int InputField::PlaceBeside(int lines) const {
    // Without wrapping there is no line above or below: up leads to the start of the text and down
    // to its end.
    if (!_label || !Wraps()) return lines < 0 ? 0 : static_cast<int>(Text().size());
    const Rect caret = CaretBox();
    // Local y points up, so a positive count is subtracted. With a caret 20 high centred at 50,
    // one line down looks at 30.
    return PlaceAt(caret.Center() - Vector2(0, caret.height * static_cast<float>(lines)));
}

int InputField::LineSide(bool end) const {
    if (!_label || !Wraps()) return end ? static_cast<int>(Text().size()) : 0;
    const float down = _label->Origin().y - CaretBox().Center().y;
    for (const TextLine& line : _label->Lines())
        if (down < line.top + line.height)
            return end ? EndOfLine(line)
                       : _shownFrom + _label->Characters()[static_cast<std::size_t>(line.firstCharacter)].sourcePlace;
    return Edited().Caret();
}

}  // namespace engine
