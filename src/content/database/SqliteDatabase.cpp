/*
 * Puts the content database into the data folder when the program starts, and runs SQL on it.
 * Construction settles which file this run uses, installs the built-in content unless another
 * running atlas holds that file, and remembers the file's mark and origin. From then on a query
 * opens the file through a Statement and closes it at its end, and Open compares the file with
 * what was remembered, so a file exchanged in between is noticed.
 */
#include "content/database/SqliteDatabase.h"

#include <sqlite3.h>

#include "content/database/DatabaseFile.h"
#include "engine/base/Log.h"
#include "engine/io/Resources.h"
#include "engine/io/SharedFolder.h"
#include "engine/io/SystemFaults.h"

namespace atlas {

namespace {

constexpr std::string_view BuiltInDatabase = "db/somavista";

DataValue CellOf(sqlite3_stmt* statement, int column) {
    // Called after the text or blob has been fetched: SQLite may convert the cell while fetching
    // it, and the size has to be that of the result. The bytes are copied because SQLite's pointer
    // lasts only until the next step.
    const auto size = [&] { return static_cast<std::size_t>(sqlite3_column_bytes(statement, column)); };
    switch (sqlite3_column_type(statement, column)) {
        case SQLITE_INTEGER:
            return DataValue(sqlite3_column_int(statement, column));
        case SQLITE_FLOAT:
            return DataValue(sqlite3_column_double(statement, column));
        case SQLITE_TEXT: {
            const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
            return DataValue(std::string(text, size()));
        }
        case SQLITE_BLOB: {
            const auto* bytes = static_cast<const std::uint8_t*>(sqlite3_column_blob(statement, column));
            // For an empty blob SQLite gives a null pointer and a size of 0, which makes an empty
            // range.
            return DataValue(engine::Bytes(bytes, bytes + size()));
        }
        default:
            return DataValue();
    }
}

// The program reads the file alone.
void WarnOfEditsBeside(const engine::Path& file) {
    if (!DatabaseFile::HasEditsBeside(file)) return;
    engine::LogWarning(
        "Another program has the content database open, and what it has changed there is missing here "
        "until it closes it: " +
        file.string());
}

// A file's tables hold hardly more than the file, but its views may go on for ever, also without giving any rows. What
// takes little memory is no matter: rows from before a column was added do not store its default.
class Allowance {
public:
    // The size is asked for with an error code, as ":memory:" is no file; _bytes then stays 0. A
    // file of 1,000,000 bytes gets 2,000,000 for its rows and 14,000,000 steps.
    Allowance(const engine::Path& file, sqlite3* connection) {
        constexpr int Steps = 1'000'000;
        std::error_code none;
        const std::uintmax_t size = std::filesystem::file_size(file, none);
        if (!none)
            _bytes = 2 * static_cast<std::int64_t>(size);  // defaults of later columns are not stored in the rows
        _steps = 10 * Steps + 2 * _bytes;
        // SQLite calls this after about every million steps, and a result other than 0 interrupts
        // the statement. It holds the address of this object, so the object must stay in place
        // while the statement is stepped.
        const auto spend = [](void* self) {
            auto& steps = static_cast<Allowance*>(self)->_steps;
            steps -= Steps;
            return static_cast<int>(steps < 0);
        };
        sqlite3_progress_handler(connection, Steps, spend, this);
    }
    // The charge is a lower estimate of what a row takes in the file, so that real tables stay
    // within it. Three cells with one text of 10 bytes cost 4 + 3 + 10 = 17.
    void SpendRow(sqlite3_stmt* statement, int columns) {
        constexpr int LeastOfRow = 4, LeastOfCell = 1;
        std::int64_t texts = 0;
        for (int i = 0; i < columns; ++i)
            if (const int type = sqlite3_column_type(statement, i); type == SQLITE_TEXT || type == SQLITE_BLOB)
                texts += sqlite3_column_bytes(statement, i);
        _bytes -= LeastOfRow + columns * LeastOfCell + texts;
        _freeMemory -= columns * std::int64_t{sizeof(DataValue)} + texts;
        Check();
    }
    void Check() const {
        // Rows end a query only when both the size limit and the 256 MiB of memory are used up, so
        // small results may outgrow a small file. Steps running out is enough by itself, which
        // covers views that give no rows.
        if ((_bytes < 0 && _freeMemory < 0) || _steps < 0)
            throw SqliteException("The content database has a view that has no end");
    }

private:
    std::int64_t _bytes = 0;
    std::int64_t _freeMemory = 256 << 20;
    std::int64_t _steps = 0;  // of the database's own machine
};

}  // namespace

// An open file with one compiled statement; however its use ends, both are closed.
class SqliteDatabase::Statement {
public:
    Statement(SqliteDatabase& database, std::string_view query) : _database(database) {
        database.Open();
        const auto size = static_cast<int>(query.size());
        // A query that does not compile is logged and not thrown, so callers can choose:
        // ExecuteQuery returns nothing, while ExecuteNonQuery throws through RequireDone.
        _result = sqlite3_prepare_v2(database._connection, query.data(), size, &_statement, nullptr);
        if (_result == SQLITE_OK) return;
        // Copied now, because the message belongs to the connection, which is closed with this
        // statement.
        database._lastComplaint = Message();
        engine::LogError("message: " + Message() + "\nquery: " + std::string(query));
    }
    ~Statement() {
        // Finalised before closing, since sqlite3_close refuses a connection that still has
        // statements. After a failed compilation the pointer is null, which sqlite3_finalize
        // accepts.
        sqlite3_finalize(_statement);
        _database.Close();
    }
    Statement(const Statement&) = delete;

