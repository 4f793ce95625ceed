// How a table's rows become objects, and objects rows: one line for each column. Every table of the content database is
// a list of such lines.
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "common/EncodedVectors.h"
#include "content/database/SqliteDatabase.h"
#include "engine/base/Log.h"

namespace atlas {

template <class Row>
struct Column {
    std::string_view name;
    void (*read)(Row& row, const DataValue& cell);
    std::string (*write)(const Row& row) = nullptr;  // only tables that are written need it
};

std::optional<DataTable> SelectFrom(SqliteDatabase& connection, std::string_view table,
                                    const std::vector<std::string>& columns, std::string_view condition,
                                    const SqliteDatabase::Binds& binds);
void ReplaceRow(SqliteDatabase& connection, std::string_view table, const std::vector<std::string>& columns, int id,
                const SqliteDatabase::Binds& binds);
void UpdateRow(SqliteDatabase& connection, std::string_view table, const std::vector<std::string>& columns, int id,
               const SqliteDatabase::Binds& binds);
[[noreturn]] void ThrowMissing(std::string_view table, int id);
[[noreturn]] void ThrowUnreadable(const SqliteDatabase& connection, std::string_view table);
// Names the place of a fault: "table hierarchy_venous, row 7, column level".
std::string PlaceText(std::string_view table, const DataValue& id, std::string_view column);
std::string FaultText(std::string_view table, const DataValue& id, std::string_view column, std::string_view fault);
void RequireKnown(const std::string& word, std::initializer_list<std::string_view> known);

// Columns that go into a field as they are. `Field` may belong to a class derived from Row.
namespace columns {

template <class>
struct OwnerOf;
template <class Class, class Value>
struct OwnerOf<Value Class::*> {
    using type = Class;
};
template <auto Field, class Row>
auto& FieldOf(Row& row) {
    using Owner = typename OwnerOf<decltype(Field)>::type;
    using Target = std::conditional_t<std::is_const_v<Row>, const Owner, Owner>;
    return static_cast<Target&>(row).*Field;
}

// An absent text reads as an empty one.
template <class Row, auto Field>
constexpr Column<Row> Text(std::string_view name) {
    return {name, [](Row& row, const DataValue& cell) { FieldOf<Field>(row) = cell.TextOrNone().value_or(""); },
            [](const Row& row) -> std::string { return FieldOf<Field>(row); }};
}
// An id by which rows are found. It may not be absent.
template <class Row, auto Field>
constexpr Column<Row> LowerCase(std::string_view name) {
    Column<Row> column = Text<Row, Field>(name);
    column.read = [](Row& row, const DataValue& cell) { FieldOf<Field>(row) = engine::ToLower(cell.Text()); };
    return column;
}
// A text that exists in every language: the one that stands in where a language has none.
template <class Row, auto Kind>
constexpr Column<Row> Localized(std::string_view name) {
    return {name, [](Row& row, const DataValue& cell) { row.SetText(Kind, cell.TextOrNone()); },
            [](const Row& row) { return row.StoredText(Kind).value_or(""); }};
}
template <class Row>
constexpr Column<Row> Latin(std::string_view name) {
    return {name, [](Row& row, const DataValue& cell) { row.SetLatin(cell.TextOrNone()); },
            [](const Row& row) { return row.Latin(); }};
}
// Numbers and enumerators.
template <class Row, auto Field>
constexpr Column<Row> Integer(std::string_view name) {
    return {name,
            [](Row& row, const DataValue& cell) {
                auto& field = FieldOf<Field>(row);
                field = static_cast<std::remove_reference_t<decltype(field)>>(cell.Integer());
            },
            [](const Row& row) { return engine::ToText(static_cast<int>(FieldOf<Field>(row))); }};
}
// Texts joined by ",".
template <class Row, auto Field>
constexpr Column<Row> List(std::string_view name) {
    return {name,
            [](Row& row, const DataValue& cell) {
                FieldOf<Field>(row) = engine::Split(cell.TextOrNone().value_or(""), ",", false);
            },
            [](const Row& row) { return engine::Join(FieldOf<Field>(row), ","); }};
}
// An encoded vector; an absent one reads as zero.
template <class Row, auto Field>
constexpr Column<Row> Vector(std::string_view name) {
    return {name,
            [](Row& row, const DataValue& cell) {
                FieldOf<Field>(row) = SomaVector3(cell.TextOrNone().value_or("")).GetVector3();
            },
            [](const Row& row) { return SomaVector3(FieldOf<Field>(row)).ToString(); }};
}

}  // namespace columns

// Reads rows of the database and writes them back.
template <class Row>
class Table {
public:
    constexpr Table(std::string_view name, std::span<const Column<Row>> columns) : _name(name), _columns(columns) {}

