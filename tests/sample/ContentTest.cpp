// The generator of the sample atlas stops at tables that disagree, and what it writes holds together.
#include <sqlite3.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <sstream>

#include <gmock/gmock.h>
#include "support/Folders.h"

namespace {

using std::filesystem::path;
using testing::HasSubstr;

// A file that cannot be opened gives an empty text and no error. A mistyped table name therefore
// shows up in Replace, as a text that is not found.
std::string Read(const path& file) {
    std::ostringstream text;
    text << std::ifstream(file).rdbuf();
    return text.str();
}

// Each test changes its own copy of the tables and runs the generator as a separate program. Its
// outcome is seen from outside: by the exit status, by the log and by the database it leaves in
// the folder.
class ContentTest : public testing::Test {
protected:
    // The folder has a fixed name, so what an aborted run left behind has to go first. Otherwise
    // the copy would stop at files that already exist, and an old database could pass for a new
    // one.
    void SetUp() override {
        std::filesystem::remove_all(_folder);
        std::filesystem::create_directories(_folder);
        std::filesystem::copy(SourceFolder() / "sample/tables", _folder / "tables",
                              std::filesystem::copy_options::recursive);
    }
    void TearDown() override { std::filesystem::remove_all(_folder); }

    // Replaces the first place only. The tabs and line breaks in the old text tie it to a whole
    // cell: "\nfemur\t" matches just a row whose first cell is exactly femur. A failed ASSERT
    // leaves this helper, not the test that called it.
    void Replace(const std::string& table, const std::string& old, const std::string& fresh) {
        std::string text = Read(_folder / "tables" / table);
        const size_t at = text.find(old);
        ASSERT_NE(at, std::string::npos) << table << " has no " << old;
        // The text was read before, because opening the stream empties the file. The stream is a
        // temporary and closes at the end of the statement, so the generator finds the complete
        // table.
        std::ofstream(_folder / "tables" / table) << text.replace(at, old.size(), fresh);
    }

    // What the generator complains about; empty when it succeeds.
    std::string Complaint(const std::string& task = "--content") {
        const std::string command = SampleGenerator() + " " + task + " --out " + _folder.string() + " --tables " +
                                    (_folder / "tables").string() + " > " + (_folder / "log").string() + " 2>&1";
        // The prefix tells a failure that printed nothing from a success. After a success the
        // output is dropped here, but it stays in the log until the next run overwrites it.
        return std::system(command.c_str()) == 0 ? "" : "Failed: " + Read(_folder / "log");
    }

    // Gives the first column of the first row, or -1 when there is no row or the query could not
    // be prepared. A broken query thus never looks like the 0 that most callers hope for.
    int Count(const std::string& query) {
        sqlite3* database = nullptr;
        sqlite3_open((_folder / "db/somavista.sqlite").c_str(), &database);
        sqlite3_stmt* statement = nullptr;
        EXPECT_EQ(sqlite3_prepare_v2(database, query.c_str(), -1, &statement, nullptr), SQLITE_OK) << query;
        const int count = sqlite3_step(statement) == SQLITE_ROW ? sqlite3_column_int(statement, 0) : -1;
        // The statement has to go before the database is closed, since sqlite3_close refuses while
        // one is still open. A null statement does no harm here.
        sqlite3_finalize(statement);
        sqlite3_close(database);
        return count;
    }

