#include <gmock/gmock.h>

#include "annotation/labels/LabelManager.h"
#include "annotation/pictures/InsertImageManager.h"
#include "body/filters/BodySystemLayersHelper.h"
#include "body/filters/RegionObjectDataManager.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/model/BodyModelManager.h"
#include "bookmarks/Posters.h"
#include "bookmarks/editing/EPosterPreviewLoader.h"
#include "bookmarks/gallery/EPosterFiltersPanel.h"
#include "bookmarks/gallery/EPosterGrid.h"
#include "bookmarks/store/AutoSaveController.h"
#include "bookmarks/store/BookmarkFactory.h"
#include "common/SettingsStore.h"
#include "engine/io/Desktop.h"
#include "engine/render/Camera.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollView.h"
#include "shell/Program.h"
#include "state/UIStateManager.h"
#include "support/Menus.h"

using namespace atlas;
using namespace engine;
using namespace testing;

namespace {

struct EPosterTest : OnBothLayouts {
    EPosterTest() { ExpectError("preview bookmark with does not exist"); }  // nothing is drawn here

    static Node* In(std::string_view panel, std::string_view name) { return NodeAt(panel).FindDeep(name); }
    static Node* Head(std::string_view name) { return In("EPosters/Gallery/Page/Head", name); }
    static Node* Filter(std::string_view name) { return In("EPosters/Filters/Card/Content/Fields", name); }
    static Node* Editor(std::string_view name) { return In("EPosters/Editor", name); }
    static Node* Field(std::string_view path) { return Editor("Fields")->Find(path); }
    static EPosterGrid& Grid() { return *NodeAt("EPosters").GetBelow<EPosterGrid>(true); }
    static std::vector<std::string> Listed() { return NamesOf(Grid().Bookmarks()); }
    static Node* Cell(std::string_view name) {
        for (const EPosterCell* cell : Grid().GetNode()->GetAllBelow<EPosterCell>())
            if (cell->GetBookmark()->name == name) return cell->GetNode();
        return nullptr;
    }
    static bool IsUsable(const Node* widget) { return widget->Get<Selectable>()->IsInteractable(); }
    static void Enter(Node* field, std::string_view text) {
        Press(field);
        field->Get<InputField>()->SelectAll();
        Type(text);
    }
    static void Choose(Node* dropdown, std::string_view option) {
        const auto& options = dropdown->Get<Dropdown>()->Options();
        ASSERT_THAT(options, Contains(option));
        dropdown->Get<Dropdown>()->SetValue(static_cast<int>(std::ranges::find(options, option) - options.begin()));
    }
    static void WaitForPreviews() {
        for (int i = 0; i < 40; ++i) Background::FinishAll(), Step(0.11f);
    }

    static Bookmark Snapshot() {
        return BookmarkFactory::CreateBookmark(BodyModelManager::Instance().GetBodyModel(), "", "", "");
    }
    // What is stored of the scene, and what is drawn of it.
    static std::string Scene() {
        Bookmark scene = Snapshot();
        scene.date.reset();
        std::string text = Replace(ToBookmarkJson(scene), "},", "}\n");
        for (const auto& [id, object] : BodyModelManager::Instance().GetBodyModel().ModelObjects)
            if (object->IsFinalBodyObject() && object->SceneNode()->ActiveInHierarchy()) text += "\n" + id;
        return text;
    }
    static void Arrange() {
        BodySystemLayersHelper::ShowLayers(BodySystemsType::Muscular, {1, 2});
        Settle();
        auto& regions = RegionObjectDataManager::Instance();
        regions.LockRegion(*regions.GetRegionsForObjectId("femur").front());
        BodySystemLayersHelper::RefreshRegionVisibility();
        auto& setter = ModelObjectMaterialSetter::Instance();
        Structure("femur")->SetColorizedColorAndHueModifier(setter, {0.2f, 0.5f, 0.9f}, 0.05f);
        Structure("patella")->SetSelectionType(setter, SelectionType::Fade);
        Structure("tibia")->SetSelectionType(setter, SelectionType::Hide);
        BodyModelManager::Instance().BodyModelNode()->Rotate({0, 25, 0});
        GlobalState::MainCamera()->GetNode()->SetPosition({0, 65, 110});
        LabelManager::Instance().Create(
            {.text = "Thigh bone", .anchorObjectId = "femur", .place = {.position = Vector2(-160, 90)}});
        Bookmark withPicture;
        withPicture.insertImageStates = {{.size = Vector2(120, 80), .position = Vector2(-60, -90)}};
        withPicture.insertImageStates.front().SetImage(Image(3, 2, Color32{200, 80, 60, 255}));
        InsertImageManager::Instance()->SetupFromBookmark(withPicture);
        Settle();
        ASSERT_THAT(Snapshot().labelStates, SizeIs(1));
        ASSERT_THAT(Snapshot().insertImageStates, SizeIs(1));
    }
};
ON_BOTH_LAYOUTS(EPosterTest);

}  // namespace

