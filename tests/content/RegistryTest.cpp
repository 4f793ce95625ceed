// The two registries: what they load, in which order, what they answer, and how they are replaced.
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include "ContentWorld.h"
#include "content/database/DatabaseFile.h"
#include "engine/io/Resources.h"
#include "engine/io/Settings.h"
#include "support/Folders.h"

using namespace atlas;
using engine::Path;
using testing::AllOf;
using testing::AnyOf;
using testing::Contains;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::IsEmpty;
using enum BodySystemsType;

namespace {

using RegistryTest = ContentWorld;

// The systems that errors like "Inconsistency in 'VenousContentTable' database" name.
std::vector<std::string> TablesIn(const std::vector<std::string>& errors, std::string_view before,
                                  std::string_view after) {
    // Takes from each message the text between before and after: "Inconsistency in
    // 'VenousContentTable' database" with "ContentTable" as after gives "Venous". Messages without
    // before are left out, the others keep their order.
    std::vector<std::string> names;
    for (const std::string& error : errors) {
        const std::size_t start = error.find(before);
        if (start == std::string::npos) continue;
        const std::size_t name = start + before.size();
        // Without after in the message, find returns npos; npos - name is still longer than the
        // rest, so substr takes the text to its end. The search for "duplicated: " relies on this,
        // as its messages hold no line break.
        names.push_back(error.substr(name, error.find(after, name) - name));
    }
    return names;
}

}  // namespace

// Each table gets rows that make its loading log an error, so the order of the errors is the order
// in which the tables are read.
TEST_F(RegistryTest, LoadsInItsOrder) {
    for (const std::string system : {"muscular", "connective", "urinary", "respiratory", "generalanatomy", "digestive",
                                     "arterial", "venous", "nervous", "cns", "endocryn"}) {
        Run("INSERT INTO content_" + system + " (" + (system == "connective" ? "joint" : "main_group") +
            ") VALUES ('x'), ('x')");
    }
    for (const std::string system : {"skeleton", "muscular", "connective", "digestive", "urinary", "respiratory",
                                     "arterial", "generalanatomy", "venous", "nervous", "regions", "cns", "endocryn"})
        Run("INSERT INTO hierarchy_" + system + " (object_id) VALUES ('" + system + "'), ('" + system + "')");

    HierarchyWrapper::Init();
    EXPECT_THAT(TablesIn(NewErrors(), "duplicated: ", "\n"),
                ElementsAre("skeleton", "muscular", "connective", "digestive", "urinary", "respiratory",
                            "generalanatomy", "arterial", "venous", "nervous", "regions", "cns", "endocryn"));
    // Contents load only now. NewErrors() above has emptied the log, so had Init() read them
    // already, their errors would be missing here.
    ContentWrapper::Instance();
    EXPECT_THAT(TablesIn(NewErrors(), "Inconsistency in '", "ContentTable"),
                ElementsAre("Muscular", "Connective", "Urogenital", "Respiratory", "GeneralAnatomy", "Digestive",
                            "Arterial", "Venous", "Nervous", "CNS", "Endocryn"));
}

