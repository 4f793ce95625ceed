/*
 * Checks file access, resource loading and settings against real files in a scratch folder. The
 * fixture makes a resource folder named inside with a secret file next to it, points the global
 * Resources and Files at this tree and starts recording the log. Tests then write files by hand,
 * call the engine and look at the results, the files on disk or the last log entry.
 */
#include "engine/io/Files.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "engine/base/Log.h"
#include "engine/io/Resources.h"
#include "engine/io/Settings.h"
#include "support/Folders.h"

using namespace engine;
namespace fs = std::filesystem;

namespace {

struct Palette {
    std::string name;
    std::vector<int> steps;
};
BOOST_DESCRIBE_STRUCT(Palette, (), (name, steps))

class FilesTest : public testing::Test {
protected:
    FilesTest() : _folder(ScratchFolder() / "files") {
        Files::MakeFolder(_folder / "inside");
        Files::Write(_folder / "secret.txt", "secret");
        Resources::SetFolders({_folder / "inside"});
        Files::SetDataFolder(_folder / "data");
        Log::StartRecording();
    }
    ~FilesTest() override {
        fs::remove_all(_folder);
        Resources::SetFolders(_usualFolders);
    }

    Path _folder;
    // Filled before the constructor's body runs, so it holds the folders from before SetFolders,
    // which the destructor puts back for later tests.
    std::vector<Path> _usualFolders = Resources::Folders();
};

}  // namespace

TEST_F(FilesTest, AFailedWriteLeavesTheOldFileWhole) {
    const Path file = _folder / "a.txt";
    Files::Write(file, "old");
    Files::MakeFolder(file.native() + ".part");  // where the new content would have to be written
    EXPECT_THROW(Files::Write(file, "new"), FileError);
    EXPECT_EQ(Files::ReadText(file), "old");
    fs::remove(file.native() + ".part");
    Files::Write(file, "new");
    EXPECT_EQ(Files::ReadText(file), "new");
    // The sorted list also shows that the successful write has left no .part file behind.
    EXPECT_EQ(Files::List(_folder),
              (std::vector<Path>{file, _folder / "data", _folder / "inside", _folder / "secret.txt"}));
    EXPECT_THROW(Files::Copy(_folder / "missing", file), FileError);
    EXPECT_EQ(Files::ReadText(file), "new");
    EXPECT_THROW(Files::ReadText(_folder), FileError);
    try {
        Files::ReadBytes(_folder / "missing");
        FAIL();
    } catch (const FileError& error) {
        EXPECT_THAT(error.what(), testing::AllOf(testing::HasSubstr("missing"), testing::HasSubstr("No such file")));
    }
}

// The names try to get out by climbing, by an absolute path and through links to a file, to a
// folder and to a file that does not exist yet. The empty name and the dot are refused too, since
// they mean the folder itself and not something in it.
TEST_F(FilesTest, ForeignNamesStayInside) {
    fs::create_symlink(_folder / "secret.txt", _folder / "inside/link.txt");
    fs::create_symlink(_folder / "later.txt", _folder / "inside/dangling.txt");
    fs::create_directory_symlink(_folder, _folder / "inside/up");
    Files::Write(_folder / "inside/a.txt", "fine");
    for (const char* name :
         {"../secret.txt", "/etc/passwd", "link.txt", "dangling.txt", "up/secret.txt", "", ".", "a/../../secret.txt"})
        EXPECT_EQ(Files::Inside(_folder / "inside", name), std::nullopt) << name;
    EXPECT_EQ(Files::Inside(_folder / "inside", "a.txt"), _folder / "inside/a.txt");
    // Neither the folder new nor the file exists; a name is accepted before anything is created
    // under it.
    EXPECT_EQ(Files::Inside(_folder / "inside", "new/b.txt"), _folder / "inside/new/b.txt");

    EXPECT_EQ(Resources::Load<TextAsset>("../secret"), nullptr);
    EXPECT_EQ(Resources::Load<TextAsset>("/etc/passwd"), nullptr);
    EXPECT_EQ(Resources::Load<TextAsset>("link"), nullptr);
    EXPECT_EQ(Resources::Load<TextAsset>("a")->text, "fine");
}

