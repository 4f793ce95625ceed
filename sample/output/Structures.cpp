/*
 * Reads tab-separated tables into rows, makes Structure records of them, and decides which
 * structures a list of names stands for. ReadStructures takes its rows from ReadTable, where each
 * cell is found by the name of its column, so a column that is missing from the header makes
 * row.at() throw. Matches and RefuseUnknown both split their lists with NamesIn and so share one
 * rule for commas.
 */
#include "output/Structures.h"

#include <fnmatch.h>

#include <fstream>
#include <set>
#include <stdexcept>

namespace sample {

static std::vector<std::string> Cells(const std::string& line) {
    std::vector<std::string> cells;
    for (size_t from = 0;;) {
        const size_t tab = line.find('\t', from);
        // At the last cell `tab` is npos, and npos - from is still more than what is left of the
        // line, so substr stops at its end. Empty cells are kept, or later ones would slip into
        // the wrong column.
        cells.push_back(line.substr(from, tab - from));
        if (tab == std::string::npos) return cells;
        from = tab + 1;
    }
}

std::vector<TableRow> ReadTable(const std::filesystem::path& file) {
    std::ifstream in(file);
    if (!in) throw std::runtime_error("Cannot read " + file.string());
    std::vector<std::string> columns;
    std::vector<TableRow> rows;
    for (std::string line; std::getline(in, line);) {
        if (line.empty() || line[0] == '#') continue;
        const auto cells = Cells(line);
        if (columns.empty()) {
            columns = cells;
            continue;
        }
        TableRow& row = rows.emplace_back();
        // The header sets the columns: a short line gets empty cells for those it lacks, and
        // surplus cells are dropped.
        for (size_t i = 0; i < columns.size(); ++i) row[columns[i]] = i < cells.size() ? cells[i] : "";
    }
    return rows;
}

std::vector<TableRow> ReadTables(const std::filesystem::path& folder) {
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder)) files.push_back(entry.path());
    // A directory is listed in no promised order; sorting makes the order of the rows depend on
    // the file names alone.
    std::ranges::sort(files);
    std::vector<TableRow> rows;
    for (const auto& file : files)
        for (TableRow& row : ReadTable(file)) rows.push_back(std::move(row));
    return rows;
}

// Vessels and nerves meet again, the folds of brain and skin touch.
static bool MayHaveAnyHoles(const TableRow& row) {
    static const std::set<std::string> counted = {"skeletal",    "connective", "muscular", "digestive",
                                                  "respiratory", "urogenital", "endocryn"};
    return row.at("holes") == "any" || !counted.count(row.at("system"));
}

std::vector<Structure> ReadStructures(const std::filesystem::path& tables) {
    std::vector<Structure> out;
    for (const TableRow& row : ReadTable(tables / "structures.tsv")) {
        if (row.at("priority") == "-") continue;
        const auto number = [&row](const char* column, int usual) {
            return row.at(column).empty() ? usual : std::stoi(row.at(column));
        };
        // MayHaveAnyHoles is asked before the cell is read as a number, since std::stoi would
        // throw on "any".
        out.push_back({row.at("id"), row.at("system"), row.at("side"), row.at("main_group"), row.at("sub_group"),
                       row.at("sex"), row.at("material"), row.at("texture"), row.at("color"), number("level", 1),
                       number("pieces", 1), MayHaveAnyHoles(row) ? std::nullopt : std::optional(number("holes", 0))});
    }
    return out;
}

std::vector<std::string> NamesIn(const std::string& list) {
    // Starts with one empty name, so an empty list gives one empty name and not none.
    // "skeletal,Muscles, deep" gives "skeletal" and "Muscles, deep".
    std::vector<std::string> names(1);
    for (size_t i = 0; i < list.size(); ++i)
        if (list[i] == ',' && list[i + 1] != ' ')
            names.emplace_back();
        else
            names.back() += list[i];
    return names;
}

bool Matches(const Structure& s, const std::string& names) {
    return std::ranges::any_of(NamesIn(names), [&](const std::string& name) {
        // Systems and groups must be equal to the letter; patterns work on ids alone, where
        // fnmatch returns 0 for a match.
        return name == s.system || name == s.group || name == s.subGroup || fnmatch(name.c_str(), s.id.c_str(), 0) == 0;
    });
}

void RefuseUnknown(const std::string& names, const std::vector<Structure>& structures) {
    for (const std::string& name : NamesIn(names))
        if (!name.empty() && std::ranges::none_of(structures, [&](const Structure& s) { return Matches(s, name); }))
            throw std::runtime_error("structures.tsv has nothing that is called \"" + name + "\", or it rests");
}

bool Structure::HasOwnTexture() const {
    // The id as a file name: "Lig. latum" becomes "Lig_latum".
    std::string own;
    for (char c : id)
        if (c != '.') own += c == ' ' ? '_' : c;
    return texture == own;
}

std::string ResourceDirectory(const std::string& system) {
    if (system == "skeletal") return "skeleton";
    if (system == "generalanatomy") return "general";
    if (system == "endocryn") return "endocrine";
    return system;
}

std::string SystemNode(const std::string& system) { return system == "generalanatomy" ? "general" : system; }

}  // namespace sample
