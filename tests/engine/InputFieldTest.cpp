/*
 * Drives an editable text field as a user would: typed text, keys and pointer events are fed to
 * Input, and the tests then look at the field's text, the label that shows it and the callbacks it
 * fired. The fixture builds one field with a stretched label as its child and logs three callbacks
 * in one list, so their order can be checked too. Type and Press end with the Step that hands
 * their input on, so a check can follow them directly.
 */
#include "engine/ui/InputField.h"

#include <gmock/gmock.h>

#include "engine/base/Text.h"
#include "engine/input/Clipboard.h"
#include "engine/input/PointerRouter.h"
#include "support/TestCanvas.h"

using namespace engine;

namespace {

struct InputFieldTest : TestCanvas {
    InputField* field = MakeField();
    Label* label = nullptr;
    std::vector<std::string> calls;
    Object owner;  // of the subscriptions, which end with the test

    InputFieldTest() {
        label = field->TextLabel();
        field->OnValueChanged.Add(&owner, [this](const std::string& text) { calls.push_back("changed " + text); });
        field->OnSubmitted.Add(&owner, [this](const std::string& text) { calls.push_back("submitted " + text); });
        field->OnEditingEnded.Add(&owner, [this](const std::string& text) { calls.push_back("ended " + text); });
    }

    InputField* MakeField() {
        Node* node = Add("Field", {200, 40}, {100, 100});
        Node* text = Node::CreateRect("Text", node);
        text->Rect()->Stretch();
        text->Add<Label>();
        auto* made = node->Add<InputField>();
        made->SetTextLabel(text->Get<Label>());
        return made;
    }
    static void Type(std::string_view text) {
        Input::Feed(InputEvent::Typed(text));
        Step();
    }
    // The modifier goes down before the key and up after it, so it is held in the order of events
    // although they pass in one frame.
    static void Press(Key key, Key with = Key::None) {
        if (with != Key::None) Input::Feed(InputEvent::KeyDown(with));
        Input::Feed(InputEvent::KeyDown(key));
        Input::Feed(InputEvent::KeyUp(key));
        if (with != Key::None) Input::Feed(InputEvent::KeyUp(with));
        Step();
    }
};

}  // namespace

TEST_F(InputFieldTest, AHandlerMayPutTheOldTextBack) {
    field->SetTextSilently("ab");
    // The comma test also keeps this from going round in circles: the "ab" set here has none,
    // should the change be announced again.
    field->OnValueChanged.Add(&owner, [this](const std::string& text) {
        if (text.find(',') != std::string::npos) field->SetText("ab");
    });
    field->Focus();
    Press(Key::Left);
    Type(",");
    EXPECT_EQ(field->Text(), "ab");
    EXPECT_EQ(label->Text(), "ab");
    // The caret has to survive the handler's change: it stood at 1 in "ab", so "c" lands between
    // the letters.
    Type("c");
    EXPECT_EQ(field->Text(), "acb");
}

TEST_F(InputFieldTest, EnterSubmitsAndEndsOnce) {
    Click({150, 120});
    EXPECT_TRUE(field->IsEditing());
    EXPECT_TRUE(Input::IsTextInputOn());
    Type("os");
    Press(Key::Enter);
    EXPECT_THAT(calls, testing::ElementsAre("changed os", "submitted os", "ended os"));
    EXPECT_FALSE(Input::IsTextInputOn());

    calls.clear();
    field->Focus();
    // Switching the node off ends the editing without submitting, so "ended" comes alone.
    field->GetNode()->SetActive(false);
    Step();
    EXPECT_THAT(calls, testing::ElementsAre("ended os"));
    field->GetNode()->SetActive(true);
    field->Focus();
    Click({700, 500});  // elsewhere
    EXPECT_THAT(calls, testing::ElementsAre("ended os", "ended os"));
}

TEST_F(InputFieldTest, WhoIsSwitchedOffHearsNoKeys) {
    const std::function<void(bool)> switches[] = {[this](bool isOn) { field->SetEnabled(isOn); },
                                                  [this](bool isOn) { field->SetInteractable(isOn); }};
    for (const auto& setOn : switches) {
        field->Focus();
        setOn(false);
        // The exchange leaves calls empty for the check below and for the next round. Nothing was
        // typed, so no text follows "ended ".
        EXPECT_THAT(std::exchange(calls, {}), testing::ElementsAre("ended "));
        EXPECT_FALSE(Input::IsTextInputOn());
        Type("x");
        setOn(true);
        Type("x");
        EXPECT_THAT(calls, testing::IsEmpty());
    }
}

TEST_F(InputFieldTest, MarkupStaysPlainAndLinesBecomeOne) {
    field->Focus();
    Clipboard::SetText("<b>x</b>\r\ny");
    Press(Key::V, Key::LeftControl);
    // The pasted line break becomes one space. The tags count as plain letters, so the label shows
    // 3 + 1 + 4 of them, a space and y: 10 characters.
    EXPECT_EQ(field->Text(), "<b>x</b> y");
    EXPECT_EQ(label->Characters().size(), 10u);
    Press(Key::A, Key::LeftControl);
    Press(Key::X, Key::LeftControl);
    EXPECT_EQ(Clipboard::Text(), "<b>x</b> y");
    EXPECT_EQ(field->Text(), "");
}

