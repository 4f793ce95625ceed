// A start that fails is never taken for a success: not by the user, the terminal, or whoever reads the exit code.
#include <sys/resource.h>

#include <csignal>

#include "bookmarks/store/AutoSaveController.h"
#include "content/database/DataControl.h"
#include "engine/io/Resources.h"
#include "engine/io/Settings.h"
#include "engine/scene/Scene.h"
#include "shell/Program.h"
#include "shell/start/StartNotices.h"
#include "shell/start/StartScreen.h"
#include "support/AtlasProgram.h"
#include "support/ContentDatabase.h"
#include "support/GltfFile.h"

using namespace atlas;
using namespace engine;
using testing::HasSubstr;

namespace {

struct FailedStartTest : AtlasProgram {
    FailedStartTest() {
        ExpectError("");
        Files::MakeFolder(Own("db"));
    }
    // A place in the content folder of this test. ExpectRefusal lists that folder first, so a file
    // put here stands in front of the one in the sample atlas.
    Path Own(std::string_view path) const { return DataFolder() / "content" / path; }
    // Copies the sample anew before it runs the statements, so that faults don't pile up from one
    // call to the next and the sample itself stays as it is.
    void ChangeDatabase(const std::string& sql) const {
        Files::Copy(SampleAtlas() / "db/somavista.sqlite", Own("db/somavista.sqlite"));
        content_database::Run(Own("db/somavista.sqlite"), sql);
    }
    static std::string InBox(std::string_view part) {
        return FindNode("Loading")->Find("Error/Card")->Find(part)->Get<Label>()->Text();
    }

