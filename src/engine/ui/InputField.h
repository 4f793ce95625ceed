// A text that the user edits, in one line or several. It is edited while it is the selected widget. The text is shown by
// a plain label, in whose rect it scrolls, so markup that is typed or pasted stays what it is.
#pragma once

#include <string>
#include <string_view>

#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"

namespace engine {

struct InputEvent;

class InputField : public Selectable, public IBeginDrag, public IDrag, public IEndDrag {
public:
    Event<std::string> OnValueChanged;  // the handler may set another text, also the old one
    Event<std::string> OnSubmitted;     // Enter in a one-line field; the end of editing follows
    Event<std::string> OnEditingEnded;  // once, however it ends

    const std::string& Text() const { return _text; }
    void SetText(std::string_view text);
    void SetTextSilently(std::string_view text);
    bool IsMultiLine() const { return _multiLine; }
    void SetMultiLine(bool multiLine);
    int CharacterLimit() const { return _characterLimit; }  // 0: none
    void SetCharacterLimit(int limit) { _characterLimit = limit; }
    // Shows the text; font size, colour, wrap and cut-off are set there.
    Label* TextLabel() const { return _label; }
    void SetTextLabel(Label* label);
    void SetPlaceholder(Graphic* placeholder);  // shown while the text is empty

    // Starts editing, with the caret at the end.
    void Focus();
    void EndEditing();
    bool IsEditing() const { return _isEditing; }

    // In bytes of the text, never inside a character. The caret is where the selection ends.
    int Caret() const { return _caret; }
    int SelectionStart() const { return std::min(_caret, _anchor); }
    int SelectionEnd() const { return std::max(_caret, _anchor); }
    void SetSelection(int anchor, int caret);
    void SelectAll();
    std::string SelectedText() const;
    void Copy() const;
    void Cut();
    void Paste();
    // In place of the selection, as if typed.
    void Insert(std::string_view text);

    void OnCreated() override;
    void OnUpdate() override;
    void OnDisabled() override;
    void OnPointerDown(const PointerData& data) override;
    void OnBeginDrag(const PointerData& data) override;
    void OnDrag(const PointerData& data) override;
    void OnEndDrag(const PointerData&) override {}
    void OnSelected() override;
    void OnDeselected() override;

    BOOST_DESCRIBE_CLASS(InputField, (Selectable), (OnValueChanged, OnSubmitted, OnEditingEnded, SetText, Focus, EndEditing), (),
                         (_text, _multiLine, _characterLimit, _label, _placeholder, _selectionColor))

private:
    friend class TextEditing;

    std::string _text;
    bool _multiLine = false;
    int _characterLimit = 0;
    Ref<Label> _label;
    Ref<Graphic> _placeholder;
    Color _selectionColor{0.35f, 0.6f, 0.95f, 0.45f};

    bool _isEditing = false;
    int _caret = 0;
    int _anchor = 0;
};

}  // namespace engine
