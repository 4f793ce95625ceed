// Real processes that are killed or asked to end while they save.
#include <gmock/gmock.h>
#include <sys/wait.h>
#include <unistd.h>

#include <thread>

#include "body/model/BodyModelManager.h"
#include "bookmarks/Posters.h"
#include "bookmarks/store/AutoSaveController.h"
#include "bookmarks/store/BookmarkFactory.h"
#include "common/SettingsStore.h"
#include "content/database/DataControl.h"
#include "engine/io/Settings.h"
#include "shell/start/StartNotices.h"
#include "support/AtlasProgram.h"
#include "support/Folders.h"

using namespace atlas;
using namespace engine;
using namespace std::chrono_literals;

namespace {

// Checks what saving leaves on the disk when a process is killed, receives a signal, or shares its
// data folder with another. For the kill test, a forked copy of the tests saves round after round
// and reports finished rounds through a pipe, and the parent kills it and compares files and
// database with the reports. The other tests start the built program through StartAtlas, which
// forks and executes it with its own log, and judge it by its exit status and what lies in its
// folder. StatusOf has to follow a start or a kill, since it waits for the child's end.
struct SavingSweep : AtlasProgram {
    // What the saving process tells of each round that is done.
    struct Report {
        int round, id;
    };

    // Without a process, its number would stand for all that there are.
    static pid_t Fork() {
        const pid_t child = fork();
        if (child < 0) throw std::system_error(errno, std::generic_category(), "no process can be started");
        return child;
    }

    // The round shows in the height of the body. What fails ends the process with its reason on the terminal: it would
    // go on as a second run of the tests otherwise, and delete the folder of the first.
    [[noreturn]] static void SaveUntilKilled(int round, int reports) noexcept {
        for (;; ++round) {
            BodyModelManager::Instance().BodyModelNode()->SetPosition({0, round, 0});
            const Bookmark scene =
                BookmarkFactory::CreateBookmarkOfWhatLasts(BodyModelManager::Instance().GetBodyModel(), ToText(round));
            // Both saves come before the report, so a report in the pipe vouches for a finished
            // round. A kill between the autosave and the report leaves a file that is one round
            // ahead of the last report.
            Report report{round, Saved(scene)->id};
            FindFirst<AutoSaveController>()->Save();
            // So few bytes go into a pipe in one piece, which means that the reader gets whole
            // reports. _exit skips the destructors and exit handlers that the child has inherited
            // from the tests.
            if (write(reports, &report, sizeof report) != sizeof report) _exit(1);
        }
    }

    // What it logs goes to the file DATA.log.
    static pid_t StartAtlas(const Path& data, std::vector<std::string> arguments = {}) {
        arguments.insert(arguments.begin(),
                         {(BuildFolder() / "bin/atlas").string(), "--log", "--size", "320x200", "--data", data});
        // execv wants pointers that end with a null. They point into the strings of arguments,
        // which must not change from here on.
        std::vector<char*> words;
        for (std::string& argument : arguments) words.push_back(argument.data());
        words.push_back(nullptr);
        const std::string log = data.string() + ".log";
        // Emptied before the fork, so that HasAskedForTheLanguage can read it at once and finds
        // nothing of an earlier run.
        Files::Write(log, "");
        const pid_t child = Fork();
        if (child != 0) return child;
        // An ignored signal stays ignored across execv, and the program would then inherit that
        // from whatever started the tests.
        for (const int number : {SIGINT, SIGTERM, SIGHUP}) std::signal(number, SIG_DFL);
        if (!std::freopen(log.c_str(), "w", stderr)) _exit(127);
        execv(words.front(), words.data());
        // Reached only when execv has failed, as it doesn't return otherwise.
        _exit(127);
    }
    // As a first start does when it has arrived.
    static bool HasAskedForTheLanguage(const Path& data) {
        return Files::ReadText(data.string() + ".log").find("LanguagePanel Opened") != std::string::npos;
    }
    static std::string HowEnded(int status) {
        return WIFSIGNALED(status) ? strsignal(WTERMSIG(status)) : Format("exit code {0}", WEXITSTATUS(status));
    }
    static int StatusOf(pid_t child) {
        // Stays -1 when waitpid fails, for instance because the child was already collected. An
        // expected 0 then fails as well.
        int status = -1;
        waitpid(child, &status, 0);
        return status;
    }
};

}  // namespace