    const path _folder = ScratchFolder() / "sample_content";
};

TEST_F(ContentTest, TablesThatDisagreeAreNamed) {
    // Each row is one edit that puts a single table at odds with itself or with another. The
    // colour row shows how fine the check is: E4847B and E4847A differ by one in their last
    // channel, 123 against 122.
    const struct {
        std::string table, old, fresh, complaint;
    } faults[] = {
        {"structures.tsv", "\nos parietale\t", "\nos frontale\t", "structures.tsv has \"os frontale\" twice"},
        {"structures.tsv", "\nfemur\t", "\nfemur 1\t", "\"femur 1\" is no object id"},
        {"structures.tsv", "\tbone\ttalus\t", "\tbones\ttalus\t", "\"talus\" is of the material \"bones\""},
        {"structures.tsv", "\tTarsal bones\t", "\tTarsals\t", "\"talus\" belongs to a group"},
        {"structures.tsv", "\tMuscles of mastication\t4\t", "\tMuscles of mastication\t9\t", "nothing on level 6"},
        {"muscles.tsv", "m. biceps brachii", "m. biceps", "muscles.tsv names \"m. biceps\""},
        {"muscles.tsv", "\tfree\n", "\n", "has no row in attachments.tsv"},
        {"relations.tsv", "\nlinea alba\t", "\nm. procerus\t", "\"linea alba\" has no row in relations.tsv"},
        {"relations.tsv", "n. medianus", "n. medius", "relations.tsv names \"n. medius\""},
        {"parts.tsv", "\nos naviculare\t", "\ntalus\t", "\"os naviculare\" has no part or surface in parts.tsv"},
        {"parts.tsv", "6FA8DC", "E4847B", "a tap cannot tell E4847B from E4847A"},
        {"outline.tsv", "\tn. saphenus", "\tn. vagus", "cannot hang \"n. vagus\" below \"n. femoralis\""},
        {"outline.tsv", "\tM. iliopsoas", "\tM. iliacus", "M. iliacus stands twice"},
        {"views.tsv", "scapula,", "shoulder blade,", "views.tsv names \"shoulder blade\""},
        {"names.tsv", "Frontal bone\t", "Front bone\t", "names.tsv lacks Frontal bone"},
        {"names.tsv", "Iliac crest\t", "Hip crest\t", "names.tsv lacks Iliac crest"},
        {"names.tsv", "Central tendon\t", "Mid tendon\t", "names.tsv lacks Central tendon"},
        {"interface_texts.tsv", "{0}: zamčeno", "zamčeno", "other placeholders in Čeština"},
    };
    for (const auto& fault : faults) {
        // The sound text is kept and written back after the run, so faults do not pile up and each
        // complaint has one cause. If an edit finds nothing to replace, the generator runs on
        // sound tables and the expected complaint is missing too.
        const std::string sound = Read(_folder / "tables" / fault.table);
        Replace(fault.table, fault.old, fault.fresh);
        EXPECT_THAT(Complaint(), HasSubstr(fault.complaint));
        std::ofstream(_folder / "tables" / fault.table) << sound;
    }
    // Looked at after the last fault, this covers the whole loop: a single run that got through
    // would have left the file.
    EXPECT_FALSE(std::filesystem::exists(_folder / "db/somavista.sqlite"));
}

// Before the body is made, which takes minutes, and of a structure that is looked at alone.
TEST_F(ContentTest, FaultsOfTablesAreToldFirst) {
    // The new row goes in front of patella, which keeps its own row. So fabella is known as a
    // structure but has neither a description nor a shape.
    Replace("structures.tsv", "\npatella\t", "\nfabella\tskeletal\tmiddle\npatella\t");
    const auto hasNoText = HasSubstr("\"fabella\" has no description in texts.tsv");
    // The words "shapes in" must be missing from the output: they would show that work on the body
    // had begun before the tables were checked.
    EXPECT_THAT(Complaint("--force"), testing::AllOf(hasNoText, testing::Not(HasSubstr("shapes in"))));
    // The line break after the 1 belongs to the check, as "no shape: 1" alone would also fit 10 or
    // 12.
    EXPECT_THAT(Complaint("--check --only fabella"), testing::AllOf(hasNoText, HasSubstr("no shape: 1\n")));
    // The known name beside the misspelt one must not hide it.
    EXPECT_THAT(Complaint("--check --only patella,fabela"), HasSubstr("nothing that is called \"fabela\""));
    EXPECT_THAT(Complaint("--content --onyl patella"), HasSubstr("What is --onyl?"));
    // A preview succeeds although one of its structures has no shape. Complaint is then empty, so
    // the hint has to be read from the log itself.
    EXPECT_THAT(Complaint("--preview " + (_folder / "x.png").string() + " --only patella,fabella --size 40x40"), "");
    EXPECT_THAT(Read(_folder / "log"), HasSubstr("no shape: fabella"));
}

TEST_F(ContentTest, RowsFindEachOther) {
    // An ASSERT, because without a database each of the queries below would fail for the same
    // reason.
    ASSERT_EQ(Complaint(), "");
    // Rows hang below the row whose Latin name they give as their parent; if it has none, its English one.
    const std::string orphans =
        "SELECT count(*) FROM {0} child WHERE parent IS NOT NULL AND NOT EXISTS (SELECT 1 FROM {0} parent WHERE "
        "iif(parent.latin = '', parent.{4}, parent.latin) = child.parent AND parent.{1} = child.{1})";
    // The row of a main group has neither object, sub group nor parent, and there is one for each.
    const std::string headless =
        "SELECT count(*) FROM (SELECT sum(object_id IS NULL AND {2} IS NULL AND parent IS NULL) heads FROM {0} GROUP "
        "BY "
        "{1}) WHERE heads <> 1";
    // An object_id may list several ids. The replacement turns a,b into ["a","b"], which json_each
    // splits into one row per id, and a leading exclamation mark is taken off before the lookup. A
    // null object_id gives no rows, so the heads of main groups are passed over.
    const std::string homeless =
        "SELECT count(*) FROM {0}, json_each('[\"' || replace({0}.object_id, ',', '\",\"') || '\"]') WHERE "
        "ltrim(value, '!') NOT IN (SELECT object_id FROM {3})";
    for (const std::string system : {"muscular", "connective", "arterial", "venous", "nervous", "cns", "digestive",
                                     "respiratory", "urinary", "endocryn", "generalanatomy"}) {
        // The place in this array is the number in the braces. For muscular, {2} becomes
        // muscle_group and {3} becomes hierarchy_muscular; connective differs in its group columns
        // and in its English name.
        const std::string names[] = {"content_" + system, system == "connective" ? "joint" : "main_group",
                                     system == "muscular"     ? "muscle_group"
                                     : system == "connective" ? "group_name"
                                                              : "sub_group",
                                     "hierarchy_" + system, system == "connective" ? "name" : "en"};
        for (std::string query : {orphans, headless, homeless}) {
            // A placeholder can occur several times, so the search repeats until it finds no more.
            // It ends because the inserted names contain no braces. Each placeholder is 3
            // characters long.
            for (int i = 0; i < 5; ++i)
                for (size_t at; (at = query.find("{" + std::to_string(i) + "}")) != std::string::npos;)
                    query.replace(at, 3, names[i]);
            EXPECT_EQ(Count(query), 0) << query;
        }
    }
    // What lies in the middle has both sides around it.
    for (const std::string muscle : {"diaphragma", "m. orbicularis oris", "m. sphincter ani externus"})
        EXPECT_EQ(
            Count("SELECT count(*) FROM content_muscular, hierarchy_skeleton bone WHERE content_muscular.object_id "
                  "= '" +
                  muscle +
                  "' AND bone.clone AND instr(related_objects || ',', bone.object_id || ',') > 0 AND "
                  "instr(related_objects || ',', bone.object_id || '_CLONED,') = 0"),
            0)
            << muscle;
    // The skin has no table, and is named among the interface texts.
    EXPECT_EQ(Count("SELECT count(*) FROM LocalizationData WHERE Key = 'cutis_0_english'"), 9);
    // Bones hang below their sub group, sub groups below their main group.
    EXPECT_EQ(
        Count("SELECT count(*) FROM skeletal_hierarchy_parts child WHERE parent <> '' AND NOT EXISTS (SELECT 1 FROM "
              "skeletal_hierarchy_parts WHERE lower(la) = child.parent AND main_group = child.main_group)"),
        0);
}

}  // namespace
