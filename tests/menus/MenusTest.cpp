// The menus of both layouts: what they offer when, and what they do with taps and keys.
#include "support/Menus.h"

#include "body/looks/ModelObjectMaterialSetter.h"
#include "common/LocalizationManager.h"
#include "engine/io/Settings.h"
#include "engine/io/Web.h"
#include "engine/ui/Button.h"
#include "interaction/EscapeKey.h"
#include "interaction/selection/Selector.h"
#include "state/UIStateManager.h"

using namespace atlas;

namespace {

// Plays through the menus with taps and keys and checks which entries can act, what they change in
// the state, the selection and the scene, and which panels give way to others. MenusTest runs in
// both layouts, while the other two fixtures hold what belongs to the tablet or the phone alone.
// Open starts the program, so settings and screen sizes a test depends on are set before it. The
// two functions here read the current state and selection anew at each call, so expectations see
// what the last tap has done.
const UIState& State() { return UIStateManager::Instance().CurrentState(); }
// Returns a reference to the list in use. Whoever wants to compare with an earlier selection has
// to copy it first.
const ModelObjectList& Selected() { return BodyModelManager::Instance().SelectedObjects(); }

struct MenusTest : OnBothLayouts {
    // Asks whether the button would react, not whether it can be seen. The phone keeps these
    // entries in its more menu, the tablet in the strip of commands. The entry must exist, as the
    // result of Find is used unchecked.
    static bool CanAct(std::string_view entry) {
        return NodeAt(IsPhone() ? "StripZone/More" : "Commands").Find(entry)->Get<engine::Button>()->IsInteractable();
    }
};
ON_BOTH_LAYOUTS(MenusTest);

struct TabletMenusTest : AtlasProgram {};
struct PhoneMenusTest : AtlasProgram {
    // A place on the scene without any structure: a tap here clears the selection, unless a menu
    // takes it to close itself.
    static constexpr engine::Vector2 EmptySpace{30, 1200};
};

}  // namespace

TEST_P(MenusTest, UndoAndRedoAreOfferedWhileTheyCanActAndHomeAsksFirst) {
    Open();
    if (IsPhone()) Press("Top/More");
    EXPECT_FALSE(CanAct("Undo"));
    TapStructure("sternum");
    Press("Actions/Hide");
    // A new action leaves nothing to redo. Only the undo that follows makes redo possible, and the
    // loop below repeats it until nothing is left, whatever number of steps the hiding took.
    EXPECT_FALSE(CanAct("Redo"));
    Menus::Choose("Undo");
    EXPECT_TRUE(IsShown("sternum"));
    Picture("commands");
    while (CanAct("Redo")) Menus::Choose("Redo");
    EXPECT_FALSE(IsShown("sternum"));

    Menus::Choose("Home");
    // Cancelling must leave the sternum hidden. Only the confirmed way home brings it back.
    Press("Dialog/Window/Card/Buttons/Cancel");
    EXPECT_FALSE(IsShown("sternum"));
    Menus::GoHome();
    EXPECT_TRUE(IsShown("sternum"));
}

TEST_P(MenusTest, HideAllAndShowAllTakeTurns) {
    Open();
    Menus::Choose("HideAll");
    EXPECT_FALSE(IsSeen("Tools/Labels"));
    Picture("tools");
    Menus::Choose("ShowAll");
    EXPECT_TRUE(IsSeen("Tools/Labels"));
    // The key has to do the same as the entry: ShowAll can take its turn next only if the tools
    // were hidden by it.
    Key(engine::Key::H, engine::Key::LeftAlt);
    Menus::Choose("ShowAll");
    Menus::Choose("HideAll");
    Menus::Choose("DeleteAll");
    Menus::Confirm();
    // Deleting everything also leaves the tools in sight, so that HideAll is the entry on offer
    // again.
    EXPECT_TRUE(IsSeen("Tools/Labels"));
    Menus::Choose("HideAll");
}

TEST_P(MenusTest, TapsAddToTheSelectionExactlyWhileItsPanelIsOpen) {
    Open();
    // Checks the panel and the selector together, since taps would add to the selection without a
    // panel, or replace it beside one, if the two went apart.
    const auto expectMode = [](bool isOn) {
        Settle();
        EXPECT_EQ(State().IsMultiSelectPanelOpened(), isOn);
        EXPECT_EQ(BodyModelManager::Instance().GetSelector()->IsMultiSelectionAllowed(), isOn);
    };
    Menus::Choose("Multiple");
    expectMode(true);
    UIStateManager::Instance().ClickedOnAboutButton();
    expectMode(false);
    // The first call opens another page over the panel and suspends the mode, the second closes it
    // and has to bring the mode back.
    UIStateManager::Instance().ClickedOnAboutButton();
    expectMode(true);
    EXPECT_EQ(State().IsSelectedPanelOpened(), !IsPhone());
    TapStructure("sternum");
    Press("Actions/Colour");
    expectMode(false);
}

