/*
 * Drives the ePoster gallery and the saving of views as a user would, by menu, button, text field
 * and filter, and then checks lists, texts, read counts and pixels. Posters come into the gallery
 * either as files put in place before Open() or by a save through the editor during the test.
 * Restart() followed by a second Open() shows what outlasts the run: the chosen filters, and the
 * look of an arranged scene. The picture tests use fixtures that draw off screen, and compare
 * saved previews with fresh screenshots or one state of the screen with another.
 */
#include <numeric>

#include "bookmarks/ArrangedScene.h"
#include "bookmarks/editing/EPosterPreviewLoader.h"
#include "bookmarks/editing/PreviewFrame.h"
#include "bookmarks/editing/ScreenshotMaker.h"
#include "engine/base/Async.h"
#include "engine/render/Screen.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ScrollView.h"

using namespace atlas;
using namespace engine;
using namespace testing;

struct GallerySweep : Gallery {};
ON_BOTH_LAYOUTS(GallerySweep);

// The three posters lie in different folders but share one language, so each choice below can be
// followed by the names that remain.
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
    // On a phone the folder stands in the summary itself. The wide layout has it in the node
    // Summary/Folder, which is read after the restart.
    EXPECT_EQ(TextOf("EPosters/Gallery/Page/Body/Summary"),
              IsPhone() ? "Somavista  ·  Language: All  ·  Folder: All" : "Somavista  ·  Language: All");
    Press(Head("Search"));
    // Typed in capitals while the folder names are small: the search has to find the poster
    // regardless of case.
    Type("BREAST_");
    Key(Key::Enter);
    EXPECT_THAT(Listed(), ElementsAre("breast_senses_skin_tbra"));
    Press(Head("Clear"));

    Press(Head("Filter"));
    NoTextIsCut(Find("EPosters/Filters"));
    NoTextIsCut(Find("EPosters/Gallery/Page/Head"));
    EXPECT_FALSE(IsUsable(Filter("Date")));
    // All three posters are marked as Somavista, so the user's own list is empty and its notice
    // has to appear.
    Press(Filter("User"));
    Press(Filter("Name"));
    EXPECT_THAT(TextOf("EPosters/Gallery/Page/Body/Summary"), HasSubstr("By name"));
    EXPECT_TRUE(IsSeen("EPosters/Gallery/Page/Body/Empty"));
    Picture("eposter-empty");
    Press(Filter("Somavista"));
    Choose(Filter("Language"), "Spanish");
    Choose(Filter("Folder1"), "Anatomy");
    Choose(Filter("Folder2"), "Joints");
    // A folder that no listed poster uses is not offered. With Anatomy and Joints chosen, the two
    // joint posters remain, and neither belongs to the spine.
    EXPECT_THAT(Filter("Folder3")->Get<Dropdown>()->Options(), Not(Contains("Joints of the spine")));
    EXPECT_THAT(Listed(), ElementsAre("skull_joints_tbra", "thor_joints_tbra"));
    Choose(Filter("Folder3"), "Joints of the chest");
    // Escape closes the filters and leaves the gallery open behind them.
    Key(Key::Escape);
    EXPECT_TRUE(IsSeen("EPosters/Gallery") && !IsSeen("EPosters/Filters"));

    // Nothing is chosen again after this, so the single poster listed below proves that the
    // filters themselves were kept.
    Restart();
    Open();
    Menus::Choose("EPosters");
    EXPECT_THAT(Listed(), ElementsAre("thor_joints_tbra"));
    EXPECT_THAT(TextOf(IsPhone() ? "EPosters/Gallery/Page/Body/Summary" : "EPosters/Gallery/Page/Body/Summary/Folder"),
                EndsWith("Folder: Anatomy > Joints > Joints of the chest"));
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
    // Far fewer than the 60 posters, so reading ahead would show in the count. Scrolling to the
    // end adds one more screenful: 6 reads on a phone and 24 otherwise.
    const int inView = IsPhone() ? 3 : 12;
    EXPECT_EQ(EPosterPreviewLoader::Instance().ReadCount(), inView);
    // Position 0 is the end of the list. Jumping there must not read the previews that lie
    // between.
    Grid().Get<ScrollView>()->SetVerticalPosition(0);
    WaitForPreviews();
    EXPECT_EQ(EPosterPreviewLoader::Instance().ReadCount(), 2 * inView);
    Press(Cell(Listed().back()));
    EXPECT_EQ(Grid().Selected(), Grid().Bookmarks().back());
}

// Also where the cells are narrowest.
TEST_P(GallerySweep, EachReadyMadePosterHasItsTextsWhole) {
    Open();
    if (!IsPhone()) Device::SetResolution(1216, 800, false);
    Menus::Choose("EPosters");
    Settle();
    std::set<std::string> seen;
    // Goes down in 21 positions, from 1 at the top to 0 at the end; page 5, for instance, stands
    // at 0.75.
    for (int page = 0; page <= 20; ++page) {
        Grid().Get<ScrollView>()->SetVerticalPosition(1 - static_cast<float>(page) / 20);
        Step();
        for (const EPosterCell* cell : Grid().GetNode()->GetAllBelow<EPosterCell>()) {
            const std::string name = *cell->GetBookmark()->name;
            // Neighbouring positions show some of the same cells, so a name is checked once. The
            // count at the end therefore also needs the names to be unique.
            if (!seen.insert(name).second) continue;
            for (const char* text : {"Name", "Description"})
                EXPECT_FALSE(cell->GetNode()->Find(text)->Get<Label>()->IsOverflowing()) << name;
        }
    }
    // Without this, a poster that was scrolled past or not listed would go unnoticed.
    EXPECT_EQ(seen.size(), Store().GetPredefinedBookmarks().size());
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
    // The screenshot is cut to the frame of the scene, as the saved preview is expected to be, so
    // that pixels with the same index belong together.
    const Image camera = PreviewFrame::Cut(Image::Load(DataFolder() / "camera.png"), PreviewFrame::OfScene());
    // Has to stop the test here, as the loop reads both pictures with one index.
    ASSERT_EQ(preview.Pixels().size(), camera.Pixels().size());
    int differences = 0;
    // Blue alone is compared, and a distance of up to 8 is let through: 100 against 108 is the
    // same, 100 against 109 is a difference.
    for (std::size_t i = 0; i < camera.Pixels().size(); ++i)
        differences += std::abs(preview.Pixels()[i].b - camera.Pixels()[i].b) > 8;
    EXPECT_LT(differences, 100);
}

