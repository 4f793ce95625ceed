/*
 * Runs the ePoster store against files on disk: numbering, migration, changes, deletion, export
 * and failing writes, and then the gallery's search and the preview loader that build on it. Most
 * tests lay out the folder with Put() or Saved(), let the store read it, and compare both its
 * records and the files left behind. The store reads its folder once and keeps the records, so
 * files put there later are seen after Restart(). That is also how the tests tell what is on disk
 * from what is merely in memory.
 */
#include <gmock/gmock.h>

#include "bookmarks/Posters.h"
#include "bookmarks/editing/EPosterPreviewLoader.h"
#include "bookmarks/editing/PreviewFrame.h"
#include "bookmarks/gallery/EPosterQuery.h"
#include "bookmarks/store/FolderStructure.h"
#include "bookmarks/work/EPosterTexts.h"
#include "common/GlobalState.h"
#include "engine/base/Async.h"
#include "engine/base/Culture.h"
#include "support/TestWorld.h"

using namespace atlas;
using namespace engine;
using namespace testing;

namespace {

struct StoreTest : TestWorld {
    StoreTest() { Log::SetEnabled(false); }
    // Writes the record alone. It is not offered until the manifest names its id.
    void PutReadyMade(std::string id, int number = 0) const {
        WriteAsset("Bookmarks/" + id + ".json", ToBookmarkJson(Named(id, number)));
    }
    // The entry is marked for both phone and tablet, so it is offered whatever layout is set.
    void OfferOneReadyMade(int number) const {
        PutReadyMade("skull", number);
        WriteAsset("Bookmarks/Manifest.json", R"({"data":[{"id":"skull","phone":true,"tablet":true}]})");
    }
};

}  // namespace

// The highest ID number in use is 40, from the ready-made one, so the search starts at 41. That
// file exists although its record says 3, and 42 is taken by a damaged file, which leaves 43.
// Going by the records alone would overwrite both.
TEST_F(StoreTest, ASaveTakesTheNextIdThatNoFileHasAsItsName) {
    OfferOneReadyMade(40);
    Put("12.bookmarkx", Named("mine", 12));
    Put("41.bookmarkx", Named("renamed", 3));
    Put("42.bookmarkx", "damaged");
    EXPECT_EQ(Saved(Named("new"))->fileName, "43.bookmarkx");
    EXPECT_EQ(Files::ReadText(UserFolder() / "42.bookmarkx"), "damaged");
    EXPECT_TRUE(Store().ExistsBookmarkWithName("skull"));
    EXPECT_FALSE(Store().ExistsBookmarkWithName("Skull"));

    // One more than this would overflow, so the numbering has to look from the beginning again,
    // where 1 is free.
    Put("last.bookmarkx", Named("last", std::numeric_limits<int>::max()));
    Restart();
    EXPECT_THAT(NamesOf(Store().GetUserBookmarks()), ElementsAre("mine", "renamed", "new", "last"));
    EXPECT_EQ(Saved(Named("after the last"))->id, 1);
}

// On a tablet "both" counts once although it is entered twice, "gone" has no file and "broken"
// cannot be parsed. "all", the one entry marked for the desktop, moves from the last place to the
// first. The blanks around "phone" are trimmed.
TEST_F(StoreTest, TheManifestOffersWhatFitsTheLayoutOnce) {
    for (const char* id : {"all", "both", "phone", "tablet"}) PutReadyMade(id);
    WriteAsset("Bookmarks/broken.json", "[");
    WriteAsset("Bookmarks/Manifest.json", R"({"data":[{"id":"tablet","tablet":true},{"id":" phone ","phone":true},
        {"id":"both","phone":true,"tablet":true},{"id":"both","tablet":true},{"id":"gone","tablet":true},
        {"id":"broken","tablet":true},{"id":"all","phone":true,"tablet":true,"desktop":true}]})");
    GlobalState::SetIsPhone(false);
    EXPECT_THAT(NamesOf(Store().GetPredefinedBookmarks()), ElementsAre("all", "tablet", "both"));
    EXPECT_THAT(Logged(), Contains("Missing gone"));
    // Deleting a ready-made one has no effect, so all three are still there.
    Store().Delete(Store().GetPredefinedBookmarks().front());
    EXPECT_THAT(Store().GetPredefinedBookmarks(), AllOf(SizeIs(3), Each(Pointee(Field(&Bookmark::builtIn, true)))));
    GlobalState::SetIsPhone(true);
    EXPECT_THAT(BookmarkStreamingFolder::LoadManifest(), ElementsAre("all", "phone", "both"));
    // The layout is global state and has to be set back for whatever runs next.
    GlobalState::SetIsPhone(false);
}

