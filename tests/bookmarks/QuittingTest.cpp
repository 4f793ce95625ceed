// The program ends while something is read or written.
#include "annotation/pictures/InsertImageManager.h"
#include "annotation/pictures/InsertImageView.h"
#include "bookmarks/Gallery.h"
#include "engine/base/BackgroundPace.h"
#include "engine/io/Desktop.h"

using namespace atlas;
using namespace engine;
using namespace testing;

namespace {

struct QuittingTest : Gallery {
    QuittingTest() {
        // With so large a pace, background work does not get done in the course of ordinary
        // frames, so each test can end the program in the middle of it.
        constexpr int Ages = 1'000'000;
        ExpectError("preview bookmark with does not exist");  // nothing is drawn here
        SetBackgroundPace([] { return Ages; });               // but for those who wait for all of it
    }
    // The pace is global and would slow down the tests that follow.
    ~QuittingTest() override { SetBackgroundPace(nullptr); }

    static InsertImageManager& Pictures() { return *InsertImageManager::Instance(); }
    // Without waiting for what that begins.
    static void Begin(const Node* button) {
        Step(0.3f);
        Click(button->Rect()->WorldRect().Center());
    }
    // Leaves the save begun but not finished. The assertion at the end proves that, and it needs a
    // function returning void; it leaves this helper, not the test.
    static void SaveWithPhotograph() {
        Pictures().Create({.image = Image(64, 48, Color32{200, 80, 60, 255})});
        Menus::Choose("SaveView");
        Settle();
        Enter(Field("Name"), "Heart");
        Begin(Editor("Save"));
        ASSERT_THAT(Store().GetUserBookmarks(), IsEmpty());
    }
    void ComeBack() {
        Restart();
        Open();
    }
};
ON_BOTH_LAYOUTS(QuittingTest);

}  // namespace

// Three kinds of work are cut short in turn: saving an ePoster, opening one, and loading a picture
// from a file.
TEST_P(QuittingTest, LosesNothingThatIsUnderWay) {
    Open();
    SaveWithPhotograph();
    ComeBack();
    EXPECT_THAT(NamesOf(Store().GetUserBookmarks()), ElementsAre("Heart"));

    Menus::GoHome();
    ASSERT_EQ(Pictures().ImageCount(), 0);
    Menus::Choose("EPosters");
    Press(Cell("Heart"));
    Begin(Cell("Heart")->Find("Selected/Open"));
    // Still no picture, so the opening is under way, and the one found after the restart must come
    // from it.
    ASSERT_EQ(Pictures().ImageCount(), 0);
    ComeBack();
    EXPECT_EQ(Pictures().ImageCount(), 1) << "it was opened last";

    const Path broken = DataFolder() / "broken.png", whole = DataFolder() / "whole.png";
    Files::Write(broken, "no picture");
    Files::Write(whole, Image(7, 5).EncodePng());
    ExpectError("Couldn't load texture from " + broken.string());
    // The order matters: the broken file must leave the photograph, 64 pixels wide, and only then
    // does the sound one replace it with 7.
    for (const Path& file : {broken, whole}) {
        // Stands in for the file dialog and answers at once with the path.
        Desktop::SetStand({{.answer = [file](std::string_view) { return file; }}});
        // The item is fetched anew in each round, since the restart in between has rebuilt the
        // pictures.
        Pictures().LoadImageFromFile(*Pictures().Item(0));
        Step();
        ComeBack();
        EXPECT_EQ(Pictures().Item(0)->GetTexture()->Width(), file == broken ? 64 : 7);
    }
}

TEST_P(QuittingTest, AClosedWindowWaitsForWhatIsSavedAndShowsIt) {
    Open();
    SaveWithPhotograph();
    // Half a second without an end to the saving brings up the message.
    Step(5, 0.1f);
    EXPECT_EQ(TextOf("Dialog/Window/Card/Message"), "Please wait…");
    Application::Close();
    EXPECT_FALSE(Application::IsQuitting());
    Settle();
    EXPECT_FALSE(IsSeen("Dialog/Window"));
    // The request to close was remembered: once the save is through, the program quits without a
    // second Close().
    EXPECT_TRUE(Application::IsQuitting());
}

TEST_P(QuittingTest, AClosedWindowAsksBeforeItDropsWhatWasTyped) {
    Open();
    Menus::Choose("EPosters");
    Press(Head("New"));
    Type("Knee");
    Application::Close();
    EXPECT_FALSE(Application::IsQuitting());
    // Escape answers the question with no, and the typed name must still be there. The second
    // Close() asks again and is confirmed.
    Key(Key::Escape);
    EXPECT_EQ(Field("Name")->Get<InputField>()->Text(), "Knee");
    Application::Close();
    Menus::Confirm();
    EXPECT_TRUE(Application::IsQuitting());
}