// GetContent answers three questions: for a structure it gives a row, for a row its table, for a
// system the whole table. A structure that no row knows gets a row made for it, while the other
// two can answer nullptr.
TEST_F(RegistryTest, EveryStructureHasItsContent) {
    Run("INSERT INTO content_venous (id, object_id, en, main_group, master_object) VALUES (1, 'V. Cava, v. portae', "
        "'Cava', "
        "'Veins', 'trunk'), (2, NULL, 'Veins', 'Veins', NULL)");
    Run("INSERT INTO content_skeleton (id, object_id, en) VALUES (5, 'Femur', 'Thigh bone')");
    const ContentWrapper& contents = ContentWrapper::Instance();
    EXPECT_EQ(contents.GetContent(FakeObject("V. cava_CLONED", Venous))->OriginalEnglish(), "Cava");
    EXPECT_EQ(contents.GetContent(FakeObject("femur"))->OriginalEnglish(), "Thigh bone");
    // The blank behind the comma belongs to the second id.
    for (const FakeObject& unknown :
         {FakeObject("v. portae", Venous), FakeObject("skin", Integumentary), FakeObject("cava", Unknown),
          FakeObject("venous", Unknown, BodyObjectType::BodySystemType)}) {
        // The four fail for different reasons: the id is stored with a blank in front, the system
        // has no table, the system is Unknown, or the object is a whole system. Each gets a row
        // named after its id, as "skin (X)", and only the question for its table gives nullptr.
        const ContentPtr content = contents.GetContent(unknown);
        EXPECT_EQ(content->OriginalEnglish(), unknown.id + " (X)");
        EXPECT_EQ(contents.GetContent(*content), nullptr);
    }

    const IContent& veins = contents.GetVenousContent();
    EXPECT_EQ(veins.GetSubGroupObjects("Veins").size(), 2u);
    EXPECT_EQ(veins.GetMainGroup("Veins"), veins.Get(2));
    EXPECT_EQ(veins.GetMainGroup("Arteries"), nullptr);
    EXPECT_THAT(veins.GetMainGroups(), ElementsAre(veins.Get(2)));
    EXPECT_THAT(veins.GetMasterObjectObjects("trunk"), ElementsAre(veins.Get(1)));
    EXPECT_THAT(veins.GetSubGroupObjects(""), IsEmpty());
    EXPECT_EQ(contents.GetContent(*veins.Get(1)), &veins);
    EXPECT_EQ(contents.GetContent(SkeletalPartHierarchy()), nullptr);
    // This row was never loaded, and still its table is found: the kind of row decides, not
    // whether the table holds it.
    EXPECT_NE(contents.GetContent(SkeletalObjectContent()), nullptr);
    EXPECT_EQ(contents.GetContent(Lymphatic), nullptr);
    EXPECT_EQ(contents.GetContent(Skeletal)->Get(5)->ModelObjectId(), "femur");
}

// Skin has no content table, so its row takes its texts from LocalizationData. The keys are made
// of the id, a 0 where loaded rows have their number (as in venous_7_english) and the field.
TEST_F(RegistryTest, InterfaceTextsStandInForAMissingTable) {
    Run("INSERT INTO LocalizationData (LanguageCode, Key, Value) VALUES (1, 'skin_0_latin', 'Cutis'), "
        "(1, 'skin_0_english', 'Skin'), (2, 'skin_0_english', 'Haut'), (1, 'skin_0_general', 'It protects.')");
    const ContentPtr skin = ContentWrapper::Instance().GetContent(FakeObject("skin", Integumentary));
    EXPECT_EQ(skin->Name(), "Skin");
    EXPECT_EQ(skin->Latin(), "Cutis");
    EXPECT_EQ(skin->GeneralDescription(), "It protects.");
    // The row was fetched before the change of language, so texts are looked up when they are
    // asked for, not when the row is made.
    LocalizationManager::Instance().SetCurrentLanguage(2);
    EXPECT_EQ(skin->Name(), "Haut");
}

TEST_F(RegistryTest, EveryStructureHasItsPlace) {
    Run("INSERT INTO hierarchy_venous (object_id, level, hierarchy1) VALUES ('V. Cava', 1, 'trunk'), ('v. portae', 3, "
        "'')");
    Run("UPDATE hierarchy_nervous SET level = 0");
    const HierarchyWrapper& hierarchies = HierarchyWrapper::Instance();
    const FakeObject cava("V. cava_CLONED", Venous);
    EXPECT_EQ(hierarchies.GetObjectHierarchy(cava)->GetBodySystem(), Venous);
    EXPECT_THAT(*hierarchies.GetHierarchy(Venous)->GetHierarchyBodyRegionsIdBreadcrumb(cava), ElementsAre("trunk"));
    EXPECT_EQ(hierarchies.GetObjectHierarchy(FakeObject("aorta", Venous)), nullptr);
    EXPECT_EQ(hierarchies.GetHierarchy(FakeObject("venous", Unknown, BodyObjectType::BodySystemType)), nullptr);
    // The highest level counts, not the number of different ones: the rows stand on 1 and 3, which
    // gives 3.
    EXPECT_EQ(hierarchies.GetHierarchy(Venous)->NumberOfLevels(), 3);
    EXPECT_EQ(hierarchies.GetHierarchy(SkeletalForamen)->NumberOfLevels(), 1);
    EXPECT_EQ(hierarchies.GetHierarchy(Integumentary)->NumberOfLevels(), 1);
    EXPECT_THROW(hierarchies.GetHierarchy(Nervous)->NumberOfLevels(), std::logic_error);
    EXPECT_EQ(hierarchies.GetHierarchy(Sensory), nullptr);
    EXPECT_THROW(hierarchies.GetHierarchy(Venous)->Get(1), std::logic_error);
    EXPECT_EQ(hierarchies.GetBodySystemExtension().Get(FakeObject("diaphragma"))->at(0).Layer, 2);
    EXPECT_EQ(hierarchies.GetBodySystemExtension().Get(Venous), nullptr);
}

