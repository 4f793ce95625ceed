// Files as anybody may have put them among the user's ePosters. What is sound is used; the rest stays as it is, and
// nothing outside the folder is touched or shown.
#include <gmock/gmock.h>
#include <sys/resource.h>
#include <sys/stat.h>

#include "bookmarks/Posters.h"
#include "bookmarks/editing/EPosterPreviewLoader.h"
#include "engine/base/Async.h"
#include "support/PngFile.h"
#include "support/TestWorld.h"

using namespace atlas;
using namespace engine;
using namespace testing;

namespace {

// A record without an ID gives the store a reason to write its file back with a new one, as the
// migration test in StoreTest.cpp expects. That makes it the sharpest probe for files that must be
// left alone.
Bookmark WithoutGuid(std::string name) {
    Bookmark bookmark = Named(std::move(name));
    bookmark.uniqueID.reset();
    return bookmark;
}

// The store keeps the records it has read, so a test puts its files in place before the first call
// or calls Restart() in between.
std::vector<std::string> Listed() { return NamesOf(Store().GetUserBookmarks()); }

struct OutsideDataTest : TestWorld {
    OutsideDataTest() { Log::SetEnabled(false); }

    // What its cell in the gallery gets to show.
    static EPosterPreviewLoader::Preview PreviewOf(const std::string& location) {
        // The callback writes into this local, so the rounds below have to bring the answer before
        // the function returns. It stays empty when no picture arrives, and the tests read that as
        // false.
        EPosterPreviewLoader::Preview shown;
        EPosterPreviewLoader::Instance().GetPreview(Node::Create("cell"), location,
                                                    [&](const auto& preview) { shown = preview; });
        for (int i = 0; i < 4; ++i) Background::FinishAll(), Step(0.11f);
        return shown;
    }
};

}  // namespace

TEST_F(OutsideDataTest, WhatIsNoEPosterStaysAsItIs) {
    Bookmark newer = WithoutGuid("newer");
    newer.version = 2;
    // Only the third is an ePoster. The fourth has a name and a version and still does not count,
    // and the last holds a sound record one level too deep.
    const std::pair<std::string, std::string> files[] = {
        {"empty.bookmarkx", "{}"},
        {"list.bookmarkx", "[]"},
        {"newer.bookmarkx", Replace(ToBookmarkJson(newer), "{\"builtIn\"", "{\"lens\":5,\"builtIn\"")},
        {"settings.bookmarkx", R"({"name":"x","version":1})"},
        {"wrapped.bookmarkx", R"({"poster":)" + ToBookmarkJson(Named("wrapped")) + "}"},
    };
    for (const auto& [file, content] : files) Put(file, content);
    // The record of version 2 is listed in spite of its unknown field "lens". It must not be
    // written back to give it an ID, since that could lose the field.
    EXPECT_THAT(Listed(), ElementsAre("newer"));
    for (const auto& [file, content] : files) EXPECT_EQ(Files::ReadText(UserFolder() / file), content);
}

TEST_F(OutsideDataTest, ALinkIsNeverWrittenThrough) {
    const Path foreign = DataFolder() / "foreign.json", older = DataFolder() / "older";
    const std::string content = ToBookmarkJson(WithoutGuid("foreign"));
    const Bytes binary = ToBookmarkObjectFile(WithoutGuid("older"));
    Files::Write(foreign, content);
    Files::Write(older, binary);
    Files::MakeFolder(UserFolder());
    std::filesystem::create_symlink(foreign, UserFolder() / "1.bookmarkx");
    std::filesystem::create_symlink(older, UserFolder() / "2.bookmark");
    // A write through this link would create its missing target, which is why the target must
    // still be absent after the saves.
    std::filesystem::create_symlink(DataFolder() / "nothing", UserFolder() / "3.bookmarkx");
    EXPECT_THAT(Listed(), ElementsAre("foreign", "older"));

    // The first record came through a link. The change has to put a file of its own in the place
    // of that link, or "foreign.json" would take the new content.
    Store().Change(Store().GetUserBookmarks().front(), Named("my own"));
    Files::MakeFolder(UserFolder() / "Previews");
    // The next saves may want this temporary name, and opening it for writing would cut off the
    // foreign file behind it.
    std::filesystem::create_symlink(foreign, UserFolder() / "4.bookmarkx.part");
    for (int i = 0; i < 2; ++i) Saved(Named("new"));
    EXPECT_EQ(Files::ReadText(foreign), content);
    EXPECT_EQ(Files::ReadBytes(older), binary);
    EXPECT_FALSE(Files::Exists(DataFolder() / "nothing"));
    Restart();
    EXPECT_THAT(Listed(), ElementsAre("my own", "older", "new", "new"));
}

TEST_F(OutsideDataTest, LinkedFoldersGoOnWorking) {
    const Path elsewhere = ScratchFolder() / "elsewhere";
    Files::MakeFolder(elsewhere);
    // Creating the link fails if the folder is already there, so nothing may be put or saved
    // before this.
    std::filesystem::create_symlink(elsewhere, UserFolder());
    const BookmarkPtr poster = Saved(Named("mine"));
    EXPECT_THAT(FilesIn(elsewhere), ElementsAre("1.bookmarkx", "Previews/1.preview"));
    EXPECT_TRUE(PreviewOf(poster->TexturePreviewFullPath()));
    Store().Delete(poster);
    EXPECT_THAT(FilesIn(elsewhere), IsEmpty());
    Files::Delete(elsewhere);
}