TEST_P(EPosterTest, ASavedSceneComesBackFromTheGalleryAndAtTheNextStart) {
    Open();
    Arrange();
    const std::string scene = Scene();
    Picture("eposter-scene");
    Menus::Choose("SaveView");
    Settle();
    ASSERT_TRUE(NodeAt("EPosters").Get<Canvas>()->Enabled());
    Press(Editor("Save"));
    ASSERT_TRUE(IsSeen("EPosters/Editor")) << "it has no name";
    Enter(Field("Name"), "Thigh");
    Picture("eposter-editor");
    Press(Editor("Save"));
    EXPECT_THAT(Listed(), ElementsAre("Thigh"));
    Press(Head("Back"));

    Menus::GoHome();
    ASSERT_NE(Scene(), scene);
    Menus::Choose("EPosters");
    Press(Cell("Thigh"));
    Picture("eposter-own");
    Press(Cell("Thigh")->Find("Selected/Open"));
    EXPECT_FALSE(IsSeen("EPosters/Gallery"));
    EXPECT_EQ(Scene(), scene);

    Restart();
    Open();
    EXPECT_EQ(Scene(), scene);
    Picture("eposter-next-start");
}

TEST_P(EPosterTest, TheEditorKeepsWhatWasTypedUntilItIsSaved) {
    Bookmark taken = Named("Other"), mine = Named("Mine");
    taken.customID = "A-1";
    mine.customID = "A-2";
    mine.language = 12;
    Put("1.bookmarkx", taken);
    Put("2.bookmarkx", mine);
    Open();
    Menus::Choose("EPosters");
    EXPECT_FALSE(IsUsable(Head("Edit")));
    Press(Cell("Mine"));
    Press(Head("Edit"));
    EXPECT_EQ(Field("Language")->Get<Dropdown>()->Value(), 0);
    EXPECT_FALSE(Field("Collection")->ActiveSelf());
    NoTextIsCut(Editor("Head"));
    for (const char* folder : {"Exam", "EXAM"}) {
        Field("NewFolder/Name")->Get<InputField>()->SetText(folder);
        Field("NewFolder/Add")->Get<Button>()->Click();
    }
    ASSERT_THAT(UserFolders(), SizeIs(1));

    Enter(Field("Name"), "Renamed");
    Enter(Field("Id"), "A-1");
    Press(Editor("Save"));
    ASSERT_TRUE(IsSeen("EPosters/Editor")) << "the identifier is taken";
    Enter(Field("Id"), "A-2");
    ExpectError("could not be saved");
    {
        const FullDisk full(300);
        Editor("Save")->Get<Button>()->Click();
    }
    Settle();
    EXPECT_THAT(TextOf("Dialog/Window/Card/Message"), HasSubstr("could not be saved"));
    EXPECT_THAT(Listed(), Contains("Mine"));
    Menus::Confirm();
    Press(Editor("Save"));
    const Bookmark stored = FromBookmarkJson(Files::ReadText(UserFolder() / "2.bookmarkx"));
    EXPECT_EQ(stored.name, "Renamed");
    EXPECT_EQ(stored.folderID, UserFolders().front().ID);

    Press(Cell("Renamed"));
    Press(Head("Delete"));
    Menus::Confirm();
    EXPECT_THAT(Listed(), ElementsAre("Other"));
    EXPECT_THAT(FilesIn(UserFolder()), ElementsAre("1.bookmarkx"));
}

