// A text that the user edits, in one line or several, while it is the selected widget. A label shows it and scrolls it
// inside its own rect; the label is plain, so markup that is typed or pasted stays what it is. Of a text without end it
// shows the part around the caret. A field in a list is scrolled into view when it gets the keys.
#pragma once

#include <string>
#include <string_view>

#include "engine/text/TextEditor.h"
#include "engine/ui/FieldMarks.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"

namespace engine {

struct InputEvent;
class ScrollView;

class InputField : public Selectable, public IBeginDrag, public IDrag, public IEndDrag {
public:
    Event<std::string> OnValueChanged;  // the handler may set another text, also the old one
    Event<std::string> OnSubmitted;     // Enter in a one-line field; the end of editing follows
    Event<std::string> OnEditingEnded;  // once, however it ends

    const std::string& Text() const { return _text; }
    void SetText(std::string_view text);
    void SetTextSilently(std::string_view text);
    void SetMultiLine(bool multiLine);
    // Long lines are broken, which several lines always are; otherwise they scroll sideways.
    bool Wraps() const { return _wraps || _multiLine; }
    void SetWraps(bool wraps);
    // Shows the text; font, size, colour, margins and alignment are set there. What does not fit is cut off.
    Label* TextLabel() const { return _label; }
    void SetTextLabel(Label* label);

    // Starts editing, with the caret at the end.
    void Focus();
    // Typing replaces what stands there, also after a first press into the field.
    void FocusToReplace();
    void EndEditing();
    bool IsEditing() const { return _isEditing; }

    // Caret and selection, in bytes of the text.
    const TextEditor& Editor() const { return Edited(); }
    void Select(int anchor, int caret);
    void SelectAll();
    void Copy() const;
    void Cut();
    void Paste();
    // In place of the selection, as if typed.
    void Insert(std::string_view text);

    void OnCreated() override;
    void OnRectSizeChanged() override;
    bool CanBeSelected() const override { return IsInteractable(); }
    void OnSelected() override;
    void OnDeselected() override;
    void OnPointerDown(const PointerData& data) override;
    // Selects text; a swipe up or down pulls the list that the field stands in.
    void OnBeginDrag(const PointerData& data) override;
    void OnDrag(const PointerData& data) override;
    void OnEndDrag(const PointerData& data) override;

    BOOST_DESCRIBE_CLASS(InputField, (Selectable),
                         (OnValueChanged, OnSubmitted, OnEditingEnded, SetText, Focus, EndEditing, Cut, Paste), (),
                         (_text, _multiLine, _wraps, _label, _placeholder, _selectionColor))

protected:
    void OnTransition(WidgetState state, bool instant) override;

private:
    static void Listen(const InputEvent& event);
    static const bool _isListening;
    void HandleInput(const InputEvent& event);
    void HandleKey(const InputEvent& event);
    void HandleShortcut(const InputEvent& event);
    void HandleEnter();
    void FocusNeighbour(bool isNext);
    std::vector<InputField*> Form();
    void ComeIntoView();

    TextEditor& Edited() const;
    // Runs a change of the text and tells about it; a handler that puts the old text back finds the caret where it was.
    template <class Change>
    void Edit(Change change);
    std::string Allowed(std::string_view text) const;

    // --- the look ---
    void Show();
    std::string ShownPart();
    void ShowMarks();
    void ScrollToCaret();
    Routine KeepBlinking();
    // In the label's local space.
    engine::Rect CaretBox() const;
    std::vector<FieldMarks::Mark> SelectionMarks() const;

    // --- places in the text; the label counts from the beginning of the part that it shows ---
    int ShownCaret() const;  // within text that is being composed
    int PlaceAt(Vector2 localPoint) const;
    int PlaceAtScreen(Vector2 screenPoint) const;
    int PlaceBeside(int lines) const;
    int LineSide(bool end) const;
    int EndOfLine(const TextLine& line) const;

    std::string _text;
    bool _multiLine = false;
    bool _wraps = false;
    Ref<Label> _label;
    Ref<Graphic> _placeholder;
    Color _selectionColor{0.35f, 0.6f, 0.95f, 0.4f};

    mutable TextEditor _editor;
    std::string _composition;  // shown at the caret until it is done
    int _compositionCaret = 0;
    int _shownFrom = 0, _shownTo = 0;
    bool _isToBeReplaced = false;
    bool _isEditing = false;
    Ref<FieldMarks> _marks;
    Ref<ScrollView> _pulled;
    RoutineHandle _blinking;
    bool _isCaretShown = true;
    double _lastChange = 0;
    Vector2 _scroll{0};
};

}  // namespace engine