TEST_F(SavingSweep, WhatWasReportedAsSavedSurvivesAKill) {
    Open();
    FindFirst<AutoSaveController>()->Save();
    std::vector<Report> reported;
    int stored = 0;
    for (int kill = 0; kill < 200; ++kill) {
        int ends[2];
        ASSERT_EQ(pipe(ends), 0);
        const pid_t child = Fork();
        if (child == 0) SaveUntilKilled(stored + 1, ends[1]);
        // As long as the parent held a writing end, read would wait for more after the child's
        // death instead of reporting the end, and the loop that empties the pipe would hang.
        close(ends[1]);
        const auto take = [&] {
            Report report;
            if (read(ends[0], &report, sizeof report) != sizeof report) return false;
            reported.push_back(report);
            stored = report.round;
            return true;
        };
        // Somewhere in the rounds after the first one, however long they take here.
        const auto began = std::chrono::steady_clock::now();
        if (!take()) FAIL() << "the saving process has ended by itself: " << HowEnded(StatusOf(child));
        // If the first round took 10 ms, the kill comes 0 to 20 ms after its report.
        std::this_thread::sleep_for(Random::Float(0, 2) * (std::chrono::steady_clock::now() - began));
        ::kill(child, SIGKILL);
        // Once the child is gone, nothing can be added to the pipe. What it reported before the
        // kill may still lie in there and is taken next.
        StatusOf(child);
        while (take()) {
        }
        close(ends[0]);

        const int found =
            static_cast<int>(BookmarkFactory::Load(AutoSaveController::File()).value().scene.bodyPosition->y);
        // With 7 as the last report, the file holds 7, or 8 if the kill fell between the autosave
        // and the report of round 8. The next child then starts with 9.
        ASSERT_THAT(found, testing::AnyOf(stored, stored + 1));
        stored = found;
    }

    const BookmarkList found = BookmarkDatabase().GetUserBookmarks();  // a damaged file would be logged
    for (const Report& report : reported) {
        const auto bookmark = std::ranges::find(found, report.id, &Bookmark::id);
        ASSERT_NE(bookmark, found.end());
        EXPECT_EQ((*bookmark)->name, ToText(report.round));
        EXPECT_EQ(Image::Load((*bookmark)->TexturePreviewFullPath()).Width(), 4);
    }
}

TEST_F(SavingSweep, SignalsQuitInOrderAndAScreenshotWritesNoAutosave) {
    for (const int number : {SIGINT, SIGTERM, SIGHUP}) {
        // A folder for each signal, so that each start is a first one.
        const Path data = DataFolder() / ToText(number);
        const pid_t child = StartAtlas(data);
        // Also stops when the child has ended early, as the panel would never show up in its log.
        // That call has collected it, so StatusOf gives -1 below and the test fails.
        while (!HasAskedForTheLanguage(data) && waitpid(child, nullptr, WNOHANG) == 0)
            std::this_thread::sleep_for(20ms);
        kill(child, number);
        // The raw status is 0 only for a regular exit with code 0; death by the signal itself
        // gives another number.
        EXPECT_EQ(StatusOf(child), 0) << strsignal(number);
        EXPECT_TRUE(Files::Exists(data / "autosave")) << strsignal(number);
    }
    EXPECT_EQ(StatusOf(StartAtlas(DataFolder() / "picture", {"--screenshot", DataFolder() / "picture.png"})), 0);
    EXPECT_FALSE(Files::Exists(DataFolder() / "picture/autosave"));
}

TEST_F(SavingSweep, ASecondAtlasOnTheSameFolderTakesNothingAway) {
    const auto noteOf = [](const Path& database) {
        const auto rows = SqliteDatabase::OpenExisting(database)->ExecuteQuery(
            "SELECT comment FROM skeletal_hierarchy_parts LIMIT 1");
        return rows.value().Rows().at(0)["comment"].TextOrNone();
    };
    // Without a WHERE the note goes into all rows, so noteOf may read whichever comes first.
    const auto edit = [](const std::string& note) {
        DataControl::Instance().Connection().ExecuteNonQuery("UPDATE skeletal_hierarchy_parts SET comment = ?", {note});
    };
    BecomeAdministrator();
    Open();
    const Path installed = SqliteDatabase::GetDbFilePath(DataControl::DB_NAME);
    edit("first");
    SettingsStore::SetUserBookmarkFolders({{{"1", "Exam"}}});
    Settings::Save();
    // The second program runs to its end on the folder that this one still has open.
    EXPECT_EQ(StatusOf(StartAtlas(DataFolder(), {"--screenshot", DataFolder() / "picture.png"})), 0)
        << Files::ReadText(DataFolder().string() + ".log");
    EXPECT_EQ(noteOf(installed), "first");
    edit("second");
    EXPECT_THAT(SettingsStore::GetUserBookmarkFolders().value().Folders, testing::SizeIs(1));

    Restart();
    Open();
    StartNotices::TellSoon();
    // After the restart the second note is gone from the installed database but kept in a copy
    // beside it, which the dialog has to name.
    EXPECT_NE(noteOf(installed), "second");
    EXPECT_EQ(noteOf(DataFolder() / "somavista.edited.sqlite"), "second");
    Step(5, 0.1f);
    EXPECT_THAT(TextOf("Dialog/Window/Card/Message"), testing::HasSubstr("somavista.edited.sqlite"));
}