TEST_F(StoreTest, MigratingOverwritesNothingAndLosesNothing) {
    Bookmark withoutGuid = Named("newer");
    withoutGuid.uniqueID.reset();
    Put("7.bookmark", Named("alone"));
    Put("8.bookmark", Named("older"));
    Put("8.bookmarkx", withoutGuid);
    Put("Previews/8.preview", "picture");
    {
        // With 50 bytes for each file no new form can be completed. The store is first used inside
        // this block, so its migration runs into the limit; the records must be listed all the
        // same and the old files must stay.
        const FullDisk full(50);
        EXPECT_THAT(NamesOf(Store().GetAllBookmarks()), ElementsAre("alone", "older", "newer"));
    }
    EXPECT_THAT(FilesIn(UserFolder()), IsSupersetOf({"7.bookmark", "8.bookmark", "8.bookmarkx"}));

    Restart();
    // The newer record came without an ID. The store gives it one and has to write it down, or the
    // next start would make up another; the comparison after the second restart shows that.
    const auto guid = Store().GetAllBookmarks().back()->uniqueID;
    // "8.bookmarkx" belongs to another ePoster, so the migrated "8.bookmark" moves to 8-2 and gets
    // a preview under that name as well.
    EXPECT_THAT(FilesIn(UserFolder()), ElementsAre("7.bookmarkx", "8-2.bookmarkx", "8.bookmarkx",
                                                   "Previews/8-2.preview", "Previews/8.preview"));
    Restart();
    EXPECT_THAT(NamesOf(Store().GetAllBookmarks()), ElementsAre("alone", "older", "newer"));
    EXPECT_EQ(Store().GetAllBookmarks().back()->uniqueID, guid);
}

TEST_F(StoreTest, AFileFromElsewhereReachesNothingButItself) {
    const Path secret = DataFolder() / "secret.preview";
    Files::Write(secret, "secret");
    Put("5.bookmarkx", Named("mine", 5));
    Put("Previews/5.preview", "picture");
    std::filesystem::create_symlink(secret, UserFolder() / "Previews/link.preview");
    const Path previews = UserFolder() / "Previews";
    int number = 0;
    // The six claims are a file outside, the same by way of "..", a link to it, the folder of
    // previews, its parent, and the record of another ePoster. Each would do harm if deleting or
    // exporting went by it.
    for (const Path& named : {secret, previews / "../../secret.preview", previews / "link.preview", previews,
                              previews / "..", UserFolder() / "5.bookmarkx"}) {
        // It has the same ID number as "mine", so the number must not lead to that one's preview
        // either.
        Bookmark foreign = Named("foreign", 5);
        foreign.fileName = "../secret.preview";
        foreign.overrideTexturePreviewPath = named.string();
        Put(Format("{0}x.bookmarkx", number++), foreign);
    }

    const Path exported = Store().ExportCustomBookmarks(DataFolder() / "out");
    // Six foreign records, "mine" and its one preview make eight files.
    EXPECT_THAT(FilesIn(exported), SizeIs(number + 2));
    EXPECT_THAT(FilesIn(exported / "Previews"), ElementsAre("5.preview"));
    EXPECT_THAT(Logged(), Contains("Exported without a preview: 0x.bookmarkx"));

    for (const BookmarkPtr& bookmark : Store().GetAllBookmarks())
        if (bookmark->name == "foreign") Store().Delete(bookmark);
    // Only the six record files are gone. The link in Previews belongs to no ePoster and stays,
    // even after "mine" has been deleted with its preview.
    EXPECT_THAT(FilesIn(UserFolder()), ElementsAre("5.bookmarkx", "Previews/5.preview", "Previews/link.preview"));
    EXPECT_EQ(Files::ReadText(secret), "secret");
    Store().Delete(Store().GetAllBookmarks().front());
    EXPECT_THAT(FilesIn(UserFolder()), ElementsAre("Previews/link.preview"));
}