struct SameLookSweep : ArrangedScene {
    SameLookSweep() : ArrangedScene(IsPhone() ? OffScreen(360, 780) : OffScreen(800, 500)) {}

    // The screen with labels and pictures, and without the panels.
    static Image Look() {
        // A copy of the list, so taking "Tools" out of it changes nothing in the scene. The others
        // are made transparent instead of being switched off, and return to full alpha afterwards,
        // whatever they had before.
        std::vector<Node*> panels = NodeAt("Tools").Parent()->Children();
        std::erase(panels, &NodeAt("Tools"));
        for (Node* zone : panels) zone->GetOrAdd<CanvasGroup>()->SetAlpha(0);
        Input::Feed(InputEvent::Mouse(Kind::Move, {1, 1}));  // a resting mouse lights up its structure
        // Five frames of 0.2 seconds give movements one second to end. Background work is finished
        // before each frame so that its results are drawn too.
        for (int frame = 0; frame < 5; ++frame) Background::FinishAll(), Step(0.2f);
        Image look = Screen::Read();
        for (Node* zone : panels) zone->Get<CanvasGroup>()->SetAlpha(1);
        return look;
    }
    // Adds 1 for each pair of pixels that differ. Both pictures must have the same size, since the
    // walk follows the length of the first.
    static int PixelsApart(const Image& a, const Image& b) {
        return std::inner_product(a.Pixels().begin(), a.Pixels().end(), b.Pixels().begin(), 0, std::plus(),
                                  std::not_equal_to());
    }
};
ON_BOTH_LAYOUTS(SameLookSweep);

// The thigh stands across the left edge of the screen.
TEST_P(SameLookSweep, APreviewIsOnePictureInTheShapeOfItsCard) {
    Open();
    Arrange();
    const Camera& camera = *GlobalState::MainCamera();
    const Vector2 middle = camera.PixelSize() / 2.0f;
    const auto before = [&](float x) { return camera.ScreenToWorld({x, middle.y, camera.GetNode()->Position().z}); };
    // Moves the camera by half a screen's width in the world, so what stood in the middle now
    // stands at the left edge.
    camera.GetNode()->SetPosition(camera.GetNode()->Position() + before(middle.x) - before(0));
    Menus::Choose("SaveView");
    Settle();
    Field("Name")->Get<InputField>()->SetText("Thigh");
    Press(Editor("Save"));
    const Image preview = Image::Load(Store().GetUserBookmarks().at(0)->TexturePreviewFullPath());
    // The shape holds on the upright phone screen of 360 x 780 as well, so the preview cannot
    // simply be the whole screen.
    EXPECT_NEAR(static_cast<float>(preview.Width()) / static_cast<float>(preview.Height()), 1.6f, 0.01f);
    const auto isOfPicture = [](Color32 pixel) { return pixel.r == 200 && pixel.g == 80 && pixel.b == 60; };
    EXPECT_GT(std::ranges::count_if(preview.Pixels(), isOfPicture), 1000);
    // Bright and nearly grey: 230, 228, 225 counts, while 255, 240, 210 does not, as red and blue
    // lie 45 apart.
    const auto isBehindBody = [](Color32 pixel) {
        return std::min({pixel.r, pixel.g, pixel.b}) > 200 && std::abs(pixel.r - pixel.b) < 16;
    };
    // Compares each column with its left neighbour where both show the background. A seam would
    // change green along most of the height: of 200 such pairs, 99 steps pass and 100 fail. A
    // column with fewer than two pairs fails too.
    for (int x = 1; x < preview.Width(); ++x) {
        int places = 0, steps = 0;
        for (int y = 0; y < preview.Height(); ++y) {
            const Color32 left = preview.At(x - 1, y), right = preview.At(x, y);
            if (!isBehindBody(left) || !isBehindBody(right)) continue;
            ++places;
            steps += std::abs(left.g - right.g) > 1;
        }
        EXPECT_LT(steps, places / 2) << "a seam at " << x;
    }
}

TEST_P(SameLookSweep, AfterSaveHomeAndOpenAndAtTheNextStart) {
    Open();
    Arrange();
    const Image arranged = Look();
    Menus::Choose("SaveView");
    Settle();
    Field("Name")->Get<InputField>()->SetText("Thigh");
    Press(Editor("Save"));
    Press(Head("Back"));
    Menus::GoHome();
    // Home has to look clearly different, or the two comparisons with zero below would prove
    // nothing.
    ASSERT_GT(PixelsApart(Look(), arranged), 10'000);

    Menus::Choose("EPosters");
    Press(Cell("Thigh"));
    // The first press selects the card, and the button to open it belongs to the selected card.
    Press(Cell("Thigh")->Find("Selected/Open"));
    EXPECT_EQ(PixelsApart(Look(), arranged), 0);
    // No poster is opened this time; the look has to come back by itself.
    Restart();
    Open();
    EXPECT_EQ(PixelsApart(Look(), arranged), 0);
}
