/*
 * Takes scenes through saving, listing, editing, opening and restarting, and checks what comes
 * back. The ePoster tests work the menus, gallery and editor, or call EPosterWork and
 * SceneCommands directly, and look at the store, the files and the body. The autosave tests read
 * and write the autosave file around pauses and restarts; what they put there for the next start
 * must be written after Restart and before Open. The tests act on the program's singletons and its
 * data folder, so most actions are followed by Settle or Step before a result is read.
 */
#include <gmock/gmock.h>

#include "annotation/lines/HelpLines.h"
#include "annotation/pictures/InsertImageView.h"
#include "body/looks/ShaderManager.h"
#include "body/model/BodyModelManager.h"
#include "bookmarks/ArrangedScene.h"
#include "bookmarks/editing/KeptSight.h"
#include "bookmarks/store/AutoSaveController.h"
#include "bookmarks/store/BookmarkFactory.h"
#include "bookmarks/store/FolderStructure.h"
#include "bookmarks/store/KeptScenes.h"
#include "bookmarks/work/EPosterWork.h"
#include "engine/base/Async.h"
#include "engine/io/Desktop.h"
#include "engine/render/Texture.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "interaction/SceneCommands.h"
#include "interaction/camera/Sheet.h"
#include "interaction/isolation/HideToolsIsolation.h"
#include "interaction/selection/BodySceneActionController.h"
#include "interaction/selection/Selector.h"
#include "interaction/touch/TouchInterface.h"
#include "shell/Program.h"
#include "state/UIStateManager.h"
#include "ui/theme/ButtonDecorator.h"

using namespace atlas;
using namespace engine;
using namespace testing;

namespace {

// Adds a comparable text of the scene to the arranged one. The error is expected in the
// constructor, and so for each test of this fixture.
struct EPosterTest : ArrangedScene {
    EPosterTest() { ExpectError("preview bookmark with does not exist"); }  // nothing is drawn here

    // What is stored of the scene, and what is drawn of it.
    static std::string Scene() {
        Bookmark scene = Snapshot();
        // Two snapshots of one scene may differ in their date, which would spoil the comparison.
        scene.date.reset();
        for (Bookmark::BodySystemLayerState& layers : scene.bodySystemLayerStates)
            layers.needsRefreshing = false;  // follows from the others
        // A line break after a closing brace lets a failed comparison point at the part that
        // differs.
        std::string text = Replace(ToBookmarkJson(scene), "},", "}\n");
        // Equal stored states do not prove an equal picture, so the ids of the body parts that are
        // active in the tree are compared as well.
        for (const auto& [id, object] : BodyModelManager::Instance().GetBodyModel().ModelObjects)
            if (object->IsFinalBodyObject() && object->SceneNode()->ActiveInHierarchy()) text += "\n" + id;
        return text;
    }
};
ON_BOTH_LAYOUTS(EPosterTest);

}  // namespace

// Brings the same scene back in three ways: by the button on the selected cell, by two presses on
// the cell, and by a restart.
TEST_P(EPosterTest, ASavedSceneComesBackFromTheGalleryAndAtTheNextStart) {
    Open();
    Arrange();
    const std::string scene = Scene();
    Picture("eposter-scene");
    Menus::Choose("SaveView");
    Settle();
    Press(Editor("Cancel"));
    EXPECT_FALSE(IsSeen("EPosters/Gallery")) << "it came from the scene";
    Menus::Choose("SaveView");
    Settle();
    ASSERT_EQ(CanvasGroup::AlphaAbove(Editor("Save")), 1) << "also when the screen could not be read";
    EXPECT_FALSE(IsUsable(Editor("Save"))) << "it has no name";
    Enter(Field("Name"), "Thigh");
    Picture("eposter-editor");
    Press(Editor("Save"));
    EXPECT_THAT(Listed(), ElementsAre("Thigh"));
    Press(Head("Back"));

    Menus::GoHome();
    // Going home must really change the scene, or the comparison after opening would hold even if
    // nothing were loaded.
    ASSERT_NE(Scene(), scene);
    Menus::Choose("EPosters");
    Press(Cell("Thigh"));
    Picture("eposter-own");
    Press(Cell("Thigh")->Find("Selected/Open"));
    EXPECT_FALSE(IsSeen("EPosters/Gallery"));
    EXPECT_EQ(Scene(), scene);

    Menus::GoHome();
    Menus::Choose("EPosters");
    // The centre is kept as a plain point, since the cell itself may change or go after the first
    // press.
    const Vector2 middle = Cell("Thigh")->Rect()->WorldRect().Center();
    // A mouse click and a touch at the same point together open the poster, as two clicks would.
    Click(middle);
    Tap(middle);
    EXPECT_FALSE(IsSeen("EPosters/Gallery"));
    EXPECT_EQ(Scene(), scene);

    // No poster is opened after this restart, so the scene has to come back by itself.
    Restart();
    Open();
    EXPECT_EQ(Scene(), scene);
    Picture("eposter-next-start");
}

