// What panels show for a while leaves the user's own scene as it was.
#include "admin/RenderingBenchmark.h"
#include "annotation/labels/LabelManager.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/looks/Sight.h"
#include "browsing/hierarchy/HierarchyController.h"
#include "engine/ui/Toggle.h"
#include "support/AreaPages.h"
#include "support/UserScene.h"

using namespace atlas;
using testing::IsEmpty;
using enum InfoPanelContentType;

namespace {

struct UserSceneTest : WithUserScene {};
ON_BOTH_LAYOUTS(UserSceneTest);

// Each case is one row: the words shown when an expectation fails, the structure tapped before the
// scene is recorded, and what then passes over it. The last is a plain function pointer, so the
// lambdas in the table can't capture anything and use only static helpers.
struct Passing {
    const char* what;
    const char* structure;
    void (*happens)();
};

struct Steps : UserSceneTest {
    static inline const Passing Cases[] = {
        {"a chapter in which another structure was tapped", "a. subclavia",
         [] {
             // The tap falls within the chapter, after the scene was recorded with the a.
             // subclavia tapped. Neither leaving the chapter nor the Undo and Redo after it may
             // put the m. scalenus anterior in its place.
             Learn();
             Tap("m. scalenus anterior");
             EndLearning();
             Undo();
             Redo();
         }},
        {"a part, then an isolation", "gaster",
         [] {
             ShowCardia();
             // Isolate works as a switch: the first call enters the isolation and the second
             // leaves it. The loop in the test expects that no isolation is left at the end of a
             // case.
             Isolate();
             Isolate();
         }},
        {"a part, then its structure hidden and back", "gaster",
         [] {
             ShowCardia();
             Press(&SelectPanelController::OnHideClick);
             Undo();
         }},
        {"a fade undone in an isolation", "femur",
         [] {
             Press(&SelectPanelController::OnFadeOthersClick);
             Isolate();
             Undo();  // which only leaves the isolation
             Undo();
         }},
        {"a fade redone after an isolation and undone in another", "femur",
         [] {
             Press(&SelectPanelController::OnFadeOthersClick);
             Undo();
             // Undo has taken the fade back, so a step lies ahead when the isolation begins. The
             // Redo inside it may not fade anything yet; the one after leaving does. In the second
             // isolation the first Undo only leaves, and the second takes the fade back.
             Isolate();
             Redo();  // which waits
             Isolate();
             Redo();
             Isolate();
             Undo();
             Undo();
         }},
        {"the selection of the hidden skin undone in a chapter that has nothing about it", "femur",
         [] {
             // This tap comes after the record with the femur and adds a step of its own. No
             // EndLearning follows, so the single Undo pressed within the chapter has to bring
             // back the scene with the femur.
             Tap("cutis");
             Learn();
             Undo();
         }},
        {"a selection of several undone in an isolation", "femur",
         [] {
             Isolate();
             const ModelObjectList several{Structure("femur"), Structure("patella"), Structure("tibia")};
             // The selection is made as a recorded action within the isolation, so the next Undo
             // takes back this step and not the isolation itself. That is why one more Isolate is
             // needed to leave.
             BodySceneActionController::Instance().MakeAction(SceneAction::Select, several, true);
             Undo();
             Isolate();
         }},
        {"all parts of the body, then an isolation", "body main",
         [] {
             PressTab("GeneralGroup");
             Isolate();
             Isolate();
         }},
    };
};

// Runs all cases in one opened scene. The record is taken after the tap, so the selection belongs
// to what has to come back. Going Home after each case keeps its leftovers out of the next, and
// nothing may be covered any more at that point.
TEST_P(UserSceneTest, ComesBackFromWhateverPassesOverIt) {
    Open();
    for (const auto& [what, structure, happens] : Steps::Cases) {
        Tap(structure);
        const UserScene::Entries before = UserScene::Now();
        happens();
        EXPECT_FALSE(BodyModelManager::Instance().IsIsolationMode()) << what;
        EXPECT_THAT(UserScene::Difference(before, UserScene::Now()), IsEmpty()) << what;
        SceneCommands::ResetAllEnvironment();
        Settle();
        EXPECT_THAT(UserScene::Covered(), IsEmpty()) << what;
    }
}

// Restarts the program while a part, an isolation, a chapter or the benchmark stands before the
// scene. What was stored has to be the scene from before that view, not what the view showed.
TEST_P(UserSceneTest, IsStoredWhateverStandsBeforeIt) {
    constexpr std::pair<const char*, void (*)()> Views[] = {
        {"gaster", &ShowCardia},
        {"femur", &Isolate},
        {"humerus", &Learn},
        {"tibia",
         [] {
             if (auto* benchmark = engine::FindFirst<RenderingBenchmark>(true)) benchmark->StartRendering(false);
             Step(3, 0.1f);
         }},
    };
    for (const auto& [structure, show] : Views) {
        if (IsPhone() && std::string_view(structure) == "tibia") continue;  // only tablets have the benchmark
        Open();
        Tap(structure);
        UserScene::Entries before = UserScene::Now();
        // The tapped structure is not expected to be selected after the restart, so its entry is
        // taken out before the scenes are compared.
        before.erase("selected");
        show();
        // Makes sure that the view really stands before the scene when the program restarts.
        // Otherwise the comparison below could pass without having tested anything.
        EXPECT_THAT(UserScene::Covered(), testing::Not(IsEmpty())) << structure;
        Restart();
        Open();
        EXPECT_THAT(UserScene::Difference(before, UserScene::Now()), IsEmpty()) << structure;
        // The second restart ends this pass, so that the next one begins with its own Open, as the
        // first did.
        Restart();
    }
}

// --- what lasts goes by what the user has done ---

struct Lasting : UserSceneTest {
    // Finds a row by its original English name, whatever the table shows. The name must be that of
    // a row, since the search ends only at a match.
    static int RowOf(GroupTableViewController& table, std::string_view name) {
        int index = 0;
        while (table.ModelHelper().RowAt(index).Content()->OriginalEnglish() != name) ++index;
        return index;
    }
    // Reads the toggle in the row's cell and asks for the opposite, as a press by the user would.
    // Repeated calls therefore colour and clear in turn.
    static void ColourWithRow(std::string_view name) {
        auto& table = *Panel().NodeOfPage(DigestiveGroup)->Get<GroupTableViewController>();
        const int index = RowOf(table, name);
        const auto& cell = dynamic_cast<ContentCellView&>(*table.GetTableView().GetTableViewCell(index));
        table.SwitchModelColor(!cell.SelectionToggle->IsOn(), index);
        Settle();
    }
    static void Press(void (SelectPanelController::*command)()) { UserSceneTest::Press(command); }
    static void TapAndFadeOthers(std::string_view id) {
        Tap(id);
        Press(&SelectPanelController::OnFadeOthersClick);
    }
    // Counts over the whole body model, so a test can tell that all others came back and not just
    // the few it names.
    static std::size_t CountFaded() {
        return static_cast<std::size_t>(
            std::ranges::count_if(BodyModelManager::Instance().GetBodyModel().ModelObjects,
                                  [](const auto& entry) { return entry.second->IsFaded(); }));
    }
    static void Paint(std::string_view id) {
        Structure(id)->SetColorizedColor(ModelObjectMaterialSetter::Instance(), engine::Color(1, 0, 0));
    }
    static std::ptrdiff_t Steps() { return std::ssize(BodySceneActionController::Instance().HistoryActions()); }