TEST_P(MenusTest, SpeakAllLanguages) {
    Open();
    // The two layouts spread the same commands over different menus, so the list of nodes to look
    // through differs.
    const auto menus =
        IsPhone() ? std::vector{"Menu", "StripZone/More"} : std::vector{"Menu", "ToolsMenu", "More", "ToolActions"};
    for (const char* menu : menus) NoTextIsCut(Find(menu));
}

TEST_F(TabletMenusTest, OnlyAdministratorsSeeTheirButtonAndNobodyTheUpdate) {
    Open();
    EXPECT_FALSE(IsSeen("Menu/Admin/Settings"));
    Restart();
    BecomeAdministrator();
    // With a source of content set, the update could be offered. The tablet must still not show
    // it, not even to an administrator.
    engine::Settings::SetText("ContentBackend", "https://example.org/");
    Open();
    EXPECT_TRUE(IsSeen("Menu/Admin/Settings"));
    Picture("start");
    Press("Menu/More");
    EXPECT_FALSE(IsSeen("More/Entries/Row/Update"));
    Picture("more");
}

// Each new entry makes it longer: on an upright tablet it scrolls instead of sliding under the commands.
TEST_F(TabletMenusTest, TheMoreMenuLeadsBackHoweverManyEntriesItHas) {
    constexpr int Russian = 8;
    engine::Settings::SetText("ContactEmail", "makers@example.org");
    engine::Settings::SetText("Link_TabreloAnatomy", "https://example.org");
    engine::Device::SetResolution(800, 1280, false);
    Open();
    LocalizationManager::Instance().SetCurrentLanguage(Russian);
    // Books serves as the sample entry: its parent is the row to be lengthened, and copies of it
    // are added there.
    engine::Node* row = NodeAt("More").FindDeep("Books")->Parent();
    // Hidden or not, it would count among the children, and the check of the last entry needs one
    // that can be seen.
    row->Find("Update")->Destroy();  // which is never shown
    // The copies stay from round to round, so the menu has 0, then 1, then 6 additional entries.
    for (const int more : {0, 1, 5}) {
        for (int i = 0; i < more; ++i) engine::Node::Copy(row->Find("Books"), row)->SetName("Entry");
        const engine::Node* last = row->Child(row->ChildCount() - 1);
        Press("Menu/More");
        Picture("more-" + std::to_string(row->ChildCount()));
        const engine::Rect menu = NodeAt("More").Rect()->WorldRect();
        // The menu must keep a gap of at least 8 to the right edge of the commands, however long
        // it has become.
        EXPECT_GE(menu.Min().x, NodeAt("Commands").Rect()->WorldRect().Max().x + 8);
        EXPECT_EQ(Obstacle(*row->Child(0)), "") << "it begins anew each time";
        // The last entry may be out of sight at first, but must be free once scrolled to. The next
        // round then finds the list at its beginning again.
        Menus::ScrollTo(*last);
        EXPECT_EQ(Obstacle(*last), "");
        Press("More/Back");
    }
}

TEST_F(TabletMenusTest, KeysOpenTheToolsOnlyFromTheirMenus) {
    Open();
    Press("Menu/More");
    Key(engine::Key::L);
    // With the more menu in front the key does nothing. After the way back it opens the labels,
    // and P must not replace them with the pen until they are closed.
    EXPECT_FALSE(State().IsLabelsPanelOpened());
    Press("More/Back");
    Key(engine::Key::L);
    Key(engine::Key::P);
    EXPECT_TRUE(State().IsLabelsPanelOpened());
    UIStateManager::Instance().ClickedOnLabelToolsPanelClicked();
    Settle();
    Key(engine::Key::P);
    EXPECT_TRUE(State().IsPaintPanelOpened());
}

TEST_F(TabletMenusTest, KeysLeaveACoveredSceneAlone) {
    Open();
    for (const char* cover : {"Home", "Language"}) {
        Menus::Choose(cover);
        // Escape comes last, so that the other three keys meet the cover while it is still there.
        for (const auto key : {engine::Key::Minus, engine::Key::Digit3, engine::Key::L, engine::Key::Escape}) Key(key);
        EXPECT_FALSE(State().IsLabelsPanelOpened()) << cover;
        EXPECT_THAT(TextOf("Layers"), testing::HasSubstr("4/4")) << cover;
    }
}

