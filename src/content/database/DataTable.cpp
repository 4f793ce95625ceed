/*
 * Finds cells by column name and checks their kinds and number, for rows that share one list of
 * columns.
 */
#include "content/database/DataTable.h"

#include <algorithm>

namespace atlas {

std::string_view DataValue::Kind() const {
    // In the order of the variant's alternatives, whose index picks the word; change both
    // together.
    constexpr std::string_view kinds[] = {"null", "integer", "real", "text", "blob"};
    return kinds[_value.index()];
}

void DataValue::ThrowKind(std::string_view wanted) const {
    throw DataError("it should be " + std::string(wanted) + " and is " + std::string(Kind()));
}

const DataValue* DataRow::Find(std::string_view column) const {
    // Of columns with the same name the last one counts.
    const auto found = std::find(_columns->rbegin(), _columns->rend(), column);
    if (found == _columns->rend()) return nullptr;
    // base() points one past the match: in {"id", "name", "id"}, "id" gives 3 - 1 = 2.
    return &_cells[static_cast<std::size_t>(found.base() - _columns->begin()) - 1];
}

const DataValue& DataRow::operator[](std::string_view column) const {
    // Static, because a reference to it is returned.
    static const DataValue null;
    const DataValue* cell = Find(column);
    return cell ? *cell : null;
}

void DataTable::AddRow(std::vector<DataValue> values) {
    if (values.size() != _columns->size())
        throw std::out_of_range("The number of values in the row must match the number of column");
    _rows.emplace_back(_columns, std::move(values));
}

}  // namespace atlas