TEST_P(EPosterTest, FiltersOfferWhatIsUsedAndOutlastTheRun) {
    for (const char* folder : {"skull_joints_tbra", "thor_joints_tbra", "breast_senses_skin_tbra"}) {
        Bookmark poster = Named(folder);
        poster.isSomavista = true;
        poster.folderID = folder;
        poster.language = 2;
        Put(std::string(folder) + ".bookmarkx", poster);
    }
    Open();
    Menus::Choose("EPosters");
    Press(Head("Search"));
    Type("BREAST");
    Key(Key::Enter);
    EXPECT_THAT(Listed(), ElementsAre("breast_senses_skin_tbra"));
    Press(Head("Clear"));

    Press(Head("Filter"));
    NoTextIsCut(Find("EPosters/Filters"));
    NoTextIsCut(Find("EPosters/Gallery/Page/Head"));
    EXPECT_FALSE(IsUsable(Filter("Date")));
    Press(Filter("User"));
    Press(Filter("Name"));
    EXPECT_THAT(TextOf("EPosters/Gallery/Page/Body/Summary"), HasSubstr("By name"));
    EXPECT_TRUE(IsSeen("EPosters/Gallery/Page/Body/Empty"));
    Picture("eposter-empty");
    Press(Filter("Somavista"));
    Choose(Filter("Language"), "Spanish");
    Choose(Filter("Folder1"), "Anatomy");
    Choose(Filter("Folder2"), "Joints");
    EXPECT_THAT(Filter("Folder3")->Get<Dropdown>()->Options(), Not(Contains("Joints of the spine")));
    EXPECT_THAT(Listed(), ElementsAre("skull_joints_tbra", "thor_joints_tbra"));
    Choose(Filter("Folder3"), "Joints of the chest");
    Key(Key::Escape);
    EXPECT_TRUE(IsSeen("EPosters/Gallery") && !IsSeen("EPosters/Filters"));

    Restart();
    Open();
    Menus::Choose("EPosters");
    EXPECT_THAT(Listed(), ElementsAre("thor_joints_tbra"));
    EXPECT_EQ(TextOf("EPosters/Gallery/Page/Body/Summary/Folder"), "Folder: Anatomy > Joints > Joints of the chest");
    EXPECT_EQ(Filter("Language")->Get<Dropdown>()->Value(), 3);
}

TEST_P(EPosterTest, OnlyThePreviewsInViewAreRead) {
    const Bytes png = Image(4, 4, Color32{200, 80, 60, 255}).EncodePng();
    for (int id = 1; id <= 60; ++id) {
        Put(Format("{0}.bookmarkx", id), Named(ToText(id), id));
        Put(Format("Previews/{0}.preview", id), std::string(png.begin(), png.end()));
    }
    Open();
    Menus::Choose("EPosters");
    WaitForPreviews();
    const int inView = IsPhone() ? 3 : 12;
    EXPECT_EQ(EPosterPreviewLoader::Instance().ReadCount(), inView);
    Grid().Get<ScrollView>()->SetVerticalPosition(0);
    WaitForPreviews();
    EXPECT_EQ(EPosterPreviewLoader::Instance().ReadCount(), 2 * inView);
    Press(Cell(Listed().back()));
    EXPECT_EQ(Grid().Selected(), Grid().Bookmarks().back());
}

struct AutosaveTest : AtlasProgram {
    static std::string Stored() { return Files::ReadText(AutoSaveController::File()); }
    static Bookmark Snapshot() { return EPosterTest::Snapshot(); }
};

TEST_F(AutosaveTest, IsWrittenAtEveryPauseButNeverBeforeTheStoredOneIsApplied) {
    Files::Write(AutoSaveController::File(), "no scene");
    ExpectError("couldn't deseriliaze saved data:");
    Program::Begin(false);
    while (!FindFirst<AutoSaveController>()) Background::FinishAll(), Step();
    Application::SetPaused(true);
    EXPECT_EQ(Stored(), "no scene");

    Settle();
    TapStructure("femur");
    Application::SetPaused(false);
    const Bookmark stored = BookmarkFactory::Load(AutoSaveController::File()).value();
    EXPECT_THAT(stored.bodySystemLayerStates, SizeIs(18));
    EXPECT_THAT(stored.objectStates,
                Each(Field(&Bookmark::ModelObjectState::selectionType, Ne(SelectionType::Selected))));

    const std::string before = Stored();
    BodyModelManager::Instance().BodyModelNode()->Rotate({0, 25, 0});
    ExpectError("cannot be kept");
    {
        const FullDisk full(1000);
        Application::SetPaused(true);
    }
    AutoSaveController::KeepStoredScene();
    Restart();
    EXPECT_EQ(Stored(), before);
}

TEST_F(AutosaveTest, WhatThisBodyLacksIsPassedOver) {
    Bookmark foreign = Named("autosave");
    foreign.cameraPosition = Vector3(std::nanf(""), 0, 0);
    foreign.bodyRotation = SomaQuaternion();
    foreign.style = "of another atlas";
    foreign.lockedRegionIDs = {4711};
    foreign.bodySystemLayerStates = {{BodySystemsType::Muscular, {1, 99}}, {BodySystemsType::Lymphatic, {1}}};
    foreign.objectStates = {{"tail", SelectionType::Hide}, {"tibia", SelectionType::Hide}};
    Files::Write(AutoSaveController::File(), ToBookmarkObjectFile(foreign));
    Open();
    EXPECT_FALSE(IsShown("tibia"));
    EXPECT_TRUE(PlaceOf("os frontale"));
    EXPECT_THAT(
        BodyModelManager::Instance().GetBodySystemVisibilityState()->GetVisibleLevels(BodySystemsType::Muscular),
        ElementsAre(1));
}