TEST_F(RegistryTest, SmallContents) {
    Run("INSERT INTO region VALUES (2, 'abdomen', 1, ''), (3, 'neck', 0, '')");
    // The second column names the region. Region 77 does not exist, so 'nobody' has no regions at
    // all, and asking for them gives nullptr.
    Run("INSERT INTO region_object_data VALUES (2, 2, 'Sternum'), (3, 77, 'nobody')");
    // Femur and femur are one bone, so both visible attachments meet under one key. The hidden one
    // is found from neither side.
    Run("INSERT INTO hierarchy_io (bone_id, muscle_id, hidden) VALUES ('Femur', 'm. iliacus', 0), ('femur', 'm. "
        "psoas', 0), "
        "('femur', 'm. soleus', 1)");
    const ContentWrapper& contents = ContentWrapper::Instance();
    const RegionObjectDataContent& regions = contents.GetRegionObjectDataContent();
    ASSERT_EQ(regions.GetRegions("Sternum")->size(), 2u);
    EXPECT_EQ(regions.GetRegions("Sternum")->at(1).Name, "abdomen");
    EXPECT_EQ(regions.GetRegions("nobody"), nullptr);
    EXPECT_THAT(regions.GetObjectIds("neck"), IsEmpty());
    EXPECT_THAT(regions.GetObjectIds("thorax"), ElementsAre("Sternum"));
    EXPECT_EQ(contents.GetSexObjectDataContent().GetSexObjects().at(0).ObjectId, "prostata");

    EXPECT_EQ(contents.GetIOContent(FakeObject("femur_CLONED"))->size(), 2u);
    EXPECT_EQ(contents.GetIOContent(FakeObject("m. psoas", Muscular))->size(), 1u);
    EXPECT_EQ(contents.GetIOContent(FakeObject("m. soleus", Muscular)), nullptr);
    EXPECT_EQ(contents.GetIOContent(FakeObject("femur", Venous)), nullptr);
}

// The two registries renew themselves differently. HierarchyWrapper::Reset() reads the tables at
// once and throws if that fails; ContentWrapper::Reset() leaves the reading to the next
// Instance(), which then throws. In both cases the former data stays until the new one has been
// read.
TEST_F(RegistryTest, AReplacedDatabaseIsReadAnew) {
    Run("INSERT INTO content_venous (id, object_id, en) VALUES (1, 'cava', 'old')");
    const FakeObject cava("cava", Venous);
    ContentWrapper& before = ContentWrapper::Instance();
    const IContent& oldVeins = before.GetVenousContent();
    AbstractObjectHierarchy* oldRow = HierarchyWrapper::Instance().GetHierarchy(Venous)->GetObjectHierarchy("nobody");
    EXPECT_EQ(&ContentWrapper::Instance(), &before);

    // A new database that cannot be read changes nothing, and its error is told.
    DataControl::Instance().CloseDatabase();
    engine::Files::Write(InstalledDatabase(), "no database");
    DataControl::Instance().ReloadDatabase();
    EXPECT_THROW(HierarchyWrapper::Reset(), std::exception);
    ContentWrapper::Reset();
    // Only the first call after Reset() reports the failure. The next one returns the former
    // content at the same address, so the program can go on with it.
    EXPECT_THROW(ContentWrapper::Instance(), std::exception);
    EXPECT_EQ(&ContentWrapper::Instance(), &before);
    EXPECT_EQ(HierarchyWrapper::Instance().GetHierarchy(Venous)->GetObjectHierarchy("nobody"), oldRow);

    Run("UPDATE content_venous SET en = 'new'; UPDATE hierarchy_venous SET level = 7");
    DatabaseFile::Install(InstalledDatabase(), engine::Files::ReadBytes(BuiltInDatabase()));
    DataControl::Instance().ReloadDatabase();
    HierarchyWrapper::Reset();
    ContentWrapper::Reset();
    EXPECT_EQ(HierarchyWrapper::Instance().GetHierarchy(Venous)->NumberOfLevels(), 7);
    EXPECT_EQ(ContentWrapper::Instance().GetContent(cava)->OriginalEnglish(), "new");
    // What somebody has kept of the old content is still there.
    EXPECT_EQ(oldVeins.Get(cava)->OriginalEnglish(), "old");
    // This bare pointer owns nothing, so the former hierarchies themselves must outlive Reset().
    // The new row has level 7.
    EXPECT_EQ(oldRow->Level, 1);
}

