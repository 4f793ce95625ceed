// The structures that the body shows, from tables/structures.tsv.
#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace sample {

// A table with a header line: the cells of every row by the name of their column.
using TableRow = std::map<std::string, std::string>;
std::vector<TableRow> ReadTable(const std::filesystem::path& file);
// All tables of a folder as one.
std::vector<TableRow> ReadTables(const std::filesystem::path& folder);

struct Structure {
    std::string id, system, side, group, subGroup, sex, material, texture, color;
    int level = 1;
    int pieces = 1;                // that are no further connected: several where it stands for several
    std::optional<int> holes = 0;  // that go right through it; none: any number
    bool IsPaired() const { return side == "pair"; }
    bool IsTwin() const { return side == "twin"; }
    bool HasOwnTexture() const;  // painted for its shape alone
    // Where a structure has a colour of its own, it wears its family's material in that colour.
    std::string MaterialName() const { return color.empty() ? material : material + "-" + color; }
};
// What a cell of a table joins by ','. There is no blank after it, as the names of groups have commas, too.
std::vector<std::string> NamesIn(const std::string& list);
// `names`: ids, patterns of them, systems and groups.
bool Matches(const Structure& structure, const std::string& names);
// Throws if one of the names stands for nothing: that would pass for structures without a fault.
void RefuseUnknown(const std::string& names, const std::vector<Structure>& structures);
// All systems but the skin and what is drawn to explain the body.
inline constexpr const char* Tissues =
    "skeletal,connective,muscular,arterial,venous,nervous,cns,digestive,respiratory,urogenital,endocryn";
// Under these, tendons are held down.
inline constexpr const char* Bands = "retinaculum *,aponeurosis *";
inline bool IsTissue(const Structure& structure) { return Matches(structure, Tissues); }
// Vessels and nerves have a trunk, to which their name belongs.
inline bool IsBranched(const std::string& system) {
    return system == "arterial" || system == "venous" || system == "nervous";
}
std::vector<Structure> ReadStructures(const std::filesystem::path& tables);

// Directory of a system's materials and textures, and name of its node below "BodyModel".
std::string ResourceDirectory(const std::string& system);
std::string SystemNode(const std::string& system);

}  // namespace sample