    static void ALabelOutlivesPages() {
        LabelManager::Instance().CreateWithModelObject(Structure("femur"), {});
        Tap("gaster");
        ShowCardia();
        EXPECT_EQ(LabelManager::Instance().LabelCount(), 1);
        // Phones get a null pointer here and skip this half. Elsewhere the label must also live on
        // while the benchmark is rendering, not only beside the page of a part.
        if (auto* benchmark = IsPhone() ? nullptr : engine::FindFirst<RenderingBenchmark>(true)) {
            OpenPage(Brief);
            benchmark->StartRendering(false);
            Step(3, 0.1f);
            EXPECT_EQ(LabelManager::Instance().LabelCount(), 1);
        }
    }
    static void ACoveredColourIsNoMissingOne() {
        Paint("ventriculus dexter");
        Tap("ventriculus sinister");
        OpenPage(ArterialGroup);
        auto& table = *Panel().NodeOfPage(ArterialGroup)->Get<GroupTableViewController>();
        // Counted after the paint and the opening of the page, so only what the row itself adds to
        // the history is compared. A second new entry would mean that the choice had recorded more
        // than itself.
        const std::ptrdiff_t steps = Steps();
        table.DidSelectRow(RowOf(table, "Sternocostal surface of the heart"), true);
        Settle();
        EXPECT_EQ(Structure("ventriculus dexter")->ColorizedColor(), engine::Color(1, 0, 0));
        EXPECT_EQ(Steps(), steps + 1);  // the choice alone
    }
    static void ARowColoursWhatShowsAPart() {
        Tap("gaster");
        ShowCardia();
        // The rows alternate, so the expected values do too: coloured, cleared, coloured. Both the
        // structure's own state and the look that Sight gives are checked, because a part is being
        // shown and the two could differ.
        for (const bool isColoured : {true, false, true}) {
            ColourWithRow("Stomach");
            EXPECT_EQ(Structure("gaster")->IsColorized(), isColoured);
            EXPECT_EQ(Sight::LookOf(*Structure("gaster")).IsColorized(), isColoured);
        }
    }
    // A second press on fading others brings them back. If the press for the femur were still
    // remembered after Home, the one for the humerus could do that instead of fading. The femur
    // must therefore be faded at the end, along with the tibia, which was faded by itself.
    static void OthersAreForgottenWithHome() {
        TapAndFadeOthers("femur");
        SceneCommands::ResetAllEnvironment();
        Settle();
        Tap("tibia");
        Press(&SelectPanelController::OnFadeClick);
        TapAndFadeOthers("humerus");
        EXPECT_TRUE(Structure("tibia")->IsFaded());
        EXPECT_TRUE(Structure("femur")->IsFaded());
    }
    // Follows the number of faded structures through a restart. With n faded by the femur, the
    // press for the tibia gives 0, the next gives n again, and the press for the femur gives 0. So
    // the command brings others back even when a different structure had faded them. It is not
    // static, so the table below reaches it through a lambda.
    void OthersAreKnownAfterARestart() {
        TapAndFadeOthers("femur");
        const std::size_t others = CountFaded();
        Restart();
        Open();
        TapAndFadeOthers("tibia");
        EXPECT_EQ(CountFaded(), 0U);
        TapAndFadeOthers("tibia");
        EXPECT_EQ(CountFaded(), others);
        TapAndFadeOthers("femur");
        EXPECT_EQ(CountFaded(), 0U);
    }
    static void GhostsWearTheirOwnMaterial() {
        TapAndFadeOthers("femur");
        // Keeps the materials of a faded bone as they are outside the isolation. The same ones
        // must be on it within the isolation under another tab.
        const engine::MaterialList ghost = Structure("tibia")->GetRenderer()->SharedMaterials();
        PressTab("SkeletalIO");
        Isolate();
        EXPECT_EQ(Structure("tibia")->GetRenderer()->SharedMaterials(), ghost);
    }
    static void TheSwitchTellsWhatIsMarked() {
        Tap("femur");
        Isolate();
        const auto& highlight = *NodeAt("Isolation/Highlight").Get<engine::Toggle>();
        AtlasProgram::Press("Isolation/Highlight");
        UIStateManager::Instance().ChangeGlobalSearchOpened(true);
        Settle();
        UIStateManager::Instance().ChangeGlobalSearchOpened(false);
        Settle();
        // Compared with the selection rather than with a fixed value: what matters is that switch
        // and mark still agree after the search was opened and closed over the isolation.
        EXPECT_EQ(highlight.IsOn(), Structure("femur")->IsSelected());
        AtlasProgram::Press("Isolation/Highlight");
        EXPECT_FALSE(Structure("femur")->IsSelected());
    }
};

ON_BOTH_LAYOUTS(Lasting);

// The cases share one opened scene and are parted by going Home. The trace names the case, since
// the expectations inside the functions don't. The table holds std::function because one entry
// captures the fixture, which a plain function pointer can't.
TEST_P(Lasting, GoesByWhatTheUserHasDone) {
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"a label", &ALabelOutlivesPages},
        {"a covered colour", &ACoveredColourIsNoMissingOne},
        {"a colour by a row", &ARowColoursWhatShowsAPart},
        {"others before Home", &OthersAreForgottenWithHome},
        {"others before a restart", [this] { OthersAreKnownAfterARestart(); }},
        {"ghosts", &GhostsWearTheirOwnMaterial},
        {"the switch of an isolation", &TheSwitchTellsWhatIsMarked},
    };
    Open();
    for (const auto& [what, happens] : cases) {
        SCOPED_TRACE(what);
        happens();
        SceneCommands::ResetAllEnvironment();
        Settle();
    }
}

