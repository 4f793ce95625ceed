// A fresh SQLite file, written table by table. The same rows give the same bytes.
#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <variant>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

namespace sample {

using Cell = std::variant<std::nullptr_t, int, std::string>;
// A text that may be absent.
Cell OrNull(const std::string& text);

class SqliteFile {
public:
    explicit SqliteFile(const std::filesystem::path& file);
    ~SqliteFile();
    SqliteFile(const SqliteFile&) = delete;

    // Columns as in CREATE TABLE. The rows that follow belong to this table.
    void Table(const std::string& name, const std::string& columns);
    void Row(const std::vector<Cell>& cells);
    // These columns of all rows of a table that was written, as texts.
    std::vector<std::vector<std::string>> Read(const std::string& table, const std::vector<std::string>& columns);
    // Puts the finished file in its place.
    void Finish();

private:
    void Run(const std::string& statement);
    [[noreturn]] void Fail(const std::string& what) const;

    std::filesystem::path _file, _fresh;
    sqlite3* _database = nullptr;
    sqlite3_stmt* _insert = nullptr;
    std::string _table;
    size_t _columns = 0;
};

}  // namespace sample