    void ExpectRefusal(const std::string& reason, const std::string& advice = "content is missing or damaged",
                       bool withSample = true) {
        // Takes one failing start from beginning to end: runs it until it gives up, checks the
        // terminal, the box, the exit code and what was stored, and restarts for the next call.
        // Without the sample only the test's own folder and the assets can supply content.
        SCOPED_TRACE(reason);
        Resources::SetFolders({Own(""), withSample ? SampleAtlas() : Own(""), SourceFolder() / "assets"});
        testing::internal::CaptureStderr();
        // exchange hands over the present value and flips it, so the first call uses one layout
        // and the second the other. Tests that call this twice with the same fault see both.
        Program::Begin(std::exchange(_isPhone, !_isPhone));
        // Stops at a success as well, so a start that wrongly gets through is reported at once and
        // not after 10,000 frames.
        for (int frame = 0; frame < 10'000 && !StartScreen::HasFailed() && !Program::HasArrived(); ++frame) Step(0.1f);
        // Counted as soon as the start has failed. The next 40 frames, 4 s, must not add to it.
        const std::size_t errors = Logged(LogLevel::Error).size();
        Step(40, 0.1f);
        // The captured text is fetched before the first check that can leave the function; a
        // capture left open would break the next one.
        EXPECT_THAT(testing::internal::GetCapturedStderr(), HasSubstr(reason));
        ASSERT_TRUE(StartScreen::HasFailed());
        EXPECT_THAT(InBox("Reason"), HasSubstr(reason));
        EXPECT_THAT(InBox("Message"), HasSubstr(advice));
        EXPECT_FALSE(SceneManager::Find("main_scene"));
        EXPECT_EQ(Logged(LogLevel::Error).size(), errors) << "nothing goes on failing behind the box";
        Application::Quit();  // as by closing the window
        // The window was closed in the usual way, and still the exit code has to tell of the
        // failure.
        EXPECT_EQ(Application::Run(), 1);
        EXPECT_FALSE(Files::Exists(AutoSaveController::File()));
        EXPECT_FALSE(Settings::Has("FirstRun") || Settings::Has("FirstVersionRun")) << "nobody has been greeted yet";
        Restart();
    }

private:
    bool _isPhone = false;  // the layouts take turns
};

// The whole program, in a process of its own, which gets the signal as soon as the condition holds.
[[noreturn]] void RunUntilSignal(ProgramOptions options, int signal, bool (*when)()) {
    options.width = options.height = 100;
    if (options.dataFolder.empty()) options.dataFolder = ScratchFolder() / "data";
    // A process inherits ignored signals from its parent, as SIGHUP under nohup. Setting the
    // default first makes the outcome depend on the program alone.
    std::signal(signal, SIG_DFL);
    Application::AddPhase(FramePhase::Update, [=] {
        // Asked in each frame, so the signal comes from within the running loop and not before the
        // program has started it.
        if (when()) std::raise(signal);
    });
    // Passes on the code that Run returns, which is what the signal test compares.
    std::exit(Program::Run(options));
}

}  // namespace

TEST_F(FailedStartTest, AFaultyDatabaseIsNamed) {
    // Each pair holds the statements that spoil the database and a part of the reason to be shown.
    // The view named region yields rows without end, as its recursion has no condition, so the
    // reader must stop by itself. 2147483647 still fits into 32 bits and is refused for its size,
    // not for its type.
    const std::pair<std::string, std::string> faults[] = {
        {"DROP TABLE content_skeleton", "no such table: content_skeleton"},
        {"DROP TABLE LocalizationData", "no such table: LocalizationData"},
        {"DROP TABLE Languages", "no such table: Languages"},
        {"DROP TABLE region", "no such table: region"},
        {"DROP TABLE sex_object_data", "no such table: sex_object_data"},
        {"DROP TABLE hierarchy_body_region", "no such table: hierarchy_body_region"},
        {"ALTER TABLE content_skeleton RENAME latin TO greek", "no such column: latin"},
        {"ALTER TABLE skeletal_hierarchy_parts RENAME color TO hue", "no such column: color"},
        {"INSERT INTO LocalizationData VALUES (900001, 1, 'Echo', ''), (900002, 1, 'Echo', '')", "the text Echo twice"},
        {"UPDATE region SET neighbours = ',' WHERE id = 1",
         "in the table region, row 1, column neighbours: The neighbours \",\" of a region have no side"},
        {"ALTER TABLE region RENAME TO old; CREATE VIEW region AS WITH RECURSIVE n(id) AS (VALUES(1) UNION ALL SELECT "
         "id + 1 FROM n) SELECT n.id, name, cloned, neighbours FROM n, old",
         "has no end"},
        {"UPDATE hierarchy_skeleton SET level = 2147483647 WHERE object_id = 'femur'",
         "column level: it should be at most"},
    };
    for (const auto& [sql, reason] : faults) {
        ChangeDatabase(sql);
        ExpectRefusal(reason);
    }
}

TEST_F(FailedStartTest, LeavesEditsAloneAndTheNextStartTellsWhereTheyAre) {
    // The working copy in the data folder, apart from the content database that ChangeDatabase
    // spoils.
    const Path place = SqliteDatabase::GetDbFilePath(DataControl::DB_NAME);
    Files::Copy(SampleAtlas() / "db/somavista.sqlite", place);
    content_database::Run(place, "UPDATE skeletal_hierarchy_parts SET comment = 'mine'");
    const Bytes edits = Files::ReadBytes(place);
    // SQLite looks for a rollback journal under the name of the database with this ending. The two
    // belong together, so whatever moves the one has to move the other.
    Files::Write(place.string() + "-journal", "of a killed program");
    BecomeAdministrator();
    ChangeDatabase("UPDATE hierarchy_skeleton SET level = 'x' WHERE object_id = 'femur'");
    ExpectRefusal("column level: it should be a whole number and is text");
    // Compared byte by byte: a start that fails must not have opened the user's edits for writing
    // or replaced them.
    EXPECT_EQ(Files::ReadBytes(place), edits);

    // The first start shows the notice and ends without an answer, so the second shows it again.
    // There it is confirmed, and the third stays silent. Being shown is thus not enough to count
    // as read.
    for (int start = 0; start < 3; ++start) {
        Open();
        StartNotices::TellSoon();
        Settle();
        EXPECT_EQ(IsSeen("Dialog/Window"), start < 2) << "until the user has closed it";
        if (start < 2) EXPECT_THAT(TextOf("Dialog/Window/Card/Message"), HasSubstr("somavista.edited.sqlite"));
        if (start == 1) Press("Dialog/Window/Card/Buttons/Confirm");
        Restart();
    }
    // The edits are now under another name, with the same bytes, and the journal has gone with
    // them.
    EXPECT_EQ(Files::ReadBytes(DataFolder() / "somavista.edited.sqlite"), edits);
    EXPECT_EQ(Files::ReadText(DataFolder() / "somavista.edited.sqlite-journal"), "of a killed program");
}

TEST_F(FailedStartTest, AMissingDatabaseIsCalledMissing) {
    for (int start = 0; start < 2; ++start) {
        // That of another atlas, which was started before.
        Files::Copy(SampleAtlas() / "db/somavista.sqlite", SqliteDatabase::GetDbFilePath(DataControl::DB_NAME));
        // Without the sample there is no content database, and the copy left in the data folder
        // must not be taken for one. Two rounds cover both layouts.
        ExpectRefusal("There is no content database: the content folder lacks", "content is missing", false);
    }
    // The link leads to a perfectly good database, so the refusal is about where it points.
    // Nothing may exist under this name yet, or creating the link throws.
    std::filesystem::create_symlink(SampleAtlas() / "db/somavista.sqlite", Own("db/somavista.sqlite"));
    ExpectRefusal(
        "There is no content database: \"" + Own("db/somavista.sqlite").string() + "\" leads out of its folder",
        "content is missing", false);
}

TEST_F(FailedStartTest, AModelOfSomethingElseIsRefused) {
    Files::MakeFolder(Own("Models"));
    // The first root has the name of a body system but nothing below it that counts as a
    // structure; the second fails already by its name.
    const std::pair<const char*, const char*> roots[] = {{"skeleton", "The model holds no structure"},
                                                         {"Scene", "Its root \"Scene\" is no body system"}};
    for (const auto& [root, reason] : roots) {
        support::GltfFile model;
        const int mesh = model.AddMesh(*Mesh::Cube(), -1);
        // The inner call makes the root, and its result becomes the parent of the teapot, a cube
        // with a tag.
        model.AddNode("teapot", model.AddNode(root), mesh, {{"tag", tinygltf::Value(std::string("Model"))}});
        Files::Copy(model.Save("teapot.glb"), Own("Models/main_scene.glb"));
        ExpectRefusal(reason, "Mend it, or choose another");
    }
}

TEST_F(FailedStartTest, AMissingModelIsNamedWithItsFolder) {
    // Changes nothing; the call is made for the copy. Database and quality setup have to be sound
    // here, so that the start gets as far as the model and fails for the lack of it.
    ChangeDatabase("SELECT 1");
    Files::MakeFolder(Own("Quality"));
    Files::Copy(SampleAtlas() / "Quality/Quality Setup.json", Own("Quality/Quality Setup.json"));
    ExpectRefusal("There is no model \"Models/main_scene\": no such .glb or .gltf in " + Own("").string(),
                  "Mend it, or choose another", false);
}

TEST_F(FailedStartTest, AFullDataFolderIsNotBlamedOnTheContent) {
    rlimit usual{};
    getrlimit(RLIMIT_FSIZE, &usual);
    // Lowers only the soft limit, to 100,000 bytes for a file. The hard limit stays, because a
    // process without privileges could not raise it again.
    const rlimit little{100'000, usual.rlim_max};
    // By default this signal ends the process when a file grows beyond the limit. Ignored, it lets
    // the write fail with an error that the program can report.
    std::signal(SIGXFSZ, SIG_IGN);
    setrlimit(RLIMIT_FSIZE, &little);
    for (int layout = 0; layout < 2; ++layout)
        ExpectRefusal("Its data folder cannot be written", "Make room in its data folder");
    // The limit holds for the whole process, so it is lifted before the next run, which has to
    // write its files in full.
    setrlimit(RLIMIT_FSIZE, &usual);

    // What ran yesterday needs no room.
    Open();
    Restart();
    setrlimit(RLIMIT_FSIZE, &little);
    Open();
    TapStructure("femur");
    EXPECT_EQ(TextOf("Selected/Names/Title"), "Femur (left)");
    setrlimit(RLIMIT_FSIZE, &usual);
}

TEST(SignalTest, EndsTheProgramInOrderAndHidesNoFailure) {
    using testing::ExitedWithCode;
    // In this style the child starts the test program afresh instead of going on in a mere fork,
    // which matters where other threads may be running.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto atOnce = [] { return true; };
    EXPECT_EXIT(RunUntilSignal({}, SIGHUP, atOnce), ExitedWithCode(0), "");
    // The signal arrives before the picture is written. Ending in order is then not a success: the
    // caller asked for a file and didn't get it.
    EXPECT_EXIT(RunUntilSignal({.screenshot = ScratchFolder() / "never.png"}, SIGTERM, atOnce), ExitedWithCode(1),
                "ended without writing");
    // The signal is raised only once the start has failed, so the code 1 must outlast an orderly
    // end.
    EXPECT_EXIT(RunUntilSignal({.contentFolder = ScratchFolder()}, SIGTERM, StartScreen::HasFailed), ExitedWithCode(1),
                "cannot start. There is no content database");
    // /dev/null is a device, so no folder can be made below it, whatever rights the user has.
    EXPECT_EXIT(RunUntilSignal({.dataFolder = "/dev/null/data"}, SIGTERM, StartScreen::HasFailed), ExitedWithCode(1),
                "cannot start. Its data folder .*/dev/null/data.*no folder");
}