// Compares a poster of what is on the screen with a snapshot of what is to last: with hidden tools
// the first has to keep them hidden, in an isolation it has to show the isolated part alone.
TEST_P(EPosterTest, OpensAsItWasSeenAndNotAsItWillBeAtTheNextStart) {
    Open();
    Arrange();
    // Saves through the editor and returns a copy of the last user bookmark, which relies on new
    // ones being added at the end. The copy stays as it is when the store changes later.
    const auto save = [](const char* name) {
        Menus::Choose("SaveView");
        Settle();
        Enter(Field("Name"), name);
        Press(Editor("Save"));
        Press(Head("Back"));
        return std::make_shared<Bookmark>(*Store().GetUserBookmarks().back());
    };
    HideToolsIsolation::Instance()->HideTools();
    const BookmarkPtr quiz = save("Quiz");
    EXPECT_THAT(quiz->labelStates, IsEmpty()) << "a program that knows nothing of hidden ones would show them";
    // The tools are shown again before the poster is loaded, so that the hidden labels and images
    // checked below can come from the poster alone.
    HideToolsIsolation::Instance()->ShowTools();
    SceneCommands::LoadFromBookmark(*quiz);
    Settle();
    EXPECT_FALSE(IsSeen("Tools/Labels"));
    EXPECT_FALSE(IsSeen("Tools/Images"));
    HideToolsIsolation::Instance()->ShowTools();
    EXPECT_EQ(LabelManager::Instance().LabelCount(), 1) << "the answer is still there";

    if (!IsPhone()) return;  // tablets save nothing in an isolation
    BodyModelManager::Instance().GetSelector()->DoSelect({Structure("patella")});
    BodySceneActionController::Instance().MakeAction(SceneAction::Isolate, {Structure("patella")}, true);
    Settle();
    // Both are taken while the isolation lasts. Seen holds the patella alone, Snapshot holds the
    // body around it, femur included.
    const Bookmark alone = Seen(), lasting = Snapshot();
    BodyModelManager::Instance().DoDeisolate();
    SceneCommands::LoadFromBookmark(alone);
    Settle();
    EXPECT_TRUE(IsShown("patella"));
    EXPECT_FALSE(IsShown("femur"));
    SceneCommands::LoadFromBookmark(lasting);
    Settle();
    EXPECT_TRUE(IsShown("femur"));
}

// The snapshot is taken before the regions are opened, so loading it has to take their patches
// away again.
TEST_P(EPosterTest, OpeningOneLeavesTheBodyRegions) {
    Open();
    const Bookmark scene = Snapshot();
    UIStateManager& states = UIStateManager::Instance();
    // The change calls are chained, and their result is handed over as one new panel state:
    // regions chosen and panel open.
    states.ChangeBodySystemPanelState(states.CurrentState()
                                          .GetBodySystemPanelState()
                                          .ChangeCurrentBodySystem(BodySystemsType::Regions)
                                          .ChangeExpandedState(OpenStateEnum::Opened));
    Settle();
    const auto arePatchesShown = [] {
        return !BodyModelManager::Instance()
                    .GetBodySystemVisibilityState()
                    ->GetVisibleLevels(BodySystemsType::Regions)
                    .empty();
    };
    // Without patches at this point the last check would prove nothing.
    ASSERT_TRUE(arePatchesShown());
    SceneCommands::LoadFromBookmark(scene);
    Settle();
    // Ten more steps run after Settle, so that patches which came back late would be noticed too.
    Step(10, 0.1f);
    EXPECT_FALSE(arePatchesShown());
}

// The panel state alone would not prove that the mode has ended. Two taps do: after femur and
// sternum, single selection leaves just the sternum, while multiple selection would hold both.
TEST_P(EPosterTest, OpeningOneEndsTheMultipleSelection) {
    Open();
    const Bookmark scene = Snapshot();
    Menus::Choose("Multiple");
    SceneCommands::LoadFromBookmark(scene);
    Settle();
    EXPECT_FALSE(UIStateManager::Instance().CurrentState().IsMultiSelectPanelOpened());
    TapStructure("femur");
    TapStructure("sternum");
    EXPECT_THAT(BodyModelManager::Instance().SelectedObjects(), ElementsAre(Structure("sternum")));
}

