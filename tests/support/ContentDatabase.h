// A small content database for tests and benchmarks: every table is there, and holds one row that nobody looks at.
#pragma once

#include <sqlite3.h>

#include <filesystem>
#include <stdexcept>
#include <string>

namespace content_database {

// Shared by eleven content_ tables: seven take it as it stands, four add columns behind it, so a
// change here reaches them all. hit_position has no type, which SQLite allows, and order needs its
// backticks because it is a keyword of SQL.
inline const char* const PartColumns =
    "id INTEGER PRIMARY KEY, system TEXT, master_object TEXT, object_id TEXT, latin TEXT, en TEXT, custom_hierarchy "
    "TEXT, "
    "main_group TEXT, sub_group TEXT, parent TEXT, en_description TEXT, related_objects TEXT, tabrelo_page TEXT, "
    "`order` INTEGER, general_description TEXT, clinical_notes TEXT, cell_type TEXT, visibility INTEGER, color TEXT, "
    "hit_position, hit_normal TEXT, body_rotation TEXT, type INTEGER DEFAULT 0, tags TEXT";
// Shared by all fourteen tables that Schema names in its hierarchy_ loop. Their row gives only id
// and object_id, so the defaults decide the rest: system, position and hierarchy1 to hierarchy4
// become empty texts, clone 0 and level 1, while columns without a default, such as material, are
// NULL.
inline const char* const HierarchyColumns =
    "id INTEGER PRIMARY KEY, object_id TEXT, system TEXT DEFAULT '', clone DEFAULT 0, position TEXT DEFAULT '', "
    "level INTEGER DEFAULT 1, body_region TEXT, hierarchy1 TEXT DEFAULT '', hierarchy2 TEXT DEFAULT '', "
    "hierarchy3 TEXT DEFAULT '', hierarchy4 TEXT DEFAULT '', modified TEXT, material TEXT, texture TEXT, "
    "tabrelo_page TEXT, pivot TEXT, hit_normal TEXT, body_rotation TEXT";

// Statements that make the tables.
inline std::string Schema() {
    // Grows by two statements with each call of table below; nothing runs before Run gets the
    // whole text.
    std::string sql;
    // The row is whatever follows the table's name in the INSERT: either a list of columns with
    // its VALUES, or VALUES alone, which must then fill every column in order. Nothing is quoted
    // or escaped, so a quote within a value would have to be doubled by the caller.
    const auto table = [&](const std::string& name, const std::string& columns, const std::string& row) {
        sql += "CREATE TABLE " + name + " (" + columns + "); INSERT INTO " + name + " " + row + ";";
    };
    // Leaves every other column at its default or NULL; in the tables made from PartColumns, type
    // becomes 0.
    const std::string onlyId = "(id) VALUES (900)";
    for (const std::string name : {"arterial", "venous", "nervous", "cns", "generalanatomy", "sensory", "lymphatic"})
        table("content_" + name, PartColumns, onlyId);
    // The added text must begin with a comma, as PartColumns ends without one. The std::string is
    // needed too, since two plain character pointers cannot be joined with a plus.
    for (const std::string name : {"urinary", "respiratory", "digestive", "endocryn"})
        table("content_" + name, PartColumns + std::string(", blood_supply TEXT, innervation TEXT, syntopy TEXT"),
              onlyId);
    // Muscles have their own list instead of PartColumns: muscle_group stands in place of
    // sub_group, there are columns for origin, insertion and function, and visibility, color and
    // the hit columns are absent.
    table(
        "content_muscular",
        "id INTEGER PRIMARY KEY, system TEXT, object_id TEXT, latin TEXT, en TEXT, custom_hierarchy TEXT, "
        "main_group TEXT, muscle_group TEXT, parent TEXT, brief_parent TEXT, en_description TEXT, en_origin TEXT, "
        "en_insertion TEXT, en_function TEXT, en_innervation TEXT, related_objects TEXT, tabrelo_page TEXT, "
        "`order` INTEGER, general_description TEXT, clinical_notes TEXT, cell_type INTEGER, bloodsupply_related TEXT, "
        "innervation_related TEXT, syntopy_related TEXT",
        onlyId);
    table("content_connective",
          "id INTEGER PRIMARY KEY, object_id TEXT, joint TEXT, group_name TEXT, parent TEXT, custom_hierarchy TEXT, "
          "latin TEXT, name TEXT, description TEXT, tabrelo_page TEXT, related_objects TEXT, general_description TEXT, "
          "clinical_notes TEXT, cell_type INTEGER",
          onlyId);
    table("content_skeleton",
          "id INTEGER PRIMARY KEY, object_id TEXT, latin TEXT, en TEXT, sk TEXT, en_description TEXT, en_url TEXT, "
          "en_general_description TEXT, en_clinical_notes TEXT",
          onlyId);
    for (const std::string name :
         {"skeleton", "muscular", "connective", "urinary", "respiratory", "digestive", "arterial", "venous", "nervous",
          "cns", "endocryn", "sensory", "regions", "generalanatomy"})
        table("hierarchy_" + name, HierarchyColumns, "(id, object_id) VALUES (900, 'nobody')");
    table("skeletal_hierarchy_parts",
          "id INTEGER PRIMARY KEY, object_id TEXT, parent TEXT, la TEXT, en TEXT, la_tabrelo TEXT, en_tabrelo TEXT, "
          "custom_hierarchy TEXT, color TEXT, type TEXT, external_objects TEXT, description TEXT, "
          "hierarchy_state INTEGER DEFAULT 0, visibility INTEGER DEFAULT 1, comment TEXT, hit_position TEXT, "
          "hit_normal TEXT, body_rotation TEXT, main_group TEXT, sub_group TEXT, general_description TEXT, "
          "clinical_notes TEXT, cell_type INTEGER DEFAULT 0",
          "(id, object_id) VALUES (900, 'nobody')");
    // Ties a bone to a muscle, so the row names both ends; type and hidden fall back to 0.
    table("hierarchy_io",
          "id INTEGER PRIMARY KEY, bone_id TEXT, muscle_id TEXT, type INTEGER DEFAULT 0, color TEXT, description TEXT, "
          "hit_position TEXT, hit_normal TEXT, body_rotation TEXT, override_source_name TEXT, "
          "override_source_latin TEXT, hidden INTEGER DEFAULT 0",
          "(id, bone_id, muscle_id) VALUES (900, 'nobody', 'nothing')");
    // The one table with two rows. The only text in LocalizationData has LanguageCode 1, so there
    // is none for a second language.
    table("Languages", "Id INTEGER, Language TEXT", "VALUES (1, 'English'), (2, 'Deutsch')");
    table("LocalizationData", "Id INTEGER PRIMARY KEY, LanguageCode INTEGER, Key TEXT, Value TEXT",
          "VALUES (1, 1, 'Menu_Undo', 'Undo')");
    table("QuestionData",
          "Id INTEGER, Category TEXT, Type INTEGER, EPosterID TEXT, CorrectAnswers TEXT, AnswerCount INTEGER",
          "VALUES (1, 'Bones', 0, '', '', 4)");
    table("region", "id INTEGER, name TEXT, cloned INTEGER, neighbours TEXT", "VALUES (1, 'thorax', 0, 'x:abdomen')");
    table("region_object_data", "id INTEGER, region_id INTEGER, object_id TEXT", "VALUES (1, 1, 'Sternum')");
    table("sex_object_data", "id INTEGER, sex INTEGER, object_id TEXT", "VALUES (1, 1, 'prostata')");
    table("bodysystem_extension", "id INTEGER PRIMARY KEY, object_id TEXT, system TEXT, layer INTEGER",
          "VALUES (1, 'Diaphragma', 'Respiratory', 2)");
    table("hierarchy_body_region", "id INTEGER, system TEXT, body_region_id TEXT, latin TEXT, en TEXT",
          "VALUES (1, 'skeletal', 'caput', 'Caput', 'Head')");
    return sql;
}

// Runs all statements in one transaction and throws with SQLite's message and the SQL if one
// fails. The file is made if it is not there yet. The SQL must not begin or commit a transaction
// of its own.
inline void Run(const std::filesystem::path& database, const std::string& sql) {
    sqlite3* connection = nullptr;
    sqlite3_open(database.c_str(), &connection);
    char* fault = nullptr;
    sqlite3_exec(connection, ("PRAGMA synchronous = OFF; BEGIN;" + sql + ";COMMIT;").c_str(), nullptr, nullptr, &fault);
    // Copied before sqlite3_free takes the text away, and thrown only after the connection is
    // closed, so that a failure leaks neither. Without an error the pointer is null and the
    // message empty.
    const std::string message = fault ? fault : "";
    sqlite3_free(fault);
    sqlite3_close(connection);
    if (!message.empty()) throw std::runtime_error(message + " in: " + sql);
}

// For a database that does not have these tables yet: CREATE TABLE fails on one that exists, and
// Run then throws and leaves the old content as it was.
inline void Make(const std::filesystem::path& database) {
    std::filesystem::create_directories(database.parent_path());
    Run(database, Schema());
}

}  // namespace content_database