TEST_F(StoreTest, AFullDiskLeavesFilesAndRecordsAsTheyWere) {
    const BookmarkPtr kept = Saved(Named("kept"));
    // With 0 bytes nothing can be written. With 300 the preview succeeds and the record fails, so
    // the save has to take the finished preview away again.
    for (const rlim_t room : {0, 300}) {  // the second has room for the preview
        const FullDisk full(room);
        EXPECT_THROW(Saved(Named("new")), FileError);
        EXPECT_THROW(Store().Change(kept, Named("edited")), FileError);
    }
    // The first look is at the records in memory, the next at the files, and the one after the
    // restart at what the files give when read afresh.
    EXPECT_THAT(NamesOf(Store().GetAllBookmarks()), ElementsAre("kept"));
    EXPECT_THAT(FilesIn(UserFolder()), ElementsAre("1.bookmarkx", "Previews/1.preview"));
    Restart();
    EXPECT_THAT(NamesOf(Store().GetAllBookmarks()), ElementsAre("kept"));
}

TEST_F(StoreTest, WhatAKilledSaveHasLeftGoesAtTheNextStart) {
    Put("1.bookmarkx", Named("kept"));
    // The first three are named like the unfinished files of a save. "film.part" is not, so it is
    // somebody else's and stays.
    for (const char* left : {"2.bookmarkx.part", "2.bookmarkx.part1", "Previews/2.preview.part", "film.part"})
        Put(left, "half of it");
    EXPECT_THAT(NamesOf(Store().GetAllBookmarks()), ElementsAre("kept"));
    EXPECT_THAT(FilesIn(UserFolder()), ElementsAre("1.bookmarkx", "film.part"));
}

TEST_F(StoreTest, PicturesStayInTheirFileUntilTheyAreWanted) {
    Bookmark poster = Named("with a picture");
    // This text looks like a list of pictures, but its quotes are escaped in the file, so a reader
    // that skips the pictures must not stumble over it.
    poster.description = R"(a text with "imageData":[1,2])";
    poster.insertImageStates.resize(3);
    poster.insertImageStates[0].SetImage(Image(3, 2, Color32{200, 80, 60, 255}));
    poster.insertImageStates[2].SetImage(Image(700, 500, Color32{10, 20, 30, 255}));
    // The file is read in pieces of this size, and one ends within the name of the list.
    const std::size_t place = ToBookmarkJson(poster).find(R"("imageData":[)");
    // Moves the list to four bytes before the end of the first 1,048,576, so that piece ends after
    // the quote and "ima". Swapping the two texts afterwards keeps their total length and with it
    // the place.
    poster.name->append((1 << 20) - place - 4, ' ');
    std::swap(poster.name, poster.description);
    Put("1.bookmarkx", poster);

    const BookmarkPtr listed = Store().GetAllBookmarks().at(0);
    EXPECT_EQ(listed->description, poster.description);
    EXPECT_THAT(listed->insertImageStates, SizeIs(3));
    EXPECT_FALSE(listed->insertImageStates[2].HasImage());
    // The listed record has no pictures, and neither has this copy. Change() must carry them over
    // from the file, or a new name would cost the ePoster its pictures.
    Bookmark renamed = *listed;
    poster.name = renamed.name = "renamed";
    Store().Change(listed, renamed);
    poster.fileName = "1.bookmarkx";
    // Compared with == inside EXPECT_TRUE so that a failure does not print two texts of more than
    // a megabyte.
    EXPECT_TRUE(Files::ReadText(UserFolder() / "1.bookmarkx") == ToBookmarkJson(poster)) << "nothing else has changed";
}

