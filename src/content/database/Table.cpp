/*
 * Builds the SQL text that the Table template runs and the error texts for when that fails. Cell
 * values travel as binds for the "?" marks, while names, conditions and ids are written into the
 * statement itself.
 */
#include "content/database/Table.h"

#include "engine/base/Log.h"

namespace atlas {

namespace {

// One column is called `order`, which is a word of the language.
std::string Quoted(const std::vector<std::string>& columns) { return "`" + engine::Join(columns, "`, `") + "`"; }

}  // namespace

std::optional<DataTable> SelectFrom(SqliteDatabase& connection, std::string_view table,
                                    const std::vector<std::string>& columns, std::string_view condition,
                                    const SqliteDatabase::Binds& binds) {
    // The columns arrive in the order asked for, as in SELECT `id`, `order` FROM 'bones' WHERE id
    // = 7.
    return connection.ExecuteQuery(engine::Format("SELECT {0} FROM '{1}' {2}", Quoted(columns), table, condition),
                                   binds);
}

void ReplaceRow(SqliteDatabase& connection, std::string_view table, const std::vector<std::string>& columns, int id,
                const SqliteDatabase::Binds& binds) {
    // The id stands in the text and has no mark, so columns must hold one name more than binds,
    // with the id first. Two binds give VALUES (7, ?, ?).
    std::string marks;
    for (std::size_t i = 0; i < binds.size(); ++i) marks += ", ?";
    const std::string statement =
        engine::Format("INSERT OR REPLACE INTO '{0}' ({1}) VALUES ({2}{3});", table, Quoted(columns), id, marks);
    engine::LogInfo([&] { return statement + "\n" + engine::Join(binds, ",") + "end"; });
    connection.ExecuteNonQuery(statement, binds);
}

void UpdateRow(SqliteDatabase& connection, std::string_view table, const std::vector<std::string>& columns, int id,
               const SqliteDatabase::Binds& binds) {
    // The format supplies the outer quotes and the last mark: latin and level become SET `latin` =
    // ?, `level` = ?. An empty list would give an invalid statement, so SaveChanges does not call
    // this without a change.
    const std::string statement =
        engine::Format("UPDATE '{0}' SET `{1}` = ? WHERE id = {2};", table, engine::Join(columns, "` = ?, `"), id);
    // SQLite also counts a matched row whose values stay the same, so an existing row does not end
    // up here.
    if (connection.ExecuteNonQuery(statement, binds) == 0) ThrowMissing(table, id);
}

void ThrowMissing(std::string_view table, int id) {
    throw DataError(engine::Format("The table {0} of the content database no longer has the row {1}", table, id));
}

void ThrowUnreadable(const SqliteDatabase& connection, std::string_view table) {
    if (!connection.WhyMissing().empty()) throw DataError("There is no content database: " + connection.WhyMissing());
    throw DataError(
        engine::Format("The table {0} of the content database cannot be read: {1}", table, connection.LastComplaint()));
}

std::string PlaceText(std::string_view table, const DataValue& id, std::string_view column) {
    // A null or text id cannot be shown as a number, so the place reads "row without id".
    const std::string row = id.Is<std::int32_t>() ? engine::ToText(id.Integer()) : "without id";
    return engine::Format("table {0}, row {1}, column {2}", table, row, column);
}

std::string FaultText(std::string_view table, const DataValue& id, std::string_view column, std::string_view fault) {
    return engine::Format("The content database has a fault in the {0}: {1}", PlaceText(table, id, column), fault);
}

// Only the word is lowered, so the known words must be given in lower case. Table::Read logs the
// UnknownWord and goes on with the next column.
void RequireKnown(const std::string& word, std::initializer_list<std::string_view> known) {
    if (std::ranges::find(known, engine::ToLower(word)) != known.end()) return;
    throw UnknownWord(engine::Format("\"{0}\" is none of {1}", word,
                                     engine::Join(std::vector<std::string>(known.begin(), known.end()), ", ")));
}

}  // namespace atlas
