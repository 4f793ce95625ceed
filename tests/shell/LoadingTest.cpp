// The loading scenes: what they show, and what becomes of a start that fails.
#include <gmock/gmock.h>

#include "engine/io/Web.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "shell/Program.h"
#include "shell/update/VersioningManager.h"
#include "support/ContentDatabase.h"
#include "support/TestWorld.h"

using namespace engine;
using atlas::VersioningManager;

namespace {

struct LoadingTest : TestWorld {
    LoadingTest() {
        content_database::Make(DataFolder() / "assets/db/somavista.sqlite");
        WriteAsset("scenes/main_scene.xml", "<scene><node name='BodyModel'/></scene>");
    }
    // Gives null once the loading scene is unloaded, and also for a path that is not in it. The
    // helpers below use the result unchecked, so they may only be called while that scene is
    // there.
    static Node* Loading(std::string_view path) {
        Node* loading = FindNode("Loading");
        return loading ? loading->Find(path) : nullptr;
    }
    // The bar is drawn by scaling it, so its x scale is the share that is filled: 0.1 at the start
    // and 1 when full.
    static float BarLength() { return Loading("Track/Bar")->LocalScale().x; }
    static bool ShowsError() { return Loading("Error")->ActiveSelf(); }
    static bool OffersNewVersion() { return FindNode("NewVersion")->ActiveSelf(); }
    static bool HasBody() { return SceneManager::Find("main_scene"); }
};

}  // namespace

TEST_F(LoadingTest, TheBarFillsEvenlyAndThePictureFadesWhenItIsFull) {
    for (const bool isPhone : {true, false}) {
        atlas::Program::Begin(isPhone);
        EXPECT_FLOAT_EQ(BarLength(), 0.1f);
        float seconds = 0;
        // Each step of 0.1 seconds may add at most 0.05, with a little room for rounding. From 0.1
        // to 1 that makes 0.9 / 0.05 = 18 steps, or 1.8 seconds, which is why at least 1.7 are
        // expected below. The limit of 5 seconds ends the loop if the bar gets stuck.
        for (float last = 0.1f; BarLength() < 1; last = BarLength(), seconds += 0.1f) {
            Step(0.1f);
            EXPECT_LE(BarLength(), last + 0.0501f);
            ASSERT_LT(seconds, 5);
        }
        EXPECT_GE(seconds, 1.7f);
        // At the moment the bar is full the picture is still there; it only goes in the steps that
        // follow.
        EXPECT_TRUE(Loading("Track"));
        Step(20, 0.1f);
        EXPECT_FALSE(FindNode("Loading")) << "its scene is unloaded";
        EXPECT_TRUE(SceneManager::Find("main_scene"));
        Restart();
    }
}

TEST_F(LoadingTest, AStartThatFailsSaysWhyAndOffersToQuit) {
    // Nothing exists under this name, so the import fails, and the name must turn up in the reason
    // shown to the user.
    WriteAsset("scenes/main_scene.xml", "<scene><node name='BodyModel' import='Models/nothing'/></scene>");
    for (const bool isPhone : {true, false}) {
        atlas::Program::Begin(isPhone);
        Step(20, 0.1f);
        EXPECT_TRUE(ShowsError());
        EXPECT_THAT(Loading("Error/Card/Reason")->Get<Label>()->Text(), testing::HasSubstr("Models/nothing"));
        EXPECT_LT(BarLength(), 1);
        auto* quit = Loading("Error/Card/Buttons/Quit")->Get<Button>();
        EXPECT_TRUE(quit->IsInteractable());
        quit->Click();
        EXPECT_TRUE(Application::IsQuitting());
        Restart();
    }
}

