// What is seen before the body is there, as pictures to look at: build/test/pictures/start-*.png.
#include "engine/ui/Label.h"
#include "shell/Program.h"
#include "shell/start/StartScreen.h"
#include "shell/update/VersioningManager.h"
#include "support/ContentDatabase.h"
#include "support/TestPicture.h"

using namespace engine;

namespace {

struct LoadingPicturesTest : TestPicture {
    LoadingPicturesTest() : TestPicture(1280, 800) {
        content_database::Make(DataFolder() / "assets/db/somavista.sqlite");
        WriteAsset("build-manifest.json", R"({"buildStartTime": "2024-05-17 10:30", "scmCommitId": "4f5e0c92ab"})");
        WriteAsset("scenes/main_scene.xml", "<scene><node name='BodyModel'/></scene>");
    }
    // Lets half a second pass, five steps of 0.1, so that the screen can settle before it is
    // saved. Then each label in the world is checked, so a text that is too long fails the test
    // without anybody looking at the picture.
    static void Show(const std::string& name) {
        Step(5, 0.1f);
        Save("start-" + name);
        for (const Label* label : FindAll<Label>())
            EXPECT_FALSE(label->IsOverflowing()) << label->GetNode()->Path() << " does not show all of its text";
    }
};

}  // namespace

TEST_F(LoadingPicturesTest, Tablet) {
    atlas::VersioningManager::OnComplete answer;
    // The check only keeps the callback and does not answer, which holds the start at the waiting
    // screen until the test calls it. It is then called twice, first with true for the offer and
    // then with false to go on.
    atlas::VersioningManager::Instance().SetCheck([&](const auto& onComplete, const auto&) { answer = onComplete; });
    atlas::Program::Begin(false);
    Show("tablet-check");
    answer(true);
    Show("tablet-new-version");
    answer(false);
    Show("tablet");
}

TEST_F(LoadingPicturesTest, Phone) {
    Device::SetResolution(720, 1560, false);
    atlas::Program::Begin(true);
    Show("phone");
    // The scene now imports a model that the test has not written, so the second start ends in the
    // error box.
    WriteAsset("scenes/main_scene.xml", "<scene><node name='BodyModel' import='Models/main_scene'/></scene>");
    atlas::Program::Begin(true);
    Show("phone-error");
    EXPECT_TRUE(atlas::StartScreen::HasFailed());
}
