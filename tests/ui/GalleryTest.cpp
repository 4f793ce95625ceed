// Every widget in every state, as pictures to look at: build/test/pictures/gallery*.png.
#include <gmock/gmock.h>

#include "engine/input/Input.h"
#include "engine/io/Resources.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/IconView.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "engine/ui/Scrollbar.h"
#include "support/TestPicture.h"
#include "ui/colour/ColorPicker.h"
#include "ui/colour/ColorPickerWidget.h"
#include "ui/colour/HSVColorPicker.h"
#include "ui/dialogs/ModalDialogPanel.h"
#include "ui/lists/TableView.h"
#include "ui/theme/ButtonDecorator.h"
#include "ui/theme/DecorationUISetup.h"
#include "ui/theme/ImageBackgroundColor.h"
#include "ui/theme/TextDecorator.h"

using namespace atlas;
using namespace engine;

namespace {

// Loads a scene of widgets, puts them into the states to be seen and saves a picture in each
// style. Open prepares the scene, and Show can then be called repeatedly as a test changes what is
// on view. Besides the pictures, it checks that texts fit and that widgets are large enough to
// touch.
struct GalleryTest : TestPicture {
    GalleryTest() : TestPicture(1280, 800) { LocalizationManager::SetContentProvider({}); }

    // Widgets that are named after a state take it; lists are filled.
    void Open(std::string_view scene) {
        SceneManager::Load(scene);
        // The end of a node's name decides: "Off" disables the button and "Selected" selects it.
        // All others are set too, as enabled and not selected.
        for (ButtonDecorator* button : FindAll<ButtonDecorator>(true)) {
            button->SetIsEnabled(!button->GetNode()->Name().ends_with("Off"));
            button->SetIsSelected(button->GetNode()->Name().ends_with("Selected"));
        }
        for (ColorPickerWidget* palette : FindAll<ColorPickerWidget>(true))
            palette->Setup(DecorationUISetup::Instance()->ColorPalette, 0, {});
        for (HSVColorPicker* mixer : FindAll<HSVColorPicker>(true)) mixer->Setup(Color(0.85f, 0.35f, 0.3f), {});
        for (TableView* list : FindAll<TableView>(true)) Fill(*list);
        Step(4, 0.1f);
    }
    void Fill(TableView& list);
    // In both styles.
    void Show(const std::string& name) {
        for (const std::string theme : {"light", "dark"}) {
            DecorationUISetup::Instance()->colorSetup = Resources::Load<ColorSetup>("themes/" + theme);
            // The new colours are only asked for here. The steps that follow give the widgets time
            // to take them on before the picture is saved, as "tablet-light" for instance.
            DecorationUISetup::Instance()->start = true;
            Step(4, 0.1f);
            Save(name + "-" + theme);
        }
        // Checked once, after the loop, so with the dark style still on. It also stays on for
        // whatever a test does before its next picture.
        CheckTexts();
        CheckTouchTargets();
    }
    static void CheckTexts() {
        // Expectations rather than assertions, so one run names every text that is cut off.
        for (const Label* label : FindAll<Label>())
            EXPECT_FALSE(label->IsOverflowing())
                << label->GetNode()->Path() << " does not show all of \"" << label->Text();
    }
    static void CheckTouchTargets() {
        // Both sides have to reach this, so a widget of 60 by 40 fails in spite of its width.
        constexpr float Finger = 44;
        for (const Selectable* widget : FindAll<Selectable>()) {
            if (dynamic_cast<const Scrollbar*>(widget)) continue;  // for the mouse
            const Vector2 size = widget->GetNode()->Rect()->Size();
            EXPECT_TRUE(size.x >= Finger && size.y >= Finger)
                << widget->GetNode()->Path() << " is too small for a finger";
        }
    }
};

const char* const Muscles[] = {"Musculus biceps brachii",  "Musculus brachialis",    "Musculus coracobrachialis",
                               "Musculus triceps brachii", "Musculus anconeus",      "Musculus deltoideus",
                               "Musculus supraspinatus",   "Musculus infraspinatus", "Musculus teres minor",
                               "Musculus teres major",     "Musculus subscapularis"};

}  // namespace

// Stands outside the class because it needs the names above, which are declared only after it. The
// two functions are set before the reload, which is what asks for the cells.
void GalleryTest::Fill(TableView& list) {
    list.cellCountForTableView = [](TableView&) { return 60; };
    list.willShowCellAtIndex = [](TableView&, TableViewCell& cell, int row) {
        const auto text = [&](std::string_view path) { return cell.GetNode()->Find(path)->Get<TextDecorator>(); };
        // One row is shown as chosen. The others get their colours explicitly as well, so a cell
        // that is used again for another row does not keep the highlight.
        const bool isChosen = row == 2;
        // Eleven names serve sixty rows by starting over: row 11 shows the first again, and row 59
        // the fifth, as 59 leaves 4 when divided by 11.
        text("Texts/Title")->SetText(Muscles[static_cast<std::size_t>(row) % std::size(Muscles)]);
        text("Texts/Title")
            ->SetColor(isChosen ? ThemeColor::Hierarchy_HighlightedText : ThemeColor::Hierarchy_DefaultText);
        text("Texts/Detail")->SetText("Muscle of the upper arm");
        cell.GetNode()->Find("Icon")->Get<IconView>()->SetIcon("muscular");
        cell.Get<ImageBackgroundColor>()->SetColor(isChosen ? ThemeColor::Hierarchy_HighlightedBackground
                                                            : ThemeColor::Hierarchy_DefaultBackground);
    };
    list.Reload(true, true);
}

// One scene goes through several states, each with its own pictures. What was opened for one is
// closed before the next, as it would otherwise remain in view.
TEST_F(GalleryTest, Tablet) {
    Open("gallery");
    Show("tablet");
    FindNode("Field")->Get<InputField>()->Focus();
    FindNode("Field")->Get<InputField>()->Select(0, 8);
    FindNode("Dropdown")->Get<Dropdown>()->Open();
    // The items of the opened list need these steps before one of them can be found and has its
    // place, to which the pointer is then moved.
    Step(4, 0.1f);
    Input::Feed(InputEvent::Mouse(InputEvent::Kind::Move, FindNode("Item 2")->Rect()->WorldRect().Center()));
    Show("tablet-in-use");
    FindNode("Dropdown")->Get<Dropdown>()->Close();
    FindFirst<ModalDialogPanel>()->ShowQuestion(
        "Everything returns to where it was when the program began. Your labels are kept.");
    Show("tablet-dialog");
    FindFirst<ModalDialogPanel>()->ClosePanel();
    // Shown with a colour but without an action, as nothing is picked here.
    ColorPicker::Instance()->Show(Color(0.2f, 0.55f, 0.6f), {});
    Show("tablet-colour");
}

TEST_F(GalleryTest, Phone) {
    // Replaces the size given in the constructor, and does so before the scene is loaded, so that
    // it is laid out for the tall screen from the start.
    Device::SetResolution(720, 1560, false);
    Open("gallery-phone");
    Show("phone");
    FindFirst<ModalDialogPanel>()->ShowMessage("You can place up to 30 labels. Delete one to make room for another.",
                                               "Too many labels");
    Show("phone-dialog");
    FindFirst<ModalDialogPanel>()->ClosePanel();
    // The phone scene holds more than fits into one picture, so the sheet makes way for the
    // widgets. They were already prepared by Open.
    FindNode("Sheet")->SetActive(false);
    FindNode("Widgets")->SetActive(true);
    Show("phone-settings");
}