// Walks through contents that do or do not call for a question before a poster replaces the scene.
// The order matters, because each step starts from the scene and the saved posters that the
// earlier ones left.
TEST_P(EPosterTest, WhatNoEPosterHasIsNotReplacedWithoutAQuestion) {
    Open();
    const auto poster = std::make_shared<Bookmark>(Snapshot());
    // Returns whether the question appeared. Where it did not, the poster has already replaced the
    // scene, so the next step has to create its content anew. Where it did, the dialog is still
    // open and must be confirmed or escaped.
    const auto open = [&] {
        EPosterWork::OpenAfterAsking(poster);
        Settle();
        return IsSeen("Dialog/Window");
    };
    EXPECT_FALSE(open());
    LabelManager::Instance().Create({.text = "a caption"});
    // With the caption saved in some other poster nothing would be lost, so the next attempt asks
    // nothing.
    EPosterWork::Save(std::make_shared<Bookmark>(Snapshot()), {}, nullptr);
    Settle();
    EXPECT_FALSE(open());
    // The same text in another size counts as a different label, so the saved caption does not
    // cover it.
    LabelManager::Instance().Create({.text = "a caption", .labelSize = LabelSize::Large});
    EXPECT_TRUE(open()) << "only its text is in that ePoster";
    Menus::Confirm();
    Settle();
    LabelManager::Instance().Create({.text = "my note"});
    EXPECT_TRUE(open());
    // While the question is open the scene is untouched and still has its one label. Confirming
    // replaces it, and the count falls to 0.
    EXPECT_EQ(LabelManager::Instance().LabelCount(), 1);
    EXPECT_THAT(TextOf("Dialog/Window/Card/Message"), HasSubstr("open this ePoster"));
    Menus::Confirm();
    Settle();
    EXPECT_EQ(LabelManager::Instance().LabelCount(), 0);

    const auto addPicture = [] { InsertImageManager::Instance()->Create({.image = Image(3, 2, {200, 80, 60, 255})}); };
    InsertImageManager::Instance()->Create({});
    EXPECT_FALSE(open()) << "an empty frame";
    addPicture();
    EXPECT_TRUE(open());
    // Escape refuses the opening, so the picture is still there for the snapshot that follows.
    Key(Key::Escape);
    EXPECT_EQ(InsertImageManager::Instance()->ImageCount(), 1);
    const auto kept = std::make_shared<Bookmark>(Snapshot());
    EPosterWork::Save(kept, {}, nullptr);
    Settle();
    EXPECT_FALSE(open()) << "it is saved";
    EPosterWork::Open(kept);
    Settle();
    EXPECT_EQ(InsertImageManager::Instance()->ImageCount(), 1);
    EXPECT_FALSE(open()) << "it came from there";
    // The attempt before this asked nothing and so replaced the scene; the kept poster is opened
    // again to have its picture back.
    EPosterWork::Open(kept);
    Settle();
    // Now the scene has two equal pictures and the saved poster has one. Equal contents are
    // therefore counted, not just looked up, and the second one calls for a question.
    addPicture();
    EXPECT_TRUE(open()) << "one like it";
    Menus::Confirm();
    Settle();

    const ModelObjectPtr femur = Structure("femur");
    femur->SetColorizedColor(ModelObjectMaterialSetter::Instance(), {0.9f, 0.1f, 0.3f, 1});
    EXPECT_TRUE(open()) << "a colour";
    // Refusing keeps the colour on the femur, so that the next snapshot can save it.
    Key(Key::Escape);
    EPosterWork::Save(std::make_shared<Bookmark>(Snapshot()), {}, nullptr);
    Settle();
    EXPECT_FALSE(open()) << "it is saved, too";

    // A canvas without a colour stands against one filled with an opaque colour. The material is
    // set anew for the second, because the attempt in between has replaced the scene.
    const auto canvas = std::make_shared<Texture>(Image(4, 4));
    femur->SetPaint3dMaterial(ModelObjectMaterialSetter::Instance(),
                              ShaderManager::Instance().Get3DPaintMaterial(*femur, canvas));
    EXPECT_FALSE(open()) << "nothing is painted yet";
    femur->SetPaint3dMaterial(
        ModelObjectMaterialSetter::Instance(),
        ShaderManager::Instance().Get3DPaintMaterial(*femur, std::make_shared<Texture>(Image(4, 4, {9, 9, 9, 255}))));
    EXPECT_TRUE(open());
}

