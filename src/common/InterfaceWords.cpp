/*
 * Keeps a tab-separated table in memory, one row per key, and answers a text by key and language
 * id, where the id is also the column.
 */
#include "common/InterfaceWords.h"

#include "common/SettingsStore.h"
#include "engine/base/Single.h"
#include "engine/io/Resources.h"

namespace atlas {

namespace {

constexpr std::string_view SameAsElsewhere = "=";

}  // namespace

const InterfaceWords& InterfaceWords::Instance() { return engine::Single<InterfaceWords>::Instance(); }

// The first column is the key, the others are the languages in the order of their ids.
InterfaceWords::InterfaceWords() {
    const engine::Path file = engine::Resources::FindFile("interface_texts", {".tsv"});
    if (file.empty()) return;
    for (const std::string& line : engine::Split(engine::Files::ReadText(file), "\n")) {
        std::vector<std::string> cells = engine::Split(line, "\t");
        for (std::string& cell : cells) cell = engine::Replace(cell, "\\n", "\n");
        // A line without a text is dropped, so column 1 exists in all rows that Get meets.
        if (cells.size() > 1) _rows.emplace(cells.front(), cells);
    }
}

engine::OptionalText InterfaceWords::Get(int languageId, std::string_view key) const {
    const auto row = _rows.find(key);
    if (row == _rows.end()) return std::nullopt;
    // Ids below 1 read column 1. So does id 7 in a row of 4 cells, or a cell holding "=", which
    // would otherwise be shown as the text.
    const auto column = static_cast<std::size_t>(std::max(languageId, 1));
    const bool hasOwn = column < row->second.size() && row->second[column] != SameAsElsewhere;
    return row->second[hasOwn ? column : 1];
}

std::string InterfaceWords::Get(std::string_view key) const {
    return Get(SettingsStore::GetSelectedLanguageIndex(), key).value_or("");
}

}  // namespace atlas