    std::string_view Name() const { return _name; }

    // The condition is appended to the statement as it stands. None when the table or one of its columns is missing.
    std::optional<DataTable> Select(SqliteDatabase& connection, std::string_view condition = "",
                                    const SqliteDatabase::Binds& binds = {}) const {
        return SelectFrom(connection, _name, Names(), condition, binds);
    }
    // Throws a DataError when the table or one of its columns is missing.
    DataTable Load(SqliteDatabase& connection, std::string_view condition = "") const {
        std::optional<DataTable> rows = Select(connection, condition);
        if (!rows) ThrowUnreadable(connection, _name);
        return std::move(*rows);
    }
    // Throws a DataError that names the row and the column when a cell is of the wrong kind. An unknown word is logged.
    void Read(Row& row, const DataRow& cells) const {
        std::size_t i = 0;
        const engine::LogPlace place([&] { return PlaceText(_name, cells[_columns.front().name], _columns[i].name); });
        for (; i < _columns.size(); ++i) {
            try {
                _columns[i].read(row, cells.Cell(_columns[i].name, i));
            } catch (const UnknownWord& error) {
                engine::LogWarning(error.what());
            } catch (const DataError& error) {
                throw DataError(FaultText(_name, cells[_columns.front().name], _columns[i].name, error.what()));
            }
        }
    }
    std::vector<Row> LoadAll(SqliteDatabase& connection, std::string_view condition = "") const {
        const DataTable cells = Load(connection, condition);
        std::vector<Row> rows(cells.Rows().size());
        for (std::size_t i = 0; i < rows.size(); ++i) Read(rows[i], cells[i]);
        return rows;
    }
    Row LoadRow(SqliteDatabase& connection, int id) const {
        std::vector<Row> rows = LoadAll(connection, engine::Format("WHERE id = {0}", id));
        if (rows.empty()) ThrowMissing(_name, id);
        return std::move(rows.front());
    }
    // Whether a row can be read.
    bool TestIntegrity(SqliteDatabase& connection, std::string_view condition = "LIMIT 1") const {
        try {
            return LoadAll(connection, condition).size() == 1;
        } catch (const std::exception& error) {
            engine::LogError(error.what());
            return false;
        }
    }
    // Writes the whole row in place of the one with this id. The first column is the id.
    void Save(SqliteDatabase& connection, int id, const Row& row) const {
        SqliteDatabase::Binds binds;
        for (const Column<Row>& column : _columns.subspan(1)) binds.push_back(column.write(row));
        ReplaceRow(connection, _name, Names(), id, binds);
    }
    // Writes only what differs from the row as it was read: others may have changed the rest meanwhile.
    void SaveChanges(SqliteDatabase& connection, int id, const Row& row, const Row& before) const {
        std::vector<std::string> names;
        SqliteDatabase::Binds binds;
        for (const Column<Row>& column : _columns.subspan(1)) {
            if (!column.write || column.write(row) == column.write(before)) continue;
            names.emplace_back(column.name);
            binds.push_back(column.write(row));
        }
        if (!names.empty()) UpdateRow(connection, _name, names, id, binds);
    }

private:
    std::vector<std::string> Names() const {
        std::vector<std::string> names;
        for (const Column<Row>& column : _columns) names.emplace_back(column.name);
        return names;
    }

    std::string_view _name;
    std::span<const Column<Row>> _columns;
};

}  // namespace atlas