// --- pages that live through what the user does ---

struct AttachmentsInUseTest : WithAreaPages {
    static void HighlightAndBack() {
        if (IsPhone()) return;  // the switch is not beside the page
        // Two presses cancel each other, so whatever differs afterwards was lost on the way.
        for (int press = 0; press < 2; ++press) Press("Isolation/Highlight");
    }
    static void ColourAndUndo() {
        const ModelObjectPtr bone = Structure("scapula");
        const auto data = std::make_shared<SceneActionData>();
        // Each list has one colour for the one bone in the action. Undo goes by the previous
        // colour, and with NullColor there the bone must count as not colourized again.
        data->previous.color = {NullColor};
        data->current.color = {engine::Color(1, 0, 0)};
        BodySceneActionController::Instance().MakeAction(SceneAction::Colorize, {bone}, true, nullptr, data);
        Settle();
        EXPECT_TRUE(bone->IsColorized());
        SceneCommands::DoUndo();
        Settle();
        EXPECT_FALSE(bone->IsColorized());
    }
};
ON_BOTH_LAYOUTS(AttachmentsInUseTest);

TEST_P(AttachmentsInUseTest, KeepTheirPageTheirAreaAndTheFadedMuscle) {
    Open();
    OpenAttachments("m. biceps brachii");
    HighlightAndBack();
    EXPECT_EQ(Sight::LookOf(*Structure("m. biceps brachii")).type, SelectionType::Fade);
    EXPECT_EQ(Structure("radius")->SpecialType(), SpecialSelection::InsertionOrigin);
    EndIsolation();

    OpenAttachments("scapula");
    const Part area = Table().Parts().front();
    PressRow(area);
    // Each change ends where it began, so the page has to be the same and the chosen area still
    // chosen after both of them.
    for (void (*change)() : {&HighlightAndBack, &ColourAndUndo}) {
        change();
        EXPECT_EQ(Panel().CurrentInfoType(), IO);
        EXPECT_EQ(ChosenOn("scapula"), area);
    }
}