TEST_F(LoadingTest, ADatabaseThatCannotBeInstalledEndsInTheErrorBox) {
    // This makes a folder, and one that is not empty, where the database file should go, so the
    // file cannot be written there.
    Files::MakeFolder(DataFolder() / "somavista.sqlite/in the way");
    for (const bool isPhone : {true, false}) {
        atlas::Program::Begin(isPhone);
        Step(10, 0.1f);
        EXPECT_TRUE(ShowsError());
        EXPECT_FALSE(SceneManager::Find("main_scene"));
        Restart();
    }
}

TEST_F(LoadingTest, ThePictureKeepsInputFromTheBodyUntilThatIsThereAndHearsNoneItself) {
    for (const bool isPhone : {true, false}) {
        atlas::Program::Begin(isPhone);
        const auto* page = FindNode("LoadingCanvas")->Get<CanvasGroup>();
        const auto* cover = Loading("Cover")->Get<CanvasGroup>();
        // Small steps of 0.01 seconds check the whole wait, up to the step in which the body's
        // scene appears: until then the page holds back pointers and the cover is opaque.
        for (; !HasBody(); Step(0.01f)) EXPECT_TRUE(page->BlocksPointers() && cover->Alpha() == 1);
        // Holding back pointers and hearing them are two settings of the group. The page stops
        // input meant for the body, but its own controls do not react to it.
        EXPECT_FALSE(page->Interactable());
        // 0.3 seconds after the body is there the cover must be gone. The bar, which grows by
        // about 0.05 in 0.1 seconds, cannot be full by then, so the body is free before the bar
        // ends.
        Step(30, 0.01f);
        EXPECT_TRUE(!page->BlocksPointers() && cover->Alpha() == 0) << "nobody waits for the bar";
        EXPECT_LT(BarLength(), 1);
        Restart();
    }
}

TEST_F(LoadingTest, ANewerVersionIsOfferedBeforeAnythingLoads) {
    // Declared outside the loop because the check writes to it by reference and is called later,
    // from within Begin or the steps.
    VersioningManager::OnComplete answer;
    for (const std::string choice : {"Continue", "Update"}) {
        VersioningManager::Instance().SetCheck([&](const auto& onComplete, const auto&) { answer = onComplete; });
        atlas::Program::Begin(false);
        Step(5, 0.1f);
        const auto* spinner = FindNode("Spinner")->Get<CanvasGroup>();
        EXPECT_EQ(spinner->Alpha(), 1) << "the answer is not there";
        answer(true);
        Step(5, 0.1f);
        EXPECT_EQ(spinner->Alpha(), 0);
        EXPECT_TRUE(OffersNewVersion());
        // The bar still stands at its first length, so nothing was loaded while the question was
        // open.
        EXPECT_FLOAT_EQ(BarLength(), 0.1f);
        // The name of the choice is also the name of its button. Update quits and leaves the offer
        // standing without a body; Continue closes the offer and loads the body.
        FindNode("NewVersion")->Find("Card/Buttons/" + choice)->Get<Button>()->Click();
        EXPECT_EQ(Application::IsQuitting(), choice == "Update");
        Step(10, 0.1f);
        EXPECT_EQ(HasBody(), choice == "Continue");
        EXPECT_EQ(OffersNewVersion(), choice == "Update");
        Restart();
    }
}

TEST_F(LoadingTest, AVersionServiceThatFailsDoesNotStopTheStart) {
    WebRequest::AnswerWith([](std::string_view) { return WebRequest::Answer{.error = "503 Service Unavailable"}; });
    VersioningManager::Instance().SetCheck([](const auto&, const VersioningManager::OnFailed& onFailed) {
        // The request is answered in a routine, after this function may have returned. The failure
        // callback is therefore copied into the inner function instead of being held by reference.
        RoutineRunner::StartPersistent(
            VersioningManager::DoExecute(WebRequest::Get("https://versions.example", nullptr),
                                         [onFailed](const WebRequest& request) { onFailed(503, request.Error()); }));
    });
    atlas::Program::Begin(false);
    Step(10, 0.1f);
    EXPECT_TRUE(HasBody());
    EXPECT_FALSE(OffersNewVersion());
}