TEST_F(StoreTest, AnExportGoesOnPastADamagedFileAndNamesIt) {
    Bookmark poster = Named("with a picture");
    poster.insertImageStates.resize(1);
    poster.insertImageStates[0].SetImage(Image(3, 2));
    for (const char* file : {"1.bookmarkx", "2.bookmarkx", "3.bookmarkx"}) Put(file, poster);
    // The store has to read all three while they are sound. The second is damaged only afterwards,
    // so it is still listed when the export comes to fetch its pictures.
    Store();
    Put("2.bookmarkx", "damaged");
    const auto exporting = Store().BeginExport(DataFolder() / "out");
    EXPECT_FALSE(exporting->IsDone()) << "it would hold the window";
    Background::FinishAll();
    EXPECT_THAT(exporting->Error(), AllOf(HasSubstr("2.bookmarkx"), Not(HasSubstr("3.bookmarkx"))));
    EXPECT_THAT(FilesIn(DataFolder() / "out"), SizeIs(2));
}

TEST(EPosterTexts, OfAnEndlessTextACellShowsOnlyTheBeginning) {
    // Each é takes two bytes and, after the five of "Heart", begins at an odd offset. A cut at an
    // even number of bytes would therefore split one and leave invalid UTF-8.
    const std::string whole = "Heart" + Replace(std::string(2'000'000, 'x'), "x", "é");
    const std::string shown = EPosterTexts::Beginning(whole);
    EXPECT_LT(shown.size(), 5000u);
    EXPECT_TRUE(IsValidUtf8(shown));
}

TEST_F(StoreTest, TheGalleryFindsAndSorts) {
    // Fixed, so that reading dates and sorting names do not depend on the machine.
    Culture::SetCurrent(Culture("en-US"));
    // The order of these calls is the order of saving, which decides between equals when no other
    // order applies.
    const auto add = [](const char* name, const char* date, std::function<void(Bookmark&)> more) {
        Bookmark bookmark = Named(name);
        bookmark.date = date;
        more(bookmark);
        Saved(bookmark);
    };
    add("b", "5/1/2020 1:00:00 PM", [](Bookmark& it) { it.description = "Žebra", it.favorite = true; });
    add("C", "24.12.2021 10:00:00", [](Bookmark& it) { it.customID = "K-7"; });
    add("a", "5/1/2020 1:00:00 PM", [](Bookmark& it) { it.language = 2; });
    add("d", "some day", [](Bookmark&) {});
    add("z", "5/1/2022 1:00:00 PM", [](Bookmark& it) { it.isSomavista = true, it.folderID = "skull_joints_tbra"; });
    add("y", "5/1/2019 1:00:00 PM", [](Bookmark& it) { it.isSomavista = true, it.folderID = "bones_tbra"; });

    const BookmarkStructureFolder& anatomy = CodeUtils::FolderStructure().front();
    EXPECT_EQ(SearchFoldersRecursive(anatomy).size(), 92u);
    using enum SortType;
    // Each expected string joins the one-letter names in order. In "dbaC", d has no readable date
    // and comes first, b and a share a date and stay as saved, and C is the latest although its
    // date is written in another format. In "dCba" the capital sorts among the small letters.
    const std::tuple<EPosterFilter, const char*, const char*> cases[] = {
        {{.Somavista = false}, "", "Cabd"},
        {{.Somavista = false, .ByDate = Asc, .ByName = None}, "", "dbaC"},
        {{.Somavista = false, .ByDate = None, .ByName = Desc}, "", "dCba"},
        {{.User = false}, "", "yz"},
        {{.ByName = None}, "", "zybCad"},
        {{.Somavista = false, .User = false}, "", ""},
        {{.OnlyFavorites = true}, "", "b"},
        {{.Language = 2}, "", "a"},
        {{}, "ŽEB", "b"},
        {{}, "k-7", "C"},
        {{.Folders = {anatomy, anatomy.Subfolders[2]}}, "", "z"},
    };
    for (const auto& [filter, search, names] : cases) EXPECT_EQ(Join(NamesOf(FindEPosters(filter, search)), ""), names);
}