// The comparison with saved posters has to work on a scene that was itself read back from disk,
// with its label and its picture.
TEST_P(EPosterTest, ASavedSceneIsReplacedWithoutAQuestionAlsoAfterARestart) {
    // Tries to open a ready-made poster and tells whether a question came. If none came, the scene
    // has been replaced by that poster.
    const auto asks = [] {
        EPosterWork::OpenAfterAsking(Store().GetPredefinedBookmarks().front());
        Settle();
        return IsSeen("Dialog/Window");
    };
    // Starts from a reset scene, so the posters made here differ in the colour of their picture
    // and not in leftovers of the one before.
    const auto savePicture = [](engine::Color32 color) {
        SceneCommands::ResetAllEnvironment();
        LabelManager::Instance().CreateWithModelObject(Structure("femur"), {});
        InsertImageManager::Instance()->Create({.image = Image(3, 2, color)});
        Settle();
        EPosterWork::Save(std::make_shared<Bookmark>(Snapshot()), {}, nullptr);
        Settle();
    };
    Open();
    savePicture({9, 9, 9, 255});
    // The second poster is the one that matches the scene at the restart. The first is alike but
    // for its picture, so a comparison that skips the picture's content could take the wrong one.
    savePicture({200, 80, 60, 255});
    Restart();
    Open();
    ASSERT_EQ(InsertImageManager::Instance()->ImageCount(), 1);
    // Turning the model changes the view but adds nothing that could be lost, so it must not lead
    // to a question.
    TouchInterface::Instance()->RotateModel({30, 0});
    Settle();
    EXPECT_FALSE(asks());

    savePicture({9, 9, 9, 255});
    // Three posters are stored by now: dark, red, dark. Taking away the last and the first leaves
    // the red one, while the scene still shows a dark picture that no poster holds.
    Store().Delete(Store().GetUserBookmarks().back());
    Store().Delete(Store().GetUserBookmarks().front());
    Restart();
    Open();
    EXPECT_TRUE(asks()) << "only another picture is kept in its place";
}

// KeptSight takes paint and help lines out of sight for as long as it lives, and its end has to
// bring both back.
TEST_P(EPosterTest, ItsPreviewShowsNothingThatIsNotKept) {
    Open();
    const ModelObjectPtr femur = Structure("femur");
    const auto paint =
        ShaderManager::Instance().Get3DPaintMaterial(*femur, std::make_shared<Texture>(Image(4, 4, {9, 9, 9, 255})));
    femur->SetPaint3dMaterial(ModelObjectMaterialSetter::Instance(), paint);
    HelpLines::Instance()->SetIsActive(true);
    // The help lines need a step to appear, and the assertion after it makes sure that there is
    // something to hide.
    Step();
    ASSERT_TRUE(IsSeen("Tools/HelpLines/Superior"));
    {
        // The block sets its lifetime. After it the very same paint material must be back on the
        // femur, which is why pointers are compared and not just the presence of paint.
        const KeptSight kept(NodeAt("Tools"));
        Step();
        EXPECT_FALSE(femur->Has3dPaint());
        EXPECT_FALSE(IsSeen("Tools/HelpLines/Superior"));
    }
    Step();
    EXPECT_EQ(femur->Paint3dMaterial(), paint);
    EXPECT_TRUE(IsSeen("Tools/HelpLines/Superior"));
}

// Follows one poster through renaming, a new folder, a refused identifier, a failed save, a
// repeated one and its deletion, reading the file itself to see what was really stored.
TEST_P(EPosterTest, TheEditorKeepsWhatWasTypedUntilItIsSaved) {
    Bookmark taken = Named("Other"), mine = Named("Mine");
    taken.customID = "A-1";
    mine.customID = "A-2";
    // The dropdown shows option 0 for language 12, yet a save that changes just the name must
    // leave 12 in the file, together with the long description and the folder ID from elsewhere.
    mine.language = 12;
    mine.description = std::string(5000, 'x');
    mine.folderID = "a colleague's";
    Put("1.bookmarkx", taken);
    Put("2.bookmarkx", mine);
    Open();
    Menus::Choose("EPosters");
    // Nothing is selected yet, so there is nothing to edit.
    EXPECT_FALSE(IsUsable(Head("Edit")));
    Press(Cell("Mine"));
    Press(Head("Edit"));
    const std::string whole = Field("Description")->Get<InputField>()->Text();
    EXPECT_EQ(whole, mine.description);
    EXPECT_EQ(Field("Language")->Get<Dropdown>()->Value(), 0);
    EXPECT_FALSE(Field("Collection")->ActiveSelf());
    NoTextIsCut(Editor("Head"));
    Enter(Field("Name"), "  ");
    EXPECT_FALSE(IsUsable(Editor("Save"))) << "blanks alone are no title";
    Enter(Field("Name"), "My own");
    Press(Editor("Save"));
    const Bookmark renamed = FromBookmarkJson(Files::ReadText(UserFolder() / "2.bookmarkx"));
    mine.name = "My own";
    mine.fileName = "2.bookmarkx";
    EXPECT_EQ(ToBookmarkJson(renamed), ToBookmarkJson(mine)) << "all else stays as it came";
    Press(Cell("My own"));
    Press(Head("Edit"));
    // Folder names that differ just in case count as one, so the second press adds nothing and one
    // folder remains.
    for (const char* folder : {"Exam", "EXAM"}) {
        Field("NewFolder/Name")->Get<InputField>()->SetText(folder);
        Field("NewFolder/Add")->Get<Button>()->Click();
    }
    ASSERT_THAT(UserFolders(), SizeIs(1));

    // This name is typed once and must outlast the refused cancelling, the taken identifier and
    // the failed save, until the last save writes it.
    Enter(Field("Name"), "Renamed");
    Press(Editor("Cancel"));
    EXPECT_TRUE(IsSeen("Dialog/Window")) << "it asks before it drops that";
    Key(Key::Escape);
    Enter(Field("Id"), "A-1");
    EXPECT_FALSE(IsUsable(Editor("Save")));
    EXPECT_EQ(Field("IdCaption")->Get<Label>()->Text(), "Identifier: already taken");
    // A-2 is the poster's own identifier, so having it in the store already is no clash.
    Enter(Field("Id"), "A-2");
    ExpectError("could not be saved");
    {
        // The disk is full just within this block, so the later save can succeed.
        const FullDisk full(300);
        Editor("Save")->Get<Button>()->Click();
    }
    Settle();
    EXPECT_THAT(TextOf("Dialog/Window/Card/Message"), HasSubstr("could not be saved"));
    // After the failure the list still shows the old name; the change may not appear before it is
    // stored.
    EXPECT_THAT(Listed(), Contains("My own"));
    Menus::Confirm();
    // Nothing is typed again before this second attempt, so the stored name proves that the editor
    // has kept its fields.
    Press(Editor("Save"));
    const Bookmark stored = FromBookmarkJson(Files::ReadText(UserFolder() / "2.bookmarkx"));
    EXPECT_EQ(stored.name, "Renamed");
    EXPECT_EQ(stored.description, mine.description);
    EXPECT_EQ(stored.folderID, UserFolders().front().ID);

    Press(Cell("Renamed"));
    Press(Head("Delete"));
    Menus::Confirm();
    EXPECT_THAT(Listed(), ElementsAre("Other"));
    EXPECT_THAT(FilesIn(UserFolder()), ElementsAre("1.bookmarkx"));
}