TEST_F(RegistryTest, ABrokenDatabaseIsInstalledAgain) {
    Run("DELETE FROM region");
    DataControl::Instance().InitDatabase();
    // Exactly these two errors: one failed test and one new installation. The new copy comes from
    // the same source and has the same empty table, which must not start the cycle again.
    EXPECT_THAT(NewErrors(), ElementsAre("Integrity test for RegionEntryTable failed!",
                                         HasSubstr("database integrity test fails, deletes the current one")));
    ContentWrapper::Instance();
}

TEST_F(RegistryTest, ALinkedDatabaseStaysAsItIs) {
    const engine::Path own = DataFolder() / "own.sqlite";
    for (const bool isTheSame : {true, false}) {
        engine::Files::Copy(BuiltInDatabase(), own);
        if (!isTheSame) Run(own, "INSERT INTO region VALUES (9, 'mine', 0, '')");
        const engine::Bytes before = engine::Files::ReadBytes(own);
        // create_symlink throws if something stands there already, and in the second pass the
        // place is taken.
        engine::Files::Delete(InstalledDatabase());
        std::filesystem::create_symlink(own, InstalledDatabase());
        Restart();
        DataControl::Instance().SaveHierarchyIO(HierarchyIO());
        EXPECT_EQ(engine::Files::ReadBytes(own), before);
    }
}

TEST_F(RegistryTest, NothingIsSavedIntoAnotherAtlas) {
    DataControl::Instance().InitDatabase();
    DatabaseFile::Install(InstalledDatabase(), engine::Files::ReadBytes(BuiltInDatabase()));  // the same once more
    DataControl::Instance().SaveHierarchyIO(HierarchyIO());
    Run("INSERT INTO region VALUES (9, 'other', 0, '')");
    // Three passes, as the refusal must not wear off: a failed save may not make the other
    // database the program's own.
    for (int start = 0; start < 3; ++start) {
        Run("UPDATE region SET neighbours = neighbours || ' '");
        const engine::Bytes other = engine::Files::ReadBytes(BuiltInDatabase());
        DatabaseFile::Install(InstalledDatabase(), other);
        EXPECT_THAT(
            [] { DataControl::Instance().SaveHierarchyIO(HierarchyIO()); },
            ThrowsMessage<SqliteException>(HasSubstr("Another atlas has been started on the same data folder")));
        EXPECT_EQ(engine::Files::ReadBytes(InstalledDatabase()), other);
    }
}

TEST_F(RegistryTest, WhatWasEditedBesideAnotherAtlasIsKeptAndNoted) {
    DataControl::Instance().InitDatabase();
    // flock ties a lock to the opened file and not to the process, so a lock taken through this
    // descriptor counts as somebody else's for the rest of the program. It lasts until close().
    const int otherProgram = open(engine::Files::DataFolder().c_str(), O_RDONLY | O_DIRECTORY);
    ASSERT_EQ(flock(otherProgram, LOCK_SH), 0);
    Run("INSERT INTO region VALUES (9, 'other', 0, '')");
    Restart();
    DataControl::Instance().SaveHierarchyIO(HierarchyIO());
    close(otherProgram);

    // The note has to outlast the start that wrote it. It holds one path in both passes, as two in
    // one text would name no existing file.
    for (int start = 0; start < 2; ++start) {
        Restart();
        DataControl::Instance().InitDatabase();
        const std::string note = engine::Settings::GetText(DatabaseFile::EditsNote);
        EXPECT_THAT(note, AllOf(HasSubstr("somavista-"), EndsWith(".edited.sqlite")));
        EXPECT_TRUE(engine::Files::Exists(note));
    }
}