TEST_F(TabletMenusTest, F1OnlyOpensTheShortcuts) {
    Open();
    Key(engine::Key::F1);
    // The second press must not close the panel again. Escape does that, and so does opening
    // another page.
    Key(engine::Key::F1);
    EXPECT_TRUE(IsSeen("Shortcuts"));
    NoTextIsCut(Find("Shortcuts"));
    Picture("shortcuts");
    EXPECT_FALSE(IsSeen("Shortcuts/Card/Pivot"));
    Key(engine::Key::Escape);
    EXPECT_FALSE(IsSeen("Shortcuts"));
    Key(engine::Key::F1);
    UIStateManager::Instance().ClickedOnAboutButton();
    EXPECT_FALSE(IsSeen("Shortcuts"));
}

TEST_F(TabletMenusTest, TheStatusStripTellsTheLastHoverModeForAWhile) {
    Open();
    EXPECT_FALSE(IsSeen("Status/Message")) << "nobody has changed it";
    Key(engine::Key::Space);
    // Pressed twice in a row, so that the message must tell the second mode, not the first. After
    // 0.5 and another 3 seconds it is still there.
    Key(engine::Key::Space);
    Step(5, 0.1f);
    Picture("status");
    Step(30, 0.1f);
    EXPECT_EQ(TextOf("Status/Message/Text"), "Highlight off");
    // The upper edge lies 16 below that of the screen, which is 800 high: 784.
    EXPECT_EQ(NodeAt("Status/Message").Rect()->WorldRect().Max().y, 800 - 16);

    Menus::Choose("Learning");
    Step(25, 0.1f);
    // The learning panel moves the strip's right edge in. Another 2.5 seconds later the message
    // has run out.
    EXPECT_EQ(NodeAt("Status").Rect()->OffsetMax().x, -40);
    EXPECT_FALSE(IsSeen("Status/Message"));
}

TEST_F(TabletMenusTest, AnUndoLeavesAnIsolationAndTheNextOneGoesOn) {
    Open();
    TapStructure("sternum");
    TapStructure("femur");
    const ModelObjectPtr femur = Structure("femur"), sternum = Structure("sternum");
    Press("Actions/Isolate");
    // The first undo only leaves the isolation and keeps the femur. The second goes on in the
    // history to the sternum, chosen before it.
    for (const ModelObjectPtr& selected : {femur, sternum}) {
        Menus::Choose("Undo");
        EXPECT_FALSE(IsSeen("Isolation"));
        EXPECT_EQ(Selected(), ModelObjectList{selected});
    }
}

TEST_F(TabletMenusTest, AMessageThatThePenHasInterruptedDoesNotStay) {
    Open();
    Key(engine::Key::Space);
    ASSERT_TRUE(IsSeen("Status/Message"));
    // The pen takes the place of the strip while the message is still running, and Escape leaves
    // the pen. Seven seconds later the message must be gone, although its time was interrupted.
    Key(engine::Key::P);
    Key(engine::Key::Escape);
    Step(70, 0.1f);
    EXPECT_FALSE(IsSeen("Status/Message"));
}

TEST_F(TabletMenusTest, EscapeGoesToTheFrontMostPanelThatIsShown) {
    Open();
    std::vector<std::string> closed;
    for (const char* panel : {"Menu", "Commands", "Commands/Home", "ToolsMenu"})
        HandleEscape(NodeAt(panel).Rect(), [&, panel] {
            // The name is captured by value, as the loop variable is gone by the time the handler
            // runs. Each handler hides its panel, so that the next press finds the one behind it.
            closed.push_back(panel);
            NodeAt(panel).SetActive(false);
        });
    for (int i = 0; i < 4; ++i) Key(engine::Key::Escape);
    // The button goes before the commands that contain it, and those before the menu. Four presses
    // close three panels: the tools menu is not shown, so its handler is passed over.
    EXPECT_THAT(closed, testing::ElementsAre("Commands/Home", "Commands", "Menu"));
}

TEST_F(PhoneMenusTest, ATapOnTheSceneClosesAMenuAndLeavesTheSelection) {
    Open(true);
    TapStructure("sternum");
    // A copy, as Selected() would follow the changes it is to be compared with.
    const ModelObjectList sternum = Selected();
    for (const engine::Vector2 place : {EmptySpace, *PlaceOf("mandibula")}) {
        Press("Top/Menu");
        Tap(place);
        EXPECT_FALSE(IsSeen("Menu"));
        EXPECT_EQ(Selected(), sternum);
    }
    Press("Top/Menu");
    const engine::Vector2 grip = MiddleOf("Menu/Card/Grip");
    // Smaller y is further down, so the grip is pulled 300 towards the lower edge.
    Drag(grip, grip - engine::Vector2(0, 300));
    Settle();
    EXPECT_FALSE(IsSeen("Menu")) << "it is pulled down";
    Press("Top/More");
    TapStructure("mandibula");
    EXPECT_NE(Selected(), sternum) << "the more menu leaves taps on the body alone";
    // The first tap on nothing only closes the menu and keeps the selection. The second one, with
    // no menu open, clears it.
    Tap(EmptySpace);
    EXPECT_FALSE(IsSeen("StripZone/More"));
    EXPECT_EQ(Selected().size(), 1u);
    Tap(EmptySpace);
    EXPECT_TRUE(Selected().empty());
}