TEST_F(OutsideDataTest, AMigrationThatWasKilledGoesOn) {
    // Both forms of number 7 hold different ePosters, so the old one may not simply take the name
    // of the new one. It becomes 7-2, and the shared preview is there for both afterwards.
    Put("7.bookmark", Named("older"));
    Put("7.bookmarkx", Named("newer"));
    Put("Previews/7.preview", "picture");
    // Between its two steps: the new form stands under the old name.
    Put("8.bookmark", ToBookmarkJson(Named("half way")));
    EXPECT_THAT(Listed(), ElementsAre("older", "newer", "half way"));
    EXPECT_THAT(FilesIn(UserFolder()), ElementsAre("7-2.bookmarkx", "7.bookmarkx", "8.bookmarkx",
                                                   "Previews/7-2.preview", "Previews/7.preview"));
}

TEST_F(OutsideDataTest, APipeDoesNotHoldUpTheStart) {
    Files::MakeFolder(UserFolder());
    // Opening a pipe for reading blocks until somebody writes, and /dev/zero never ends. A store
    // that opened the first or read the second to its end would hang here instead of failing an
    // expectation.
    ASSERT_EQ(mkfifo((UserFolder() / "1.bookmarkx").c_str(), 0600), 0);
    std::filesystem::create_symlink("/dev/zero", UserFolder() / "2.bookmarkx");
    EXPECT_THAT(Listed(), IsEmpty());
}

TEST_F(OutsideDataTest, APreviewIsReadOnlyFromItsOwnFolder) {
    // The same sound picture is used inside and outside the folder, so a refusal below can only
    // come from its place.
    const Bytes picture = Image(4, 4).EncodePng();
    Files::Write(DataFolder() / "secret.preview", picture);
    Put("Previews/1.preview", std::string(picture.begin(), picture.end()));
    std::filesystem::create_symlink(DataFolder() / "secret.preview", UserFolder() / "Previews/link.preview");
    const std::string previews = (UserFolder() / "Previews/").string();
    EXPECT_TRUE(PreviewOf(previews + "1.preview"));
    // Four ways to the outside: the full path, two steps up from Previews, a link within Previews,
    // and a bare name without a folder.
    for (const std::string& location : {(DataFolder() / "secret.preview").string(), previews + "../../secret.preview",
                                        previews + "link.preview", std::string("secret.preview")})
        EXPECT_FALSE(PreviewOf(location)) << location;
}

TEST_F(OutsideDataTest, APreviewCostsWhatIsShownOfIt) {
    // The head promises 16384 x 16384, about 268 million pixels or 1 GiB at four bytes each. The
    // refusal has to come from the head, before room for the pixels is taken.
    const std::string huge = png_file::Head(16384) + png_file::Chunk("IDAT", std::string(55'000, '\0'));
    Put("Previews/huge.preview", huge);
    const Bytes large = Image(3000, 1500, Color32{9, 9, 9, 255}).EncodePng();
    Put("Previews/large.preview", std::string(large.begin(), large.end()));
    const std::string previews = (UserFolder() / "Previews/").string();
    rusage before{}, after{};
    // ru_maxrss is a peak that does not fall again, so the difference is what the previews add to
    // it. The pictures are encoded before this point so that their cost is left out.
    getrusage(RUSAGE_SELF, &before);
    EXPECT_FALSE(PreviewOf(previews + "huge.preview"));
    EXPECT_THAT(Logged(), Contains(HasSubstr("16384 x 16384 pixels are too many for a preview")));
    const auto shown = PreviewOf(previews + "large.preview");
    getrusage(RUSAGE_SELF, &after);
    ASSERT_TRUE(shown);
    // The longer side is brought down to 1024 and the other follows: 1500 * 1024 / 3000 = 512.
    EXPECT_EQ(std::pair(shown->Width(), shown->Height()), std::pair(1024, 512));
    EXPECT_LT(after.ru_maxrss - before.ru_maxrss, 400'000) << "kilobytes";
}

TEST_F(OutsideDataTest, OfManyPreviewsTheLastOnesAreKept) {
    std::vector<std::string> locations;
    for (int i = 0; i < 40; ++i) locations.push_back(Saved(Named("poster"))->TexturePreviewFullPath());
    // Holding this picture is what keeps the oldest one from being read again below, so the
    // variable is needed although nothing reads it.
    const auto inView = PreviewOf(locations.front());
    for (const std::string& location : locations) PreviewOf(location);
    EPosterPreviewLoader& loader = EPosterPreviewLoader::Instance();
    EXPECT_EQ(loader.ReadCount(), 40);
    PreviewOf(locations.front());
    PreviewOf(locations.back());
    EXPECT_EQ(loader.ReadCount(), 40);
    // The second picture was asked for early and is held by nobody, so it has been dropped and
    // costs one more read.
    PreviewOf(locations[1]);
    EXPECT_EQ(loader.ReadCount(), 41);
}
