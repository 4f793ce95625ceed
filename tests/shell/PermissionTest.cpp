// Scenes that ask for the permission to store files before anything else, and what becomes of each answer.
#include <gmock/gmock.h>

#include "common/LocalizationManager.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "shell/start/StartScreen.h"
#include "shell/system/PermissionsIOS.h"
#include "support/ContentDatabase.h"
#include "support/TestWorld.h"

using namespace engine;

namespace {

struct PermissionTest : TestWorld {
    PermissionTest() {
        content_database::Make(DataFolder() / "assets/db/somavista.sqlite");
        WriteAsset("scenes/init_scene.xml", "<scene><node name='Next'/></scene>");
    }
    // Until the user is asked, nothing is permitted.
    void AnswerWith(std::function<bool()> answer) {
        // The first call is the look whether permission is already there and gives false. The
        // second counts as asking the user: it runs the answer once and keeps the result, which
        // all later calls repeat. The look is remembered in the function itself, but "asked"
        // belongs to the fixture, so a test that sets a new answer has to put it back to false
        // first.
        Device::AnswerPermissions([this, answer, looked = false](std::string_view) mutable {
            if (!std::exchange(looked, true)) return false;
            if (!std::exchange(asked, true)) permitted = answer();
            return permitted;
        });
    }
    void PutInTheWayOfTheDatabase() const { Files::MakeFolder(InTheWay()); }
    // Making this folder also makes its parent, which has the name of the database file, so no
    // database can be opened or written there.
    Path InTheWay() const { return DataFolder() / "somavista.sqlite/in the way"; }
    // Counts the log lines that are exactly this text, so a change to the wording of that message
    // changes the count to 0.
    static int Attempts() {
        const std::vector<std::string> log = Logged();
        return static_cast<int>(std::count(log.begin(), log.end(), "Initialize database"));
    }

    bool asked = false;
    bool permitted = false;
};

}  // namespace

TEST_F(PermissionTest, IsOnlyAskedForWhenTheDatabaseDoesNotOpen) {
    // Stands for a permission that really helps: it clears the way while the user is being asked,
    // so the second attempt succeeds.
    const auto mend = [this] {
        std::filesystem::remove_all(InTheWay().parent_path());
        return true;
    };
    // The number of attempts shows the path taken. A database that opens needs one and no
    // question. After a yes there is exactly one more, whether it helps or not; after a no there
    // is none.
    const struct {
        const char* what;
        bool isBlocked;
        std::function<bool()> answer;
        bool asks;
        int attempts;
        bool goesOn;
    } cases[] = {
        {"opens at once", false, [] { return true; }, false, 1, true},
        {"opens with the permission", true, mend, true, 2, true},
        {"does not open with it either", true, [] { return true; }, true, 2, false},
        {"is refused", true, [] { return false; }, true, 1, false},
    };
    for (const auto& start : cases) {
        SCOPED_TRACE(start.what);
        if (start.isBlocked) PutInTheWayOfTheDatabase();
        Log::StartRecording();
        asked = false;
        AnswerWith(start.answer);
        SceneManager::Load("permission_scene");
        Step(20, 0.1f);
        EXPECT_EQ(asked, start.asks);
        EXPECT_EQ(Attempts(), start.attempts);
        EXPECT_EQ(FindNode("Next") != nullptr, start.goesOn);
        // The texts come from the database, so finding one shows that it was really opened and
        // read, not just that the next scene appeared.
        EXPECT_EQ(atlas::LocalizationManager::Instance().Get("Menu_Undo").has_value(), start.goesOn);
        EXPECT_EQ(atlas::StartScreen::HasFailed(), !start.goesOn);
        // Removes the folder in the way or the database just installed, whichever is there, so
        // that the next case does not start with the leftovers of this one.
        std::filesystem::remove_all(DataFolder() / "somavista.sqlite");
        Restart();
    }
}

TEST_F(PermissionTest, ANextSceneThatCannotBeLoadedIsTold) {
    // The scene file can be read, but the node uses something that does not exist. The failure
    // therefore comes after the database has opened, and must still reach the error box with the
    // scene's name.
    WriteAsset("scenes/init_scene.xml", "<scene><node name='Next' use='nothing'/></scene>");
    SceneManager::Load("permission_scene");
    Step(20, 0.1f);
    ASSERT_TRUE(atlas::StartScreen::HasFailed());
    EXPECT_THAT(FindNode("Error")->Find("Card/Reason")->Get<Label>()->Text(), testing::HasSubstr("init_scene"));
    FindNode("Error")->Find("Card/Buttons/Quit")->Get<Button>()->Click();
    EXPECT_TRUE(Application::IsQuitting());
}

TEST_F(PermissionTest, ACanvasMayWaitForIt) {
    // The attributes give paths to nodes below the gate. Rest is inactive in the file, so it can
    // only be seen active if the permission has switched it on; with a refusal it stays off and
    // the error is shown instead.
    WriteAsset("scenes/gate.xml", R"(<scene>
        <node name="Theme" use="theme"/>
        <node name="Gate"><Canvas/>
          <AndroidPermission canvas="Rest" dbErrorMessage="Error" dbErrorExitButton="Error/Card/Buttons/Quit"/>
          <node name="Rest" active="false"/>
          <node name="Error" use="shell/start-error"/>
        </node></scene>)");
    for (const bool answer : {true, false}) {
        asked = false;
        AnswerWith([answer] { return answer; });
        SceneManager::Load("gate");
        Step(10, 0.1f);
        EXPECT_EQ(FindNode("Rest")->ActiveSelf(), answer);
        EXPECT_EQ(FindNode("Error")->ActiveSelf(), !answer);
    }
}

TEST_F(PermissionTest, TheCameraNeedsNone) {
    auto& bridge = atlas::PermissionsIOS::Instance();
    bool granted = false;
    // No step is taken before the result is checked, so the callback has to be called within this
    // very call.
    bridge.VerifyCameraPermission([&](bool isGranted) { granted = isGranted; });
    EXPECT_TRUE(granted);
    SceneManager::Load("init_scene");
    EXPECT_EQ(&atlas::PermissionsIOS::Instance(), &bridge) << "one for all scenes";
}