TEST_F(RegistryTest, EditsAreNotedUntilTheyAreTheContent) {
    const auto startAfter = [this](const std::string& edit) {
        DataControl::Instance().InitDatabase();
        if (!edit.empty()) Run(InstalledDatabase(), edit);
        Restart();
        DataControl::Instance().InitDatabase();
        return engine::Settings::GetText(DatabaseFile::EditsNote);
    };
    const std::string first = startAfter("INSERT INTO region VALUES (9, 'mine', 0, '')");
    const std::string both = startAfter("INSERT INTO region VALUES (9, 'later', 0, '')");
    ASSERT_THAT(both, testing::StartsWith(first + "\n"));
    // With the first edited file as built-in database, its edits are now the content and its path
    // leaves the note. The remainder begins behind the first path and its line break, hence size()
    // + 1.
    engine::Files::Copy(first, BuiltInDatabase());
    EXPECT_EQ(startAfter(""), both.substr(first.size() + 1));
}

// In WAL mode a change goes to a second file beside the database and can stay there while the
// connection is open, so a copy of the main file alone may lack it. For the built-in database the
// program logs that somebody has it open; from the installed one it has to bring the change along.
TEST_F(RegistryTest, WhatAnotherProgramKeepsBesideTheDatabaseIsToldOrKept) {
    sqlite3 *author = nullptr, *editor = nullptr;
    const auto edit = [](sqlite3*& connection, const engine::Path& database) {
        sqlite3_open(database.c_str(), &connection);
        EXPECT_EQ(sqlite3_exec(connection, "PRAGMA journal_mode = WAL; UPDATE region SET name = 'mine'", nullptr,
                               nullptr, nullptr),
                  SQLITE_OK);
    };
    edit(author, BuiltInDatabase());
    DataControl::Instance().InitDatabase();
    EXPECT_THAT(engine::Log::Recorded(),
                Contains(testing::Field(&engine::LogEntry::text, HasSubstr("Another program has the content database "
                                                                           "open"))));
    edit(editor, InstalledDatabase());
    Restart();
    DataControl::Instance().InitDatabase();
    const std::string aside = engine::Settings::GetText(DatabaseFile::EditsNote);
    EXPECT_EQ(SqliteDatabase::OpenExisting(aside)->ExecuteQuery("SELECT name FROM region").value()[0]["name"].Text(),
              "mine");
    // Closed only now: the last connection to close writes the WAL back into the database, and
    // nothing would be left to test.
    sqlite3_close(editor);
    sqlite3_close(author);
}