    bool IsCompiled() const { return _result == SQLITE_OK; }
    sqlite3_stmt* Get() const { return _statement; }

    void Bind(const Binds& binds) {
        for (std::size_t i = 0; i < binds.size(); ++i) {
            // SQLite counts parameters from 1. SQLITE_TRANSIENT makes it copy the text, so the
            // binds need not outlive the call.
            const int result = sqlite3_bind_text64(_statement, static_cast<int>(i) + 1, binds[i].data(),
                                                   binds[i].size(), SQLITE_TRANSIENT, SQLITE_UTF8);
            if (result != SQLITE_OK) Throw("Could not execute Binding of SQL statement.", result);
        }
    }
    // False means either the end or a failure; RequireDone tells them apart afterwards.
    bool Step() {
        _result = sqlite3_step(_statement);
        return _result == SQLITE_ROW;
    }
    void RequireDone(std::string_view complaint) const {
        if (_result != SQLITE_DONE) Throw(complaint, _result);
    }

private:
    std::string Message() const { return sqlite3_errmsg(_database._connection); }
    [[noreturn]] void Throw(std::string_view complaint, int code) const {
        throw SqliteException(std::string(complaint) + " err_code: " + std::to_string(code) + " err_msg: " + Message());
    }

    SqliteDatabase& _database;
    sqlite3_stmt* _statement = nullptr;
    int _result = SQLITE_OK;
};

SqliteDatabase::SqliteDatabase(std::string_view dbName) : _path(GetDbFilePath(dbName)) {
    const auto builtIn = engine::Resources::Load<engine::BytesAsset>(BuiltInDatabase);
    if (!builtIn) {
        _whyMissing = engine::Resources::WhyRefused(BuiltInDatabase, {".sqlite", ".bytes"});
        if (_whyMissing.empty()) _whyMissing = "the content folder lacks db/somavista.sqlite";
        engine::LogError("The program comes without its content: " + _whyMissing);
        _path = ":memory:";  // the file that is there speaks of another body
        return;
    }
    WarnOfEditsBeside(engine::Resources::FindFile(BuiltInDatabase, {".sqlite", ".bytes"}));
    // Must come before the path is logged or installed to, because it may change _path to a file
    // of this content's own.
    const bool isInUse = IsInUse(builtIn->bytes);
    engine::LogInfo("path for sqlite db: " + _path.string());
    if (!isInUse) {
        engine::LogInfo("Rewrite database!");
        DatabaseFile::Install(_path, builtIn->bytes);
    }
    if (!engine::SharedFolder::IsInUseByOthers()) DatabaseFile::ClearOthers(_path);
    // Comes after Install, so that the mark and the origin are those of the file just written.
    TakeAsOwn();
    engine::LogInfo("SqliteDatabase created");
}

// A program that runs beside this one keeps its file, with all that was edited there. One with the same content is
// joined; another content gets a file of its own.
bool SqliteDatabase::IsInUse(engine::ByteSpan builtIn) {
    if (!engine::SharedFolder::IsInUseByOthers() || !engine::Files::Exists(_path)) return false;
    const std::string origin = DatabaseFile::OriginOf(builtIn);
    if (DatabaseFile::OriginOf(_path) == origin) return true;
    // With the origin "ab12", "content.sqlite" becomes "content-ab12.sqlite". If that file exists
    // it is joined, otherwise the caller installs it.
    _path.replace_filename(_path.stem().string() + "-" + origin + _path.extension().string());
    return engine::Files::Exists(_path);
}

// No mark is taken, so _own stays null and Open skips its test for a replaced file.
std::unique_ptr<SqliteDatabase> SqliteDatabase::OpenExisting(const engine::Path& path) {
    std::unique_ptr<SqliteDatabase> database(new SqliteDatabase());
    database->_path = path;
    return database;
}

engine::Path SqliteDatabase::GetDbFilePath(std::string_view dbName) { return engine::Files::DataFolder() / dbName; }

void SqliteDatabase::TakeAsOwn() {
    Close();
    _own = std::make_unique<engine::FileMark>(_path);
    _origin = DatabaseFile::OriginOf(_path);
}

void SqliteDatabase::Open() {
    Close();
    // A replaced file is accepted only if it has the same origin and no other atlas is running; it
    // is then marked anew. Otherwise the query fails, as its rows could come from other content.
    const bool isReplaced = _own && !_own->IsStillThere();
    if (isReplaced && !engine::Files::Exists(_path))
        throw SqliteException("The content database is no longer there: " + _path.string());
    const bool isSame = isReplaced && DatabaseFile::OriginOf(_path) == _origin;
    if (isSame && !engine::SharedFolder::IsInUseByOthers())
        TakeAsOwn();  // whoever has put it there has ended
    else if (isReplaced)
        throw SqliteException("Another atlas has been started on the same data folder: " + _path.string() +
                              " is now its content database");
    if (sqlite3_open(_path.c_str(), &_connection) == SQLITE_OK) return;
    // Even after a failed open the handle carries the error, so both reasons are read before
    // Close. A system error comes first, and SQLite's own message is used when there is none.
    const int cause = sqlite3_system_errno(_connection);
    const std::string reason = cause ? engine::SystemFaults::Text(cause) : sqlite3_errmsg(_connection);
    Close();
    throw SqliteException("Could not open database file: " + _path.string() + ": " + reason);
}

// The pointer is cleared while closing, so closing twice is harmless: sqlite3_close ignores null.
void SqliteDatabase::Close() { sqlite3_close(std::exchange(_connection, nullptr)); }

int SqliteDatabase::ExecuteNonQuery(std::string_view query, const Binds& binds) {
    Statement statement(*this, query);
    if (statement.IsCompiled()) {
        statement.Bind(binds);
        statement.Step();
    }
    statement.RequireDone("Could not execute SQL statement.");
    engine::LogInfo(query);
    // The count is read before `statement` is destroyed and closes the connection. The single step
    // above suits statements that give no rows; one that gives a row fails in RequireDone.
    return sqlite3_changes(_connection);
}

std::optional<DataTable> SqliteDatabase::ExecuteQuery(std::string_view query, const Binds& binds) {
    Statement statement(*this, query);
    if (!statement.IsCompiled()) return std::nullopt;
    statement.Bind(binds);

    const int count = sqlite3_column_count(statement.Get());
    std::vector<std::string> columns;
    for (int i = 0; i < count; ++i) columns.emplace_back(sqlite3_column_name(statement.Get(), i));
    DataTable table(std::move(columns));
    Allowance allowance(_path, _connection);
    while (statement.Step()) {
        // The row is charged before its cells are copied, so an endless view is stopped before it
        // takes more memory.
        allowance.SpendRow(statement.Get(), count);
        std::vector<DataValue> cells;
        cells.reserve(static_cast<std::size_t>(count));
        for (int i = 0; i < count; ++i) cells.push_back(CellOf(statement.Get(), i));
        table.AddRow(std::move(cells));
    }
    // Comes before RequireDone, so that a statement interrupted for its steps is reported as an
    // endless view and not as a plain SQLite error.
    allowance.Check();
    statement.RequireDone("Could not finalize SQL statement.");
    return table;
}

// The script is cut at semicolons, so they may not stand inside a literal or a trigger body. The
// parts run on separate connections: a transaction cannot span them, and what ran before a failing
// part stays done.
void SqliteDatabase::ExecuteScript(std::string_view script) {
    for (const std::string& statement : engine::Split(script, ";"))
        if (!engine::IsBlank(statement)) ExecuteNonQuery(statement);
}

}  // namespace atlas