TEST_F(PhoneMenusTest, UndoStaysUnderTheFingerWhenTheSelectionComesAndGoes) {
    Open(true);
    TapStructure("femur");
    Press("Selected/Close");
    Press("Top/More");
    const engine::Rect place = NodeAt("StripZone/More/Undo").Rect()->WorldRect();
    // Closing the selection and choosing the femur are the two steps to take back, so one
    // structure is selected after the first undo and none after the second. The button may not
    // move in between, or the second tap would miss it.
    for (const std::size_t selected : {1, 0}) {
        Press("StripZone/More/Undo");
        EXPECT_EQ(Selected().size(), selected);
        EXPECT_EQ(NodeAt("StripZone/More/Undo").Rect()->WorldRect(), place);
    }
}

TEST_F(PhoneMenusTest, NewContentCostsNoWorkWithoutAQuestion) {
    engine::Settings::SetText("ContentBackend", "https://example.org/");
    int downloads = 0;
    // Stands in for the network and counts what is asked for. The answer is empty, which leads to
    // the error announced below.
    engine::WebRequest::AnswerWith([&](std::string_view) {
        ++downloads;
        return engine::WebRequest::Answer{};
    });
    ExpectError("no response headers");
    Open(true);
    const ModelObjectPtr femur = Structure("femur");
    // The colour stands for the user's work. It must survive the question and a Cancel, and go
    // only after Confirm, together with the single download.
    femur->SetColorizedColor(ModelObjectMaterialSetter::Instance(), {1, 0, 0});
    for (const char* answer : {"Cancel", "Confirm"}) {
        Menus::Choose("Update");
        EXPECT_TRUE(femur->IsColorized());
        EXPECT_EQ(downloads, 0);
        Press(std::string("Dialog/Window/Card/Buttons/") + answer);
    }
    EXPECT_FALSE(femur->IsColorized());
    EXPECT_EQ(downloads, 1);
}

TEST_F(PhoneMenusTest, AnIsolationKeepsTheToolsShut) {
    engine::Settings::SetText("ContentBackend", "https://example.org/");
    Open(true);
    TapStructure("sternum");
    Press("Actions/Isolate");
    Press("Top/Menu");
    Picture("menu-isolated");
    EXPECT_TRUE(NodeAt("Menu").FindDeep("Update")->ActiveSelf());
    for (const char* entry : {"Labels", "Pen", "Image", "Share", "Learning"}) {
        auto& button = *NodeAt("Menu").FindDeep(entry)->Get<engine::Button>();
        EXPECT_FALSE(button.IsInteractable()) << entry;
        // Raises the event past the button's own lock, so the handler behind it has to refuse as
        // well. The menu remaining open shows that nothing was started.
        button.OnClick.Raise();
        EXPECT_TRUE(State().IsMainMenuOpened()) << entry;
    }
    Menus::Choose("Styles");
    EXPECT_TRUE(State().IsStylesPanelOpened());
    Press("StyleTool/Header/Done");
    Menus::Choose("SaveView");
    EXPECT_TRUE(IsSeen("EPosters/Editor")) << "it can be saved as it is";
}

TEST_F(PhoneMenusTest, AnOpenMenuFollowsTheEndOfAnIsolation) {
    Open(true);
    TapStructure("sternum");
    Press("Actions/Isolate");
    Press("Top/Menu");
    // The first press ends the isolation under the open menu, whose entries must react without
    // being opened anew. The spacer stays, as the sternum is still selected, and goes with the
    // second press, which clears the selection.
    Press("Selected/Close");
    for (const char* entry : {"Labels", "Pen", "Image", "Share", "Learning", "SaveView"})
        EXPECT_TRUE(NodeAt("Menu").FindDeep(entry)->Get<engine::Button>()->IsInteractable()) << entry;
    const engine::Node* roomForStrip = NodeAt("Menu").FindDeep("Spacer");
    EXPECT_TRUE(roomForStrip->ActiveSelf());
    Press("Selected/Close");
    EXPECT_FALSE(roomForStrip->ActiveSelf());
}