TEST_F(RegistryTest, ShortRowsWithLongDefaultsAreNoViewWithoutEnd) {
    // The recursion gives the ids 2 to 20001, which with the row already there makes 20,001. The
    // result is long, but it ends, and must arrive whole.
    Run("ALTER TABLE region ADD COLUMN note TEXT DEFAULT 'nobody has written anything about this region so far';"
        "WITH RECURSIVE n(id) AS (VALUES(2) UNION ALL SELECT id + 1 FROM n LIMIT 20000) "
        "INSERT INTO region (id) SELECT id FROM n");
    EXPECT_EQ(DataControl::Instance().Connection().ExecuteQuery("SELECT * FROM region")->Rows().size(), 20'001u);
}

TEST_F(RegistryTest, WithoutABuiltInDatabaseNoOtherAtlasSpeaks) {
    DataControl::Instance().InitDatabase();
    const engine::Bytes before = engine::Files::ReadBytes(InstalledDatabase());
    engine::Files::Delete(BuiltInDatabase());
    Restart();
    EXPECT_THROW(DataControl::Instance().LoadRegions(), DataError);
    EXPECT_EQ(engine::Files::ReadBytes(InstalledDatabase()), before) << "another atlas may be using it";
    EXPECT_THAT(NewErrors(), Contains(HasSubstr("The program comes without its content")));
    EXPECT_THROW(ContentWrapper::Instance(), DataError);
    // Nothing was loaded before, so there is no former content to fall back on, and the second
    // call throws like the first.
    EXPECT_THROW(ContentWrapper::Instance(), DataError);  // afresh
    EXPECT_FALSE(LocalizationManager::Instance().Get("Menu_Undo"));
}

TEST_F(RegistryTest, StatementsLeaveNothingOpen) {
    SqliteDatabase& database = DataControl::Instance().Connection();
    database.ExecuteScript("CREATE TABLE t (a, b, c); ; INSERT INTO t VALUES (4294967297, 2.5, NULL);");
    const std::optional<DataTable> table = database.ExecuteQuery("SELECT a, b, c, x'01ff' AS d, 'ü' FROM t");
    const DataRow& row = table.value()[0];
    // 4294967297 is 2^32 + 1; Integer() keeps the lower 32 bits, which are 1.
    EXPECT_EQ(row["a"].Integer(), 1);
    EXPECT_EQ(row["b"].Real(), 2.5);
    EXPECT_TRUE(row["c"].IsNull() && row["nothing"].IsNull());
    EXPECT_EQ(row["d"].Blob(), (engine::Bytes{1, 255}));
    EXPECT_EQ(row["'ü'"].Text(), "ü");
    // A failed query gives no table, while a failed change throws: whoever saves must learn of it.
    EXPECT_FALSE(database.ExecuteQuery("SELECT * FROM missing"));
    EXPECT_THROW(database.ExecuteNonQuery("INSERT INTO missing VALUES (1)"), SqliteException);
    EXPECT_THROW(database.ExecuteNonQuery("DELETE FROM t WHERE a = ?", {"1", "2"}), SqliteException);
    // This statement is well formed and fails only while it runs, as the smallest 64-bit number
    // has no positive counterpart for abs(). Errors after preparing must throw too.
    EXPECT_THROW(database.ExecuteNonQuery("INSERT INTO region_object_data SELECT abs(-9223372036854775808), 1, 1"),
                 SqliteException);
    // The connection is closed after failures as well; a statement left unfinished would keep
    // sqlite3_close from closing it.
    EXPECT_FALSE(database.IsConnectionOpen());
    EXPECT_THAT([&] { SqliteDatabase::OpenExisting(DataFolder())->ExecuteQuery("SELECT 1"); },
                ThrowsMessage<SqliteException>(EndsWith(DataFolder().string() + ": Is a directory")));
    EXPECT_THAT(database.ExecuteQuery("SELECT * FROM t WHERE a = 0")->Columns(), ElementsAre("a", "b", "c"));

    DataTable pair({"a", "b"});
    EXPECT_THROW(pair.AddRow({DataValue(1)}), std::out_of_range);
    EXPECT_THAT(pair.Rows(), IsEmpty());
}

// The program's own sample content, as its generator writes it.
TEST_F(RegistryTest, TheSampleAtlasIsWhole) {
    const std::string folder = (DataFolder() / "sample").string();
    ASSERT_EQ(std::system((SampleGenerator() + " --content --out " + folder).c_str()), 0);
    engine::Resources::SetFolders({folder, SourceFolder() / "assets"});
    DataControl::Instance().InitDatabase();
    HierarchyWrapper::Init();
    ContentWrapper& contents = ContentWrapper::Instance();
    EXPECT_THAT(NewErrors(), testing::Each(AnyOf("TODO: IMPLEMENT!!!", HasSubstr("Integumentary"))));

    EXPECT_FALSE(contents.GetContent(FakeObject("femur"))->EnglishDescription().empty());
    // Position and flag have to agree: a structure in the centre is no clone, and one on a side
    // is.
    for (const BodySystemsType system : {Skeletal, Arterial, Venous, Respiratory})
        for (const auto& [id, row] : HierarchyWrapper::Instance().GetHierarchy(system)->Objects())
            EXPECT_EQ(row.BodyPosition() == BodyObjectPosition::Center, !row.Clone) << id << " lacks its other side";
    for (const BodySystemsType system : {Muscular, Connective, Urogenital, Respiratory, GeneralAnatomy, Digestive,
                                         Arterial, Venous, Nervous, CNS, Endocryn}) {
        const ContentList groups = contents.GetContent(system)->GetMainGroups();
        EXPECT_THAT(groups, testing::Not(IsEmpty())) << engine::EnumName(system);
        // The group's own row counts too, so more than one means that something else belongs to
        // the group.
        for (const ContentPtr& group : groups)
            EXPECT_GT(contents.GetContent(system)->GetSubGroupObjects(group->MainGroup).size(), 1u) << group->MainGroup;
    }
    EXPECT_THAT(HierarchyWrapper::Instance().GetSkeletalHierarchy().GetSubGroups(), testing::Not(IsEmpty()));
}
