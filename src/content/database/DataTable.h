// The result of a query, whole in memory: rows of cells, read by the name of their column. A cell keeps the kind in
// which the database stores it; asking for another kind throws a DataError.
#pragma once

#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/base/Bytes.h"
#include "engine/base/Text.h"

namespace atlas {

class DataError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// A text where only some words are known. The row is used, with the usual word in its place.
class UnknownWord : public DataError {
public:
    using DataError::DataError;
};

class DataValue {
public:
    DataValue() = default;  // null
    explicit DataValue(std::int32_t integer) : _value(integer) {}
    explicit DataValue(double real) : _value(real) {}
    explicit DataValue(std::string text) : _value(std::move(text)) {}
    explicit DataValue(engine::Bytes blob) : _value(std::move(blob)) {}

    bool IsNull() const { return Is<std::monostate>(); }
    template <class T>
    bool Is() const {
        return std::holds_alternative<T>(_value);
    }
    std::string_view Kind() const;  // "integer", "real", "text", "blob", "null"

    std::int32_t Integer() const { return As<std::int32_t>("a whole number"); }
    double Real() const { return As<double>("a real number"); }
    const std::string& Text() const { return As<std::string>("a text"); }
    const engine::Bytes& Blob() const { return As<engine::Bytes>("a blob"); }
    engine::OptionalText TextOrNone() const { return IsNull() ? engine::OptionalText() : Text(); }

private:
    template <class T>
    const T& As(std::string_view wanted) const {
        const T* value = std::get_if<T>(&_value);
        if (!value) ThrowKind(wanted);
        return *value;
    }
    [[noreturn]] void ThrowKind(std::string_view wanted) const;

    std::variant<std::monostate, std::int32_t, double, std::string, engine::Bytes> _value;
};

class DataRow {
public:
    using Columns = std::shared_ptr<const std::vector<std::string>>;
    DataRow(Columns columns, std::vector<DataValue> cells) : _columns(std::move(columns)), _cells(std::move(cells)) {}

    bool Has(std::string_view column) const { return Find(column) != nullptr; }
    const DataValue& operator[](std::string_view column) const;  // null for a column that the row does not have
    // The same, found at once when it stands at this place.
    const DataValue& Cell(std::string_view column, std::size_t place) const {
        return place < _cells.size() && (*_columns)[place] == column ? _cells[place] : (*this)[column];
    }

private:
    const DataValue* Find(std::string_view column) const;

    Columns _columns;  // shared by all rows of a table
    std::vector<DataValue> _cells;
};

class DataTable {
public:
    explicit DataTable(std::vector<std::string> columns = {})
        : _columns(std::make_shared<const std::vector<std::string>>(std::move(columns))) {}

    const std::vector<std::string>& Columns() const { return *_columns; }
    const std::vector<DataRow>& Rows() const { return _rows; }
    const DataRow& operator[](std::size_t row) const { return _rows.at(row); }
    // One value for each column; throws std::out_of_range for any other number.
    void AddRow(std::vector<DataValue> values);

private:
    DataRow::Columns _columns;
    std::vector<DataRow> _rows;
};

}  // namespace atlas