// Fills the editor without touching a field, then sends Escape to whatever is in front: a
// question, an open dropdown, and the question before a deletion.
TEST_P(EPosterTest, TheEditorIsFilledByKeysAndEscapeClosesOnlyWhatLiesInFront) {
    Open();
    Menus::Choose("EPosters");
    for (const char* text : {"some", "thing else"}) {
        Press(Head("Search"));
        Type(text);
        Key(Key::Enter);
    }
    EXPECT_EQ(Head("Field")->Get<InputField>()->Text(), "thing else") << "in place of the first";
    Press(Head("New"));
    // New leaves the keyboard in the first field, and each Tab moves on: the three texts land in
    // name, description and identifier, and the next stop is the name of a new folder.
    for (const char* text : {"Knee", "From behind", "K-1"}) {
        Type(text);
        Key(Key::Tab);
    }
    Type("Exam");  // and nothing that would confirm it
    Key(Key::Tab);
    // Tab has nowhere to go from the last field, so the letter is added to what is there and Exam
    // becomes Exams.
    Type("s");  // it was the last field
    Key(Key::Escape);
    EXPECT_TRUE(IsSeen("Dialog/Window")) << "it asks before it drops all that";
    // The first Escape brought the question, this one closes the question and leaves the editor
    // with its texts.
    Key(Key::Escape);
    EXPECT_FALSE(IsSeen("Dialog/Window"));
    Field("Language")->Get<Dropdown>()->Open();
    Key(Key::Escape);
    EXPECT_FALSE(Dropdown::Opened());
    // The folder's Add button was never pressed; saving has to create the typed folder and put the
    // poster into it.
    Press(Editor("Save"));
    // The matcher needs its namespace here, because the fixture has a Field of its own that finds
    // nodes.
    ASSERT_THAT(UserFolders(), ElementsAre(testing::Field(&BookmarkStructureFolder::Name, "Exams")));
    const Bookmark& saved = *Grid().Bookmarks().at(0);
    EXPECT_THAT((std::array{saved.name, saved.description, saved.customID, saved.folderID}),
                ElementsAre("Knee", "From behind", "K-1", UserFolders().front().ID));

    Press(Cell("Knee"));
    Press(Head("Delete"));
    Key(Key::Escape);
    EXPECT_FALSE(IsSeen("Dialog/Window"));
    EXPECT_TRUE(IsSeen("EPosters/Gallery"));
    EXPECT_THAT(Listed(), ElementsAre("Knee"));
}

// Knee is no favourite, so the filter empties the list. The button's mark, the summary and the
// text in the empty list must then give the reason.
TEST_P(EPosterTest, TheGalleryTellsWhatItsFiltersKeepFromTheList) {
    Saved(Named("Knee"));
    Open();
    Menus::Choose("EPosters");
    const auto isMarked = [] { return Head("Filter")->Get<ButtonDecorator>()->IsSelected(); };
    EXPECT_FALSE(isMarked());
    Press(Head("Filter"));
    Press(Filter("Favorites"));
    Press("EPosters/Filters/Card/Header/Close");
    EXPECT_THAT(Listed(), IsEmpty());
    EXPECT_TRUE(isMarked());
    EXPECT_THAT(TextOf("EPosters/Gallery/Page/Body/Summary/Filter"), HasSubstr("Only favourites"));
    EXPECT_THAT(TextOf("EPosters/Gallery/Page/Body/Empty/Text"), HasSubstr("Only favourites"));
    Picture("eposters-only-favourites");
}