TEST_F(StoreTest, PreviewsGoOnPastAClearADeadCellAndAMissingFile) {
    const std::string first = Saved(Named("1"))->TexturePreviewFullPath();
    const std::string second = Saved(Named("2"))->TexturePreviewFullPath();
    EPosterPreviewLoader& loader = EPosterPreviewLoader::Instance();
    std::vector<std::string> calls;
    const auto ask = [&](Node* cell, const std::string& location) {
        // The name is captured by value, because the callback may outlive the cell.
        return loader.GetPreview(cell, location, [&, name = cell->Name()](const auto& picture) {
            calls.push_back(name + (picture ? "" : " without"));
        });
    };
    Node* dead = Node::Create("dead");
    ask(dead, first);
    Step(0.11f);
    // Makes sure that the read has begun before its cell is destroyed; otherwise the test would
    // prove nothing about requests under way.
    ASSERT_EQ(loader.ReadCount(), 1);
    dead->Destroy();
    loader.Clear();

    ask(Node::Create("a"), first + ".gone.preview");
    ask(Node::Create("b"), second);
    ask(Node::Create("c"), second);
    for (int i = 0; i < 12; ++i) Background::FinishAll(), Step(0.11f);
    // A missing file is answered without a picture and does not block those behind it. The dead
    // cell is not called.
    EXPECT_THAT(calls, ElementsAre("a without", "b", "c"));
    EXPECT_EQ(loader.ReadCount(), 2);
    // The picture is already there, so the callback runs within the call and no request is left to
    // cancel.
    EXPECT_EQ(ask(Node::Create("d"), second), EPosterPreviewLoader::NoRequest);
    EXPECT_EQ(calls.back(), "d");
}

// The request is still waiting when its file is deleted. Forget() withdraws it, so neither the
// callback nor an error about a missing file may follow.
TEST_F(StoreTest, ThePreviewOfADeletedEPosterIsNoLongerLookedFor) {
    const BookmarkPtr poster = Saved(Named("1"));
    EPosterPreviewLoader& loader = EPosterPreviewLoader::Instance();
    loader.GetPreview(Node::Create("cell"), poster->TexturePreviewFullPath(), [](const auto&) { ADD_FAILURE(); });
    BookmarkDatabase::Instance().Delete(poster);
    loader.Forget(poster->TexturePreviewFullPath());
    Step(3, 0.11f);
    EXPECT_THAT(Logged(LogLevel::Error), IsEmpty());
}

TEST(EPosterPreview, IsCutOutOfTheScreenAndNoLargerThanOthers) {
    Image screen(2000, 300, Color32{0, 0, 0, 255});
    // One marked pixel at the corner of the cut has to turn up at 0, 0 of the result, which shows
    // that the place is right and nothing was scaled.
    screen.At(50, 10).r = 255;
    const Image small = PreviewFrame::Cut(screen, {50, 10, 300, 200});
    EXPECT_EQ(std::tuple(small.Width(), small.Height(), small.At(0, 0).r), std::tuple(300, 200, 255));
    // A cut of 1280 x 300 is too large and gets halved, which gives the height of 150.
    EXPECT_EQ(PreviewFrame::Cut(screen, {0, 0, 1280, 300}).Height(), 150);
}