// Phones have no tools beside a page.
TEST_P(AttachmentsInUseTest, AreStillReadAfterAToolInTheirPlace) {
    if (IsPhone()) return;
    Open();
    // Checks both halves of each use: the tool must take the place of the selection panel, and
    // Escape must bring it back. Without the first check, a tool that never opened would pass.
    const auto useTools = [](std::initializer_list<const char*> tools) {
        for (const char* tool : tools) {
            Press(tool);
            EXPECT_FALSE(IsSeen("Selected"));
            Key(engine::Key::Escape);
            EXPECT_TRUE(IsSeen("Selected"));
        }
    };
    for (const char* id : {"scapula", "m. biceps brachii"}) {
        OpenAttachments(id);
        const Part area = Table().Parts().back();
        PressRow(area);
        useTools({"Isolation/Brush", "Commands/Search"});
        EXPECT_EQ(Panel().CurrentInfoType(), IO) << id;
        EXPECT_EQ(IOController::GetSelectedPart(), area) << id;
        EndIsolation();
    }
    OpenParts("scapula", "Surfaces");
    // A copy of the whole list, taken before the tools are used, so that the comparison is not
    // between the table and itself.
    const std::vector<Part> surfaces = Table().Parts();
    useTools({"Isolation/Brush", "Commands/Search"});
    EXPECT_EQ(Table().Parts(), surfaces);
    EndIsolation();
    Choose("femur");
    OpenPage(Hierarchy);
    // The isolation has ended by now, so only the search is tried here and not the brush, which is
    // one of the isolation's buttons.
    useTools({"Commands/Search"});
    EXPECT_EQ(Panel().CurrentInfoType(), Hierarchy);
}

