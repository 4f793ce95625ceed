// The loading scenes: what they show, and what becomes of a start that fails.
#include <gmock/gmock.h>

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "shell/Program.h"
#include "support/ContentDatabase.h"
#include "support/TestWorld.h"

using namespace engine;

namespace {

struct LoadingTest : TestWorld {
    LoadingTest() {
        content_database::Make(DataFolder() / "assets/db/somavista.sqlite");
        WriteAsset("scenes/main_scene.xml", "<scene><node name='BodyModel'/></scene>");
    }
    static Node* Loading(std::string_view path) {
        Node* loading = FindNode("Loading");
        return loading ? loading->Find(path) : nullptr;
    }
    static float BarLength() { return Loading("Track/Bar")->LocalScale().x; }
    static bool ShowsError() { return Loading("Error")->ActiveSelf(); }
};

}  // namespace

TEST_F(LoadingTest, TheBarFillsEvenlyAndThePictureFadesWhenItIsFull) {
    for (const bool isPhone : {true, false}) {
        atlas::Program::Begin(isPhone);
        EXPECT_FLOAT_EQ(BarLength(), 0.1f);
        float seconds = 0;
        for (float last = 0.1f; BarLength() < 1; last = BarLength(), seconds += 0.1f) {
            Step(0.1f);
            EXPECT_LE(BarLength(), last + 0.0501f);
            ASSERT_LT(seconds, 5);
        }
        EXPECT_GE(seconds, 1.7f);
        EXPECT_TRUE(Loading("Title"));
        Step(20, 0.1f);
        EXPECT_FALSE(FindNode("Loading")) << "its scene is unloaded";
        EXPECT_TRUE(SceneManager::Find("main_scene"));
        Restart();
    }
}

TEST_F(LoadingTest, AStartThatFailsSaysWhyAndOffersToQuit) {
    WriteAsset("scenes/main_scene.xml", "<scene><node name='BodyModel' import='Models/nothing'/></scene>");
    for (const bool isPhone : {true, false}) {
        atlas::Program::Begin(isPhone);
        Step(20, 0.1f);
        EXPECT_TRUE(ShowsError());
        EXPECT_THAT(Loading("Error/Card/Reason")->Get<Label>()->Text(), testing::HasSubstr("Models/nothing"));
        EXPECT_LT(BarLength(), 1);
        Loading("Error/Card/Buttons/Quit")->Get<Button>()->Click();
        EXPECT_TRUE(Application::IsQuitting());
        Restart();
    }
}

TEST_F(LoadingTest, ADatabaseThatCannotBeInstalledEndsInTheErrorBox) {
    Files::MakeFolder(DataFolder() / "somavista.sqlite/in the way");
    for (const bool isPhone : {true, false}) {
        atlas::Program::Begin(isPhone);
        Step(10, 0.1f);
        EXPECT_TRUE(ShowsError());
        EXPECT_FALSE(SceneManager::Find("main_scene"));
        Restart();
    }
}