TEST_P(EPosterTest, WhatIsDeletedIsSeenAndNamedBefore) {
    // One Thigh among 59 Knees makes the list longer than its view, so the card can be scrolled
    // out of sight.
    for (int i = 0; i < 60; ++i) Saved(Named(i == 0 ? "Thigh" : "Knee"));
    Open();
    Menus::Choose("EPosters");
    auto& list = *Grid().Get<ScrollView>();
    // The list is left at position 1 in the first round and at 0 in the second, so Delete has to
    // bring the card into view wherever the list was.
    for (const float end : {0.0f, 1.0f}) {  // it is the last one
        list.SetVerticalPosition(0);
        Settle();
        Grid().Select(*std::ranges::find(Grid().Bookmarks(), "Thigh", [](const auto& it) { return *it->name; }));
        list.SetVerticalPosition(1 - end);
        Settle();
        Press(Head("Delete"));
        EXPECT_THAT(TextOf("Dialog/Window/Card/Message"), HasSubstr("Thigh"));
        // With its lowest and highest corner inside the viewport the whole card is visible, not
        // just a part of it.
        const Rect view = list.Viewport()->WorldRect(), card = Cell("Thigh")->Rect()->WorldRect();
        EXPECT_TRUE(view.Contains(card.Min()) && view.Contains(card.Max()));
        Picture("eposter-delete");
        Key(Key::Escape);
    }
    // The poster is still selected after Escape, so Delete works at once and 59 of the 60 remain.
    Press(Head("Delete"));
    Menus::Confirm();
    EXPECT_THAT(Listed(), AllOf(SizeIs(59), Each("Knee")));
}

// The first press ends the typing, and so brings other ePosters to where it was.
TEST_P(EPosterTest, ADoubleClickOpensNoneThatCameUnderIt) {
    const auto save = [](const char* name, const char* description) {
        Bookmark poster = Named(name);
        poster.description = description;
        Saved(std::move(poster));
    };
    save("Hand", "Bones");
    save("Hand", "Muscles");
    save("Eye", "Muscles");
    Open();
    Menus::Choose("EPosters");
    // Keeps the place of the first cell as a point before the search, because another poster may
    // lie there afterwards.
    const Vector2 place = Grid().GetNode()->GetAllBelow<EPosterCell>().front()->GetNode()->Rect()->WorldRect().Center();
    Press(NodeAt("EPosters/Gallery").FindDeep("Search")->Find("Text"));
    // No Enter follows, so the search is still being typed when the first click comes.
    Type("muscles");
    for (int i = 0; i < 2; ++i) Click(place);
    Settle();
    // Both posters described with Muscles are found although the word was typed in small letters.
    // The gallery stays open and nothing is selected, so neither click reached a poster.
    EXPECT_THAT(Listed(), ElementsAre("Hand", "Eye"));
    EXPECT_TRUE(IsSeen("EPosters/Gallery"));
    EXPECT_FALSE(Grid().Selected());
}

TEST_P(EPosterTest, AnAdministratorEditsAReadyMadeOneForThisRunButCannotDeleteIt) {
    // The role is set before the program opens, and the rest of the test depends on it.
    BecomeAdministrator();
    Open();
    Menus::Choose("EPosters");
    const std::string first = Listed().front();
    Press(Cell(first));
    WaitForPreviews();
    Picture("eposter-gallery");
    EXPECT_FALSE(IsUsable(Head("Delete")));
    Press(Head("Edit"));
    EXPECT_FALSE(Editor("Delete")->ActiveSelf());
    EXPECT_EQ(TextOf("EPosters/Editor/View/Page/Note"), "Changes last only until you quit.");
    EXPECT_THAT(TextOf("EPosters/Editor/Head/Title"), HasSubstr("Edit"));
    Enter(Field("Name"), "Renamed");
    Press(Editor("Save"));
    EXPECT_EQ(Listed().front(), "Renamed");
    // The new name is in the list but no file was written, which is what the note in the editor
    // announces.
    EXPECT_THAT(FilesIn(UserFolder()), IsEmpty());
    if (IsPhone()) return;

    // Answers the desktop's question for a place with a folder of the test. It must be set before
    // Export is pressed.
    Desktop::SetStand(Desktop::Stand{.answer = [&](std::string_view) { return DataFolder() / "out"; }});
    Press(Head("Export"));
    const std::vector<Path> exported = Files::List(DataFolder() / "out");
    ASSERT_THAT(exported, SizeIs(1));
    EXPECT_THAT(TextOf("Dialog/Window/Card/Message"), HasSubstr(exported.front().filename().string()));
}