TEST_P(UserSceneTest, WhatIsHiddenStaysSoWhenAFadeIsUndone) {
    Open();
    const ModelObjectPtr hidden = Structure("tibia");
    hidden->SetColorizedColor(ModelObjectMaterialSetter::Instance(), engine::Color(1, 0, 0));
    Tap("tibia");
    Press(&SelectPanelController::OnHideClick);
    Tap("femur");
    UIStateManager::Instance().ClickedOnColorize();
    Settle();
    // The button for clearing everything may be tucked behind the settings, which then have to be
    // opened first.
    if (!IsSeen("Colour/Clear/All")) AtlasProgram::Press("Colour/Head/Settings");
    AtlasProgram::Press("Colour/Clear/All");
    AtlasProgram::Press("Colour/Head/Done");
    // Recorded with the tibia already hidden and its colour cleared, so that only the fade and its
    // Undo can make a difference. Undo must neither show the tibia nor give it its red back.
    const UserScene::Entries before = UserScene::Now();
    Press(&SelectPanelController::OnFadeOthersClick);
    Undo();
    EXPECT_THAT(UserScene::Difference(before, UserScene::Now()), IsEmpty());
}

TEST_P(UserSceneTest, HomeEndsTheHistoryAndTakesThePaintAway) {
    Open();
    Tap("femur");
    // Gives the history a step that could be undone. If Home kept it, the Undo below would change
    // the scene and the last comparison would fail.
    Press(&SelectPanelController::OnHideClick);
    Structure("tibia")->SetPaint3dMaterial(ModelObjectMaterialSetter::Instance(),
                                           std::make_shared<engine::Material>("Unlit"));
    SceneCommands::ResetAllEnvironment();
    Settle();
    EXPECT_FALSE(Structure("tibia")->Has3dPaint());
    const UserScene::Entries home = UserScene::Now();
    Undo();
    EXPECT_THAT(UserScene::Difference(home, UserScene::Now()), IsEmpty());
}

// The tibia is faded by itself before the others are faded or hidden. The second press, made after
// a restart, must bring back only what the first one changed, so the tibia stays faded. The femur
// is tapped again because it was selected when the scene was recorded.
TEST_P(UserSceneTest, TheSecondPressOfOthersLeavesWhatWasFadedBeforeAlsoAfterARestart) {
    using Command = void (SelectPanelController::*)();
    for (const Command others :
         {&SelectPanelController::OnFadeOthersClick, &SelectPanelController::OnHideAllOthersClick}) {
        Open();
        Tap("tibia");
        Press(&SelectPanelController::OnFadeClick);
        Tap("femur");
        const UserScene::Entries before = UserScene::Now();
        Press(others);
        Restart();
        Open();
        Tap("femur");
        Press(others);
        EXPECT_THAT(UserScene::Difference(before, UserScene::Now()), IsEmpty());
        SceneCommands::ResetAllEnvironment();
        Restart();
    }
}