TEST_F(FilesTest, ResourcesAreSharedWhileTheyAreHeld) {
    Files::MakeFolder(_folder / "inside/Colours");
    Files::Write(_folder / "inside/Colours/Warm.json", R"({"name":"warm","steps":[1,2]})");
    Files::Write(_folder / "inside/Colours/broken.json", "{");
    const int before = Resources::LoadCount();
    std::shared_ptr<Palette> palette = Resources::Load<Palette>("Colours/Warm");
    ASSERT_TRUE(palette);
    EXPECT_EQ(palette->steps, (std::vector{1, 2}));
    // Other letter case finds the same object without a second load, so the count has risen by one
    // in all.
    EXPECT_EQ(Resources::Load<Palette>("colours/warm"), palette);
    EXPECT_EQ(Resources::LoadCount(), before + 1);

    // Drops the last holder. The cache does not keep the palette alive by itself, so the next load
    // reads the file again and counts a second time.
    palette.reset();
    EXPECT_TRUE(Resources::Load<Palette>("Colours/Warm"));
    EXPECT_EQ(Resources::LoadCount(), before + 2);
    EXPECT_EQ(Resources::Load<Palette>("Colours/broken"), nullptr);
    EXPECT_THAT(Log::Recorded().back().text, testing::HasSubstr("broken.json"));
}

TEST_F(FilesTest, ProgramsThatShareTheirSettingsWriteOnlyWhatTheyHaveChanged) {
    const Path file = Files::DataFolder() / "settings.json";
    Files::Write(file, R"({"language": 1, "folders": "old", "gone": 1})");
    Settings::Reload();
    Settings::SetInt("quality", 3);
    Settings::Delete("gone");
    Files::Write(file, R"({"language": 2, "folders": "old, new", "gone": 1, "window": "wide"})");  // by the other one
    // Save must merge the changes made here into the file as it is now. Writing out everything
    // read at the first Reload would put language back to 1 and lose window, while keeping the
    // file as it is would bring gone back.
    Settings::Save();
    Settings::Reload();
    EXPECT_EQ(Settings::GetInt("language"), 2);
    EXPECT_EQ(Settings::GetText("folders"), "old, new");
    EXPECT_EQ(Settings::GetText("window"), "wide");
    EXPECT_EQ(Settings::GetInt("quality"), 3);
    EXPECT_FALSE(Settings::Has("gone"));
}

TEST_F(FilesTest, SettingsOutliveTheProgram) {
    EXPECT_EQ(Settings::GetInt("Count", 3), 3);
    Settings::SetInt("Count", 5);
    // The quotation mark has to be escaped in JSON and the bytes beyond ASCII must come back
    // unchanged.
    Settings::SetText("Name", "\xC3\xA9\"");
    Settings::SetText("Gone", "x");
    Settings::Delete("Gone");
    Settings::Save();
    Settings::Reload();
    EXPECT_EQ(Settings::GetInt("Count"), 5);
    EXPECT_EQ(Settings::GetText("Name"), "\xC3\xA9\"");
    EXPECT_EQ(Settings::GetText("Count", "no text"), "no text");
    EXPECT_FALSE(Settings::Has("Gone"));
    // Setting names depend on letter case, unlike the resource names above.
    EXPECT_FALSE(Settings::Has("count"));

    const Path file = Files::DataFolder() / "settings.json";
    Files::Write(file, "{\"Count\":");
    // Unreadable JSON does not throw: the settings start without the old values, an error is
    // logged and the text is kept in a .damaged file.
    Settings::Reload();
    EXPECT_FALSE(Settings::Has("Count"));
    EXPECT_EQ(Log::Recorded().back().level, LogLevel::Error);
    EXPECT_EQ(Files::ReadText(file.native() + ".damaged"), "{\"Count\":");
    Settings::Save();
    Settings::Reload();
    // The note about the damage is itself a setting, so it survives the Save and Reload and can
    // still be read later.
    EXPECT_THAT(Settings::GetText(Settings::DamageNote), testing::HasSubstr("settings.json.damaged"));
}