// Compares the autosave file as raw text, so even a rewrite with other wording would show.
struct AutosaveTest : AtlasProgram {
    static std::string Stored() { return Files::ReadText(AutoSaveController::File()); }
    static Bookmark Snapshot() { return EPosterTest::Snapshot(); }
};

TEST_F(AutosaveTest, IsWrittenAtEveryPauseButNeverBeforeTheStoredOneIsApplied) {
    // This text cannot be read as a scene. It serves as a marker: if it is still there after the
    // first pause, nothing was written too early.
    Files::Write(AutoSaveController::File(), "no scene");
    ExpectError("couldn't deseriliaze saved data:");
    GlobalState::SetIsFirstTimeRun(false);  // or the language panel covers the body
    GlobalState::SetIsFirstTimeVersionRun(false);
    // The program is begun by hand instead of with Open, so that the pause can come as soon as the
    // controller exists and before the stored scene is applied.
    Program::Begin(false);
    while (!FindFirst<AutoSaveController>()) Background::FinishAll(), Step();
    Application::SetPaused(true);
    EXPECT_EQ(Stored(), "no scene");

    Settle();
    TapStructure("femur");
    Application::SetPaused(false);
    const Bookmark stored = BookmarkFactory::Load(AutoSaveController::File()).value().scene;
    EXPECT_THAT(stored.bodySystemLayerStates, SizeIs(18));
    // The femur was tapped just before, yet no structure may be stored as selected.
    EXPECT_THAT(stored.objectStates,
                Each(Field(&Bookmark::ModelObjectState::selectionType, Ne(SelectionType::Selected))));

    const std::string before = Stored();
    // Gives the next pause a changed scene to write, so that an unchanged file afterwards is due
    // to the failed write.
    BodyModelManager::Instance().BodyModelNode()->Rotate({0, 25, 0});
    ExpectError("cannot be kept");
    {
        const FullDisk full(1000);
        Application::SetPaused(true);
    }
    // Has to come before Restart: the turned body is still open, and the file is expected to stay
    // as it was.
    AutoSaveController::KeepStoredScene();
    Restart();
    EXPECT_EQ(Stored(), before);
}

// Pauses and restarts in the middle of an isolation. What returns must be the scene before it,
// with its camera, its lens shift and the tibia still hidden.
TEST_F(AutosaveTest, HoldsTheSceneAroundAnIsolation) {
    Open();
    Structure("tibia")->SetSelectionType(ModelObjectMaterialSetter::Instance(), SelectionType::Hide);
    TapStructure("femur");
    Sheet::SetLensShift({0.2f, 0});
    // Taken before isolating, because the isolation may move the camera.
    const Vector3 camera = GlobalState::GetMainCameraPosition();
    Press("Actions/Isolate");
    ASSERT_FALSE(IsShown("os frontale"));
    Application::SetPaused(true);
    const Bookmark stored = BookmarkFactory::Load(AutoSaveController::File()).value().scene;
    EXPECT_LT(glm::distance(stored.cameraPosition->GetVector3(), camera), 0.01f);
    Restart();
    Open();
    EXPECT_TRUE(IsShown("os frontale"));
    EXPECT_FALSE(IsShown("tibia"));
    EXPECT_LT(glm::distance(GlobalState::GetMainCameraPosition(), camera), 0.01f);
    EXPECT_TRUE(engine::Same(Sheet::LensShift(), {0.2f, 0}));
}

// The open page must not take the place of the chosen system in what is stored.
TEST_F(AutosaveTest, HoldsTheChosenSystemWhileAPageIsOpen) {
    Open();
    SceneCommands::TurnCardTo(BodySystemsType::Muscular);
    UIStateManager::Instance().ClickedOnBookmarksButton();
    Application::SetPaused(true);
    Restart();
    Open();
    EXPECT_EQ(SceneCommands::SystemOfCard(), BodySystemsType::Muscular);
}