TEST_P(UserSceneTest, AGroupSurvivesUndoAndRedo) {
    Open();
    Tap("femur");
    OpenPage(Hierarchy);
    const auto& page = Panel().NodeOfPage(Hierarchy)->Get<HierarchyController>();
    page->DidSelectRow(1);
    Settle();
    const ModelObjectList group = BodyModelManager::Instance().SelectedObjects();
    const std::string name = TextOf("Selected/Names/Title");
    // Both checks make sure that the row really chose a group with a name of its own. With the
    // femur alone, the loop below would prove little.
    EXPECT_GT(group.size(), 1U);
    EXPECT_NE(name, Structure("femur")->DecoratedName());
    Press(&SelectPanelController::OnFadeOthersClick);
    for (void (*step)() : {&Undo, &Redo, &Undo}) {
        step();
        EXPECT_EQ(BodyModelManager::Instance().SelectedObjects(), group);
        EXPECT_EQ(TextOf("Selected/Names/Title"), name);
        EXPECT_EQ(Panel().CurrentInfoType(), Hierarchy);
    }
}

TEST_P(UserSceneTest, UndoGivesBackColoursAndHuesUntilAnEPosterOpens) {
    Open();
    BodyModelManager::Instance().GetSelector()->DoSelect({Structure("femur"), Structure("tibia")});
    UIStateManager::Instance().ClickedOnColorize();
    Settle();
    const auto press = [](const std::string& button) {
        if (!IsSeen(button)) AtlasProgram::Press("Colour/Head/Settings");
        AtlasProgram::Press(button);
    };
    press("Colour/Palette/Colours/Swatch_10");
    press("Colour/Hues/Large");
    // Coloured outside the selection, so that clearing all touches three structures while clearing
    // the selected ones touches two.
    Structure("humerus")->SetColorizedColor(ModelObjectMaterialSetter::Instance(), engine::Color(1, 0, 0));
    const UserScene::Entries before = UserScene::Now();
    constexpr std::pair<const char*, std::size_t> ChangedBy[] = {{"Colour/Palette/Colours/Swatch_3", 2},
                                                                 {"Colour/Hues/Small", 2},
                                                                 {"Colour/Clear/One", 2},
                                                                 {"Colour/Clear/All", 3}};
    for (const auto& [button, count] : ChangedBy) {
        press(button);
        EXPECT_THAT(UserScene::Difference(before, UserScene::Now()), testing::SizeIs(count)) << button;
        const UserScene::Entries changed = UserScene::Now();
        Undo();
        Redo();
        EXPECT_THAT(UserScene::Difference(changed, UserScene::Now()), IsEmpty()) << button;
        // Every pass ends undone, so the same record serves as the starting point for each button.
        Undo();
        EXPECT_THAT(UserScene::Difference(before, UserScene::Now()), IsEmpty()) << button;
    }

    const BodySceneActionController& actions = BodySceneActionController::Instance();
    // The last Undo leaves a step ahead, and the choices of colour and hue before the loop leave
    // some behind. Loading the bookmark thus has to drop both kinds: the list becomes empty and
    // the index goes to -1.
    EXPECT_TRUE(actions.HistoryActionIndex() >= 0 &&
                actions.HistoryActionIndex() + 1 < std::ssize(actions.HistoryActions()));
    SceneCommands::LoadFromBookmark(
        BookmarkFactory::CreateBookmarkOfWhatLasts(BodyModelManager::Instance().GetBodyModel()));
    Settle();
    EXPECT_THAT(actions.HistoryActions(), IsEmpty());
    EXPECT_EQ(actions.HistoryActionIndex(), -1);
}

}  // namespace
