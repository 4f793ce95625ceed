#include "bookmarks/Gallery.h"
#include "bookmarks/editing/EPosterEditPanel.h"
#include "bookmarks/editing/EPosterPreviewLoader.h"
#include "bookmarks/editing/ScreenshotMaker.h"
#include "engine/ui/ScrollView.h"

using namespace atlas;
using namespace engine;
using namespace testing;

struct GallerySweep : Gallery {};
ON_BOTH_LAYOUTS(GallerySweep);

TEST_P(GallerySweep, FiltersOfferWhatIsUsedAndOutlastTheRun) {
    for (const char* folder : {"skull_joints_tbra", "thor_joints_tbra", "breast_senses_skin_tbra"}) {
        Bookmark poster = Named(folder);
        poster.isSomavista = true;
        poster.folderID = folder;
        poster.language = 2;
        Put(std::string(folder) + ".bookmarkx", poster);
    }
    ExpectError("preview bookmark with does not exist");
    Open();
    Menus::Choose("EPosters");
    Press(Head("Search"));
    Type("BREAST_");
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

TEST_P(GallerySweep, OnlyThePreviewsInViewAreRead) {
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

// Every frame is drawn here.
struct PreviewSweep : AtlasProgram {
    PreviewSweep() : AtlasProgram(OffScreen(480, 300)) {}
};

TEST_F(PreviewSweep, ShowsTheSceneWithoutAnyPanel) {
    Open();
    Menus::Choose("SaveView");
    Settle();
    Gallery::Field("Name")->Get<InputField>()->SetText("Skeleton");
    Press(Gallery::Editor("Save"));
    const Image preview = Image::Load(Store().GetUserBookmarks().at(0)->TexturePreviewFullPath());

    ScreenshotMaker::Instance()->MakeScreenshot({.res = {480, 300}, .filename = "camera"});
    const Image camera = EPosterEditPanel::CropImage(Image::Load(DataFolder() / "camera.png"), 512);
    ASSERT_EQ(preview.Pixels().size(), camera.Pixels().size());
    int differences = 0;
    for (std::size_t i = 0; i < camera.Pixels().size(); ++i)
        differences += std::abs(preview.Pixels()[i].b - camera.Pixels()[i].b) > 8;
    EXPECT_LT(differences, 100);
}