TEST_F(AutosaveTest, WhatThisBodyLacksIsPassedOver) {
    Open();
    Bookmark foreign = Snapshot();
    // The running program is ended first, or its own scene could overwrite the file written below.
    Restart();
    foreign.arrangement.reset();
    foreign.cameraPosition = Vector3(std::nanf(""), 0, 0);
    foreign.cameraRotation = SomaQuaternion();
    // This rotation has length 5; the body must end up with one of length 1, or it would be scaled
    // or distorted.
    foreign.bodyRotation = Quaternion(5, 0, 0, 0);
    // A position of 3000 lies beyond the screen, and the picture's right edge is expected exactly
    // at the screen's width.
    foreign.insertImageStates = {{.position = Vector2(3000, 700)}};
    foreign.style = "of another atlas";
    foreign.lockedRegionIDs = {4711};
    // Of the muscular levels 1 and 99 this body has the first, so just level 1 may be visible
    // afterwards.
    foreign.bodySystemLayerStates = {{BodySystemsType::Muscular, {1, 99}}, {BodySystemsType::Lymphatic, {1}}};
    std::ranges::find(foreign.objectStates, "tibia", &Bookmark::ModelObjectState::objectId)->selectionType =
        SelectionType::Hide;
    // An unknown structure must not keep the known ones, such as the hidden tibia, from being
    // applied.
    foreign.objectStates.push_back({"tail", SelectionType::Hide});
    Files::Write(AutoSaveController::File(), ToBookmarkObjectFile(foreign));
    Open();
    EXPECT_FALSE(IsShown("tibia"));
    EXPECT_TRUE(PlaceOf("os frontale"));
    EXPECT_NEAR(glm::length(BodyModelManager::Instance().BodyModelNode()->Rotation()), 1, 1e-4);
    EXPECT_NEAR(InsertImageManager::Instance()->Item(0)->GetNode()->Rect()->WorldRect().Max().x, Device::ScreenSize().x,
                0.1);
    EXPECT_THAT(
        BodyModelManager::Instance().GetBodySystemVisibilityState()->GetVisibleLevels(BodySystemsType::Muscular),
        ElementsAre(1));
}

// The stored scene lists two structures and belongs to another body. It must be neither applied
// nor overwritten, and this body's scene goes to a second file.
TEST_F(AutosaveTest, EachBodyKeepsItsOwn) {
    const Path second = DataFolder() / "autosave-2";
    Bookmark bones = Named("autosave");  // whose ids the sample has, too
    bones.objectStates = {{"femur", SelectionType::Hide}, {"tibia"}};
    Files::Write(AutoSaveController::File(), ToBookmarkObjectFile(bones));
    const std::string before = Stored();
    Open();
    EXPECT_TRUE(IsShown("femur"));
    Structure("tibia")->SetSelectionType(ModelObjectMaterialSetter::Instance(), SelectionType::Hide);
    Restart();
    EXPECT_EQ(Stored(), before);
    ASSERT_TRUE(Files::Exists(second));

    // Another release has other structures, and is the same body.
    Bookmark older = BookmarkFactory::Load(second).value().scene;
    ASSERT_FALSE(older.objectStates.empty());
    // Every fifth id is made unknown: of twelve states those at 0, 5 and 10. The rest is enough to
    // recognise the body.
    for (std::size_t i = 0; i < older.objectStates.size(); i += 5) older.objectStates[i].objectId = "no longer there";
    // The loop may have renamed the tibia's own entry, so a hidden one is added for the check
    // below.
    older.objectStates.push_back({"tibia", SelectionType::Hide});
    Files::Write(second, ToBookmarkObjectFile(older));
    Open();
    EXPECT_FALSE(IsShown("tibia"));
    // The first file hides the femur, so seeing it proves that the second file was used.
    EXPECT_TRUE(IsShown("femur"));
}

// In whatever window it was, and with pictures.
TEST_F(AutosaveTest, AnAtlasThatWasOnlyOpenLeavesWhatAnotherOneHasKept) {
    Open();
    LabelManager::Instance().CreateWithModelObject(Structure("femur"), {});
    InsertImageManager::Instance()->Create({.image = Image(4, 3, {250, 190, 0, 255})});
    Restart();
    // A wide window and a tall one: a changed layout alone must not count as a changed scene.
    for (const glm::ivec2 window : {glm::ivec2(1280, 800), {800, 1000}}) {
        Device::SetResolution(window.x, window.y, false);
        Open();
        const std::string own = Stored();
        // Written while the atlas is open, as another running one would do. Ending without a
        // change must leave it alone.
        Files::Write(AutoSaveController::File(), "kept by another");
        Restart();
        EXPECT_EQ(Stored(), "kept by another") << window.x;
        // Puts the real scene back, so that the second window opens it too and not the marker.
        Files::Write(AutoSaveController::File(), own);
    }
}

// In its own folder, a small atlas may grow to any size.
TEST_F(AutosaveTest, AnAtlasThatHasGrownKeepsItsScene) {
    Bookmark small = Named("autosave");
    small.date = "yesterday";
    small.arrangement.emplace();
    small.objectStates = {{"femur"}, {"tibia", SelectionType::Hide}};
    // The content folder is stored beside the scene. With it two structures are enough to be taken
    // as this body's, unlike the two in EachBodyKeepsItsOwn.
    Files::Write(AutoSaveController::File(), ToObjectFile({small, KeptScenes::ContentFolder().string()}));
    Open();
    EXPECT_FALSE(IsShown("tibia"));
}