TEST_F(InputFieldTest, CharactersAreNeverSplit) {
    field->Focus();
    Type("ae\u0301x");  // an accent of its own
    Press(Key::Left);
    Press(Key::Backspace);
    EXPECT_EQ(field->Text(), "ax");
    Type("👩‍⚕️");
    Press(Key::Left, Key::LeftShift);
    EXPECT_EQ(field->Editor().SelectedText(), "👩‍⚕️");
    // This replaces the selected sign. A lone lead byte is not valid UTF-8, so a question mark
    // stands in for it.
    Type("\xC5");  // half a letter
    EXPECT_EQ(field->Text(), "a?x");
}

TEST_F(InputFieldTest, ComposedTextIsShownUntilItIsDone) {
    field->SetTextSilently("ac");
    field->Focus();
    Press(Key::Left);
    Input::Feed(InputEvent::Composed("´", 1));
    Step();
    EXPECT_EQ(field->Text(), "ac");
    EXPECT_EQ(label->Text(), "a´c");
    Type("á");
    EXPECT_EQ(label->Text(), "aác");
}

TEST_F(InputFieldTest, TheMouseSelects) {
    field->SetTextSilently("musculus rectus femoris");
    const auto at = [&](std::size_t character) {
        const TextCharacter& place = label->Characters()[character];
        return Vector2(label->GetNode()->PointToWorld({label->CornerOf(place) + Vector2(1, 5), 0}));
    };
    // "musculus " fills places 0 to 8, so 9 is the r of "rectus" and 15 the space behind it, which
    // stays out of the selection.
    Mouse(Kind::Press, at(9));
    Mouse(Kind::Move, at(15));
    Mouse(Kind::Release, at(15));
    EXPECT_EQ(field->Editor().SelectedText(), "rectus");
    Type("biceps");
    EXPECT_EQ(field->Text(), "musculus biceps femoris");
    Step(60, 1.0f / 60);
    Click(at(2));
    Click(at(2));
    EXPECT_EQ(field->Editor().SelectedText(), "musculus");
}

TEST_F(InputFieldTest, APressIntoAFieldThatWasPassedByTabOnlyPlacesTheCaret) {
    field->SetTextSilently("femur");
    InputField* other = MakeField();
    other->GetNode()->Translate({0, 200, 0});
    other->Focus();
    Press(Key::Tab);
    Type("the last one keeps the keys");
    Press(Key::Tab, Key::LeftShift);
    EXPECT_EQ(field->Editor().SelectedText(), "femur");
    Press(Key::Tab);
    // Arriving by Tab selected the whole text, and "!" would have replaced it. The click to the
    // right drops that selection and leaves the caret at the end.
    Click({290, 120});
    Type("!");
    EXPECT_EQ(field->Text(), "femur!");
}

TEST_F(InputFieldTest, OfATextWithoutEndOnlyThePartAroundTheCaretIsLaidOut) {
    std::string text;
    for (int word = 0; text.size() < 300'000; ++word) text += Format("Wörter {0}\n", word);
    field->SetMultiLine(true);
    field->SetTextSilently(text);
    field->Focus();
    EXPECT_LT(label->Text().size(), 10'000u);
    Type("end");
    EXPECT_EQ(field->Text(), text + "end");
    // The text has over 22,000 lines, the last ones 14 bytes long. Fewer than 10,000 bytes hold
    // some 700 of those, so going up 1000 leaves the part that was laid out first.
    for (int line = 0; line < 1000; ++line) Press(Key::Up);
    Press(Key::Home);
    Type("x");
    const std::size_t place = field->Text().find('x');
    EXPECT_EQ(std::count(field->Text().begin() + static_cast<std::ptrdiff_t>(place), field->Text().end(), '\n'), 1000);
    EXPECT_EQ(field->Text()[place - 1], '\n');
    Press(Key::Home, Key::LeftControl);
    Type("y");
    EXPECT_TRUE(field->Text().starts_with("yWörter 0"));
}

TEST_F(InputFieldTest, SeveralLinesAreMovedThroughByKeys) {
    field->SetMultiLine(true);
    field->Focus();
    Type("ab");
    Press(Key::Enter);
    Type("cd");
    EXPECT_EQ(field->Text(), "ab\ncd");
    Press(Key::Up);
    // Up keeps the column: from 5, the end of "cd", to 2, the end of "ab". The line break takes a
    // place too, so the second line starts at 3.
    EXPECT_EQ(field->Editor().Caret(), 2);
    Press(Key::Home);
    EXPECT_EQ(field->Editor().Caret(), 0);
    Press(Key::Down);
    EXPECT_EQ(field->Editor().Caret(), 3);
    Press(Key::End);
    Press(Key::Enter);
    EXPECT_EQ(field->Editor().Caret(), 6);
}

TEST_F(InputFieldTest, ACopyHasTheTextAndALabelOfItsOwn) {
    field->SetText("femur");
    auto* copy = Node::Copy(field->GetNode(), canvas)->Get<InputField>();
    copy->SetText("tibia");
    EXPECT_EQ(label->Text(), "femur");
    EXPECT_EQ(copy->TextLabel()->Text(), "tibia");
    copy->Focus();
    Type("!");
    EXPECT_EQ(copy->Text(), "tibia!");
}

TEST_F(InputFieldTest, TheLabelMayBeDestroyedWhileItIsWrittenIn) {
    field->Focus();
    Type("femur");
    label->GetNode()->Destroy();
    // Editing goes on without a label: neither the blinking nor the typing may reach for the
    // destroyed one.
    Step(3, 0.6f);  // the caret blinks
    Type("!");
    EXPECT_EQ(field->Text(), "femur!");
}
