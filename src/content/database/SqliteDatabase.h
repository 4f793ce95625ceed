// The content database: one SQLite file in the data folder, taken from the program's resources. Every statement opens
// the file and closes it again, so that the file can be replaced between two of them.
#pragma once

#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "content/database/DataTable.h"
#include "engine/io/Files.h"

struct sqlite3;

namespace atlas {

class SqliteException : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

class SqliteDatabase {
public:
    // Puts the program's own database in the place of whatever is there, unless another program uses that now.
    explicit SqliteDatabase(std::string_view dbName);
    // A database file as it is, wherever it lies.
    static std::unique_ptr<SqliteDatabase> OpenExisting(const engine::Path& path);
    ~SqliteDatabase() { Close(); }
    SqliteDatabase(const SqliteDatabase&) = delete;
    SqliteDatabase& operator=(const SqliteDatabase&) = delete;

    static engine::Path GetDbFilePath(std::string_view dbName);

    // Goes on with the file that has come into its place.
    void TakeAsOwn();
    void Close();
    bool IsConnectionOpen() const { return _connection != nullptr; }
    // Why the program has no database of its own; empty when it has one.
    const std::string& WhyMissing() const { return _whyMissing; }
    // Why the last statement that did not compile did not: "no such column: latin".
    const std::string& LastComplaint() const { return _lastComplaint; }

    // Values take the place of the "?" in a statement, in order. A query that does not compile is logged and has no
    // table; all other failures throw a SqliteException. Nothing stays open. What is no query says how many rows it
    // has changed.
    using Binds = std::vector<std::string>;
    int ExecuteNonQuery(std::string_view query, const Binds& binds = {});
    std::optional<DataTable> ExecuteQuery(std::string_view query, const Binds& binds = {});
    // Several statements with ";" between them, which may not stand anywhere else.
    void ExecuteScript(std::string_view script);

private:
    class Statement;
    SqliteDatabase() = default;
    void Open();
    bool IsInUse(engine::ByteSpan builtIn);

    engine::Path _path;
    std::unique_ptr<engine::FileMark> _own;  // another program may put its own file in the place of this one
    std::string _origin;
    sqlite3* _connection = nullptr;
    std::string _whyMissing;
    std::string _lastComplaint;
};

}  // namespace atlas
