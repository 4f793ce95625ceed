/*
 * Reads the hierarchy table of one body system into rows keyed by object id, and writes edits
 * back. The column list near the top pairs column names with functions that fill a row from a
 * cell, and the constructor picks the table's name. Loading one row and testing the table both go
 * through LoadObjectHierarchies, so they convert and check cells in the same way as a full load.
 */
#include "content/database/HierarchyTable.h"

#include "content/ContentSystems.h"
#include "content/database/Table.h"
#include "engine/base/Log.h"

namespace atlas {

namespace {

using Row = AbstractObjectHierarchy;
using HierarchyColumn = Column<Row>;
using OptionalVector = std::optional<engine::Vector3>;

// Absent until it is authored.
template <auto Field>
constexpr HierarchyColumn Authored(std::string_view name) {
    // A null and an empty cell both leave the optional unset, so SomaVector3 is not asked to parse
    // an empty text. The second function turns an unset value back into "", which reads as unset
    // again.
    return {name,
            [](Row& row, const DataValue& cell) {
                const std::string text = cell.TextOrNone().value_or("");
                row.*Field = text.empty() ? OptionalVector() : SomaVector3(text).GetVector3();
            },
            [](const Row& row) { return row.*Field ? SomaVector3(*(row.*Field)).ToString() : ""; }};
}
constexpr HierarchyColumn Region(std::string_view name) {
    // The region columns append to one list, and blanks are skipped, so a position in the list is
    // not a column number: "a", blank, "b", blank gives a list of two.
    return {name, [](Row& row, const DataValue& cell) {
                if (!engine::IsBlank(cell.Text())) row.HierarchiesList.push_back(cell.Text());
            }};
}

// The flag may be stored as 1 or as 1.0, and other numbers mean no clone. A cell of another kind
// is logged and leaves the flag as it was, without ending the load.
void ReadClone(Row& row, const DataValue& cell) {
    if (cell.Is<double>())
        row.Clone = cell.Real() == 1;
    else if (cell.Is<std::int32_t>() || cell.IsNull())
        row.Clone = cell.Integer() == 1;
    else
        engine::LogError(engine::Format("Clone value {0} {1}", cell.Is<std::string>() ? cell.Text() : "", cell.Kind()));
}

// The layers of a body system are counted up to its highest level.
void ReadLevel(Row& row, const DataValue& cell) {
    constexpr int Highest = 100;
    row.Level = cell.Integer();
    // 100 still passes, 101 throws.
    if (row.Level > Highest) throw DataError(engine::Format("it should be at most {0} and is {1}", Highest, row.Level));
}

constexpr HierarchyColumn HierarchyColumns[] = {
    columns::Integer<Row, &Row::DbId>("id"),
    columns::LowerCase<Row, &Row::ModelObjectId>("object_id"),
    columns::LowerCase<Row, &Row::SystemId>("system"),
    {"clone", ReadClone},
    {"position",
     [](Row& row, const DataValue& cell) {
         row.SetBodyPosition(cell.Text());
         RequireKnown(cell.Text(), {"center", "left", "right", ""});
     }},
    {"level", ReadLevel},
    {"body_region", [](Row& row, const DataValue& cell) { row.SetIsolatedRegion(cell.TextOrNone().value_or("")); }},
    Region("hierarchy1"),
    Region("hierarchy2"),
    Region("hierarchy3"),
    Region("hierarchy4"),
    columns::Text<Row, &Row::Material>("material"),
    columns::Text<Row, &Row::Texture>("texture"),
    columns::Text<Row, &Row::TabreloPage>("tabrelo_page"),
    Authored<&Row::Pivot>("pivot"),
    Authored<&Row::HitNormal>("hit_normal"),
    Authored<&Row::BodyRotation>("body_rotation"),
};

}  // namespace

HierarchyTable::HierarchyTable(BodySystemsType system)
    : _system(system), _name(ContentSystemOf(system).hierarchyTable) {
    // Failing here spares the other methods a check for an empty name before they build their SQL.
    if (_name.empty()) throw std::invalid_argument("There is no hierarchy table for " + engine::EnumName(system));
}

ObjectHierarchies HierarchyTable::LoadObjectHierarchies(SqliteDatabase& connection, std::string_view condition) const {
    const Table<Row> table(_name, HierarchyColumns);
    const DataTable cells = table.Load(connection, condition);
    ObjectHierarchies rows;
    for (const DataRow& row : cells.Rows()) {
        AbstractObjectHierarchy hierarchy(_system);
        table.Read(hierarchy, row);
        // The key is copied first because the row is moved into the map, and the log message still
        // needs it.
        const std::string key = hierarchy.ModelObjectId;
        // The first row with an object id is kept; a later one with the same id is logged and
        // dropped.
        if (!rows.emplace(key, std::move(hierarchy)).second) engine::LogError("duplicated: " + key);
    }
    return rows;
}

AbstractObjectHierarchy HierarchyTable::LoadRow(SqliteDatabase& connection, int id) const {
    // The id is an int, so it can be formatted into the SQL without quoting.
    const ObjectHierarchies rows = LoadObjectHierarchies(connection, engine::Format("WHERE id = {0}", id));
    if (rows.empty()) ThrowMissing(_name, id);
    return rows.begin()->second;
}

bool HierarchyTable::TestIntegrity(SqliteDatabase& connection) const {
    engine::LogInfo("Test integrity of " + std::string(_name));
    try {
        // One row is converted through the column list, so a bad cell in a later row is not
        // noticed here. An empty table gives a size of 0 and so fails the test.
        return LoadObjectHierarchies(connection, "LIMIT 1").size() == 1;
    } catch (const std::exception& error) {
        engine::LogError(error.what());
        return false;
    }
}

void HierarchyTable::SaveChanges(SqliteDatabase& connection, const AbstractObjectHierarchy& row,
                                 const AbstractObjectHierarchy& before) const {
    Table<Row>(_name, HierarchyColumns).SaveChanges(connection, row.DbId, row, before);
}

}  // namespace atlas
