/*
 * Writes a database under a temporary name and moves it into place only at the end. Everything
 * happens in one transaction: opening a table prepares its insert statement, which each row then
 * fills and runs. A table must therefore be opened before its rows, and nothing may be written
 * after finishing. Errors from SQLite become exceptions, and until the final rename the earlier
 * file stays as it was.
 */
#include "database/SqliteFile.h"

#include <sqlite3.h>

#include <algorithm>
#include <stdexcept>

namespace sample {

Cell OrNull(const std::string& text) {
    if (text.empty()) return nullptr;
    return text;
}

SqliteFile::SqliteFile(const std::filesystem::path& file) : _file(file), _fresh(file.string() + ".new") {
    std::filesystem::create_directories(file.parent_path());
    // A file left by an interrupted run would still hold its tables, and creating them again would
    // fail.
    std::filesystem::remove(_fresh);
    if (sqlite3_open(_fresh.c_str(), &_database) != SQLITE_OK) Fail("opening");
    Run("PRAGMA journal_mode = OFF; PRAGMA synchronous = OFF; BEGIN");
}

SqliteFile::~SqliteFile() {
    // The statement goes first, because SQLite refuses to close a connection that still has one.
    // After Finish both pointers are null, and these calls do nothing.
    sqlite3_finalize(_insert);
    sqlite3_close(_database);
}

void SqliteFile::Table(const std::string& name, const std::string& columns) {
    Run("CREATE TABLE \"" + name + "\" (" + columns + ")");
    _table = name;
    // Two commas mean three columns and the marks "?,?,?". A definition must therefore have no
    // comma within a column.
    _columns = size_t(std::count(columns.begin(), columns.end(), ',')) + 1;
    std::string marks = "?";
    for (size_t i = 1; i < _columns; ++i) marks += ",?";
    sqlite3_finalize(_insert);
    const std::string insert = "INSERT INTO \"" + name + "\" VALUES (" + marks + ")";
    if (sqlite3_prepare_v2(_database, insert.c_str(), -1, &_insert, nullptr) != SQLITE_OK) Fail(insert);
}

void SqliteFile::Row(const std::vector<Cell>& cells) {
    // A reset keeps the old bindings, so a row that is too short would repeat values of the row
    // before.
    if (cells.size() != _columns)
        throw std::logic_error(_table + " has " + std::to_string(_columns) + " columns, not " +
                               std::to_string(cells.size()));
    for (size_t i = 0; i < cells.size(); ++i) {
        const int place = int(i) + 1;
        if (const int* number = std::get_if<int>(&cells[i]))
            sqlite3_bind_int(_insert, place, *number);
        else if (const std::string* text = std::get_if<std::string>(&cells[i]))
            sqlite3_bind_text(_insert, place, text->data(), int(text->size()), SQLITE_TRANSIENT);
        else
            sqlite3_bind_null(_insert, place);
    }
    if (sqlite3_step(_insert) != SQLITE_DONE) Fail("a row of " + _table);
    sqlite3_reset(_insert);
}

std::vector<std::vector<std::string>> SqliteFile::Read(const std::string& table,
                                                       const std::vector<std::string>& columns) {
    // NULL is read as an empty text, since the callback would otherwise get a null pointer, from
    // which no string can be made.
    std::string select;
    for (const std::string& column : columns)
        select += (select.empty() ? "SELECT " : ", ") + ("IFNULL(" + column + ", '')");
    select += " FROM " + table;
    using Rows = std::vector<std::vector<std::string>>;
    Rows rows;
    const auto add = [](void* all, int count, char** cells, char**) {
        static_cast<Rows*>(all)->emplace_back(cells, cells + count);
        return 0;
    };
    if (sqlite3_exec(_database, select.c_str(), add, &rows, nullptr) != SQLITE_OK) Fail(select);
    return rows;
}

void SqliteFile::Finish() {
    sqlite3_finalize(_insert);
    // Cleared so that the destructor does not finalize it again.
    _insert = nullptr;
    Run("COMMIT");
    if (sqlite3_close(_database) != SQLITE_OK) Fail("closing");
    _database = nullptr;
    std::filesystem::rename(_fresh, _file);
}

void SqliteFile::Run(const std::string& statement) {
    if (sqlite3_exec(_database, statement.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK) Fail(statement);
}

void SqliteFile::Fail(const std::string& what) const {
    throw std::runtime_error(_fresh.string() + ": " + sqlite3_errmsg(_database) + " (" + what + ")");
}

}  // namespace sample
