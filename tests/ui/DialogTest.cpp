// Messages one after the other, and colours that are picked.
#include <gmock/gmock.h>

#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "support/TestInterface.h"
#include "ui/colour/ColorPicker.h"
#include "ui/colour/ColorPickerWidget.h"
#include "ui/colour/HSVColorPicker.h"
#include "ui/dialogs/ModalDialogPanel.h"

using namespace atlas;
using namespace engine;
using testing::ElementsAre;

namespace {

// Gives dialogs and palettes actions that only write down that they were called, so a test can
// check which ones ran, how often and in what order. Each test has its own fixture and so begins
// with an empty list.
struct DialogTest : TestInterface {
    // Nothing is noted until the returned function is called. It holds a copy of the text but
    // points to the fixture, so it must not outlive the test.
    std::function<void()> Note(std::string text) {
        return [this, text] { notes.push_back(text); };
    }
    std::vector<std::string> notes;
};

}  // namespace

TEST_F(DialogTest, EachMessageHasItsOwnButtonsAndLeavesNothingToTheNext) {
    Load(R"(<node name="Dialog" use="dialog/message"/>)");
    ModalDialogPanel* dialog = ModalDialogPanel::Instance();
    const Node* window = FindNode("Window");
    const auto isOpen = [&] { return window->ActiveInHierarchy(); };
    // Press and release each get a step of their own, so the dialog sees the key go down and come
    // up again before the next press.
    const auto pressEnter = [] {
        Input::Feed(InputEvent::KeyDown(Key::Enter));
        Step();
        Input::Feed(InputEvent::KeyUp(Key::Enter));
        Step();
    };

    // The second message is shown from within the action of the first, while that one is still
    // being answered. Closing the dialog after the action would lose it.
    dialog->ShowQuestion("Delete?", Note("deleted"), [&] {
        Note("kept")();
        dialog->ShowMessage("Nothing was deleted", "Kept", Note("read"));
    });
    Step();
    pressEnter();
    EXPECT_TRUE(isOpen()) << "a question wants a choice";
    Click("Cancel");
    EXPECT_TRUE(isOpen()) << "the action has shown the next message";
    EXPECT_EQ(FindNode("Message")->Get<Label>()->Text(), "Nothing was deleted");
    EXPECT_FALSE(FindNode("Cancel")->ActiveSelf());
    pressEnter();
    EXPECT_FALSE(isOpen());
    // "deleted" is missing, so Enter did not answer the question, and "read" stands there once, so
    // the second message had its own action.
    EXPECT_THAT(notes, ElementsAre("kept", "read"));

    dialog->ShowWaitingDialog("Wait");
    EXPECT_FALSE(FindNode("Confirm")->ActiveSelf());
    dialog->ClosePanel();
    // Comes right after a dialog without a Confirm button, which therefore has to be shown again.
    // The unchanged notes prove that the action of the earlier message was not kept for it.
    ModalDialogManager::ShowFeatureNotImplemented();
    Step();
    Click("Confirm");
    EXPECT_FALSE(isOpen());
    EXPECT_THAT(notes, ElementsAre("kept", "read"));
}

TEST_F(DialogTest, ColoursArePickedFromAPalette) {
    Load(R"(<node name="Palette" use="colour/palette" anchor="center"/>)");
    auto* palette = FindFirst<ColorPickerWidget>();
    std::vector<Color> picked;
    palette->Setup(
        {Black, White}, 0, [&](Color color) { picked.push_back(color); }, Note("cleared"));
    // This second call brings other colours and no actions, yet the clicks below expect the
    // colours and actions of the first: swatch 1 is still White, and "cleared" is still noted.
    palette->Setup({Clear}, 0, {});
    Step();
    Click("Swatch_1");
    EXPECT_EQ(palette->SelectedColorIndex(), 1);
    Click("Clear");
    EXPECT_THAT(picked, ElementsAre(White));
    EXPECT_THAT(notes, ElementsAre("cleared"));
}

TEST_F(DialogTest, AMixedColourIsPickedWhenTheUserLetsGo) {
    Load(R"(<node name="Mixer" use="colour/hsv" anchor="center"/>)");
    auto* mixer = FindFirst<HSVColorPicker>();
    std::vector<Color> picked;
    // ToHSV gives the hue as a part of a full turn; times 360 it can be compared with the slider.
    const auto hueOf = [](Color color) {
        float h, s, v;
        color.ToHSV(h, s, v);
        return h * 360;
    };
    const auto* hue = FindNode("Hue")->Get<Slider>();
    // Green, at 120 degrees, is expected at 119, and red, at 0, at 359. Grey has no hue and is
    // expected where red is.
    for (const auto& [color, value] :
         {std::pair{Color(1, 0, 0), 359}, {Color(0, 1, 0), 119}, {Color(0.5f, 0.5f, 0.5f), 359}}) {
        mixer->Setup(color, [&](Color now) { picked.push_back(now); });
        EXPECT_EQ(hue->Value(), value);
    }
    // Setting up moves the slider but must not count as a pick.
    EXPECT_THAT(picked, ElementsAre());
    mixer->Setup(Color(0, 1, 0, 0.5f), [&](Color now) { picked.push_back(now); });

    // The slider is pressed in its middle and drawn 60 to the right. The move alone reports
    // nothing; letting go reports exactly one colour.
    const Vector2 middle = FindNode("Hue")->Rect()->WorldRect().Center();
    Mouse(Kind::Press, middle);
    Mouse(Kind::Move, middle + Vector2(60, 0));
    EXPECT_THAT(picked, ElementsAre());
    Mouse(Kind::Release, middle + Vector2(60, 0));
    ASSERT_EQ(picked.size(), 1u);
    EXPECT_NEAR(hueOf(picked[0]), hue->Value(), 1);
    EXPECT_GT(hueOf(picked[0]), 200);
    // The mixer has no say in the transparency here, so the half from Setup must come back
    // unchanged.
    EXPECT_EQ(picked[0].a, 0.5f);

    const float chosen = hue->Value();
    FindNode("Lightness")->Get<Slider>()->SetValue(0);
    // At lightness 0 the colour is black, from which no hue can be read back. Handing it in again
    // must therefore leave the slider where the user put it.
    mixer->Setup(mixer->Color(), nullptr);  // as who shows what was picked
    EXPECT_EQ(hue->Value(), chosen) << "black has no hue of its own";
}
