// The names of the content's rows in the other languages, as the program looks them up: "muscle_42_english".
#include <map>

#include "database/Tables.h"

namespace sample {

namespace {

struct NamedTable {
    const char* keyRoot;
    const char* table;
    const char* english = "en";
    const char* latin = "latin";
};

constexpr NamedTable NamedTables[] = {
    {"skeletalcontent", "content_skeleton"},
    {"skeletalpart", "skeletal_hierarchy_parts", "en", "la"},
    {"joint", "content_connective", "name"},
    {"muscle", "content_muscular"},
    {"nervous", "content_nervous"},
    {"digestive", "content_digestive"},
    {"resp", "content_respiratory"},
    {"urogen", "content_urinary"},
    {"general", "content_generalanatomy"},
    {"arterial", "content_arterial"},
    {"venous", "content_venous"},
    {"cns", "content_cns"},
    {"endocrine", "content_endocryn"},
    {"sensory", "content_sensory"},
    {"lymphatic", "content_lymphatic"},
    {"io", "hierarchy_io", "override_source_name", "override_source_latin"},
};

constexpr std::string_view LatinStandsIn = "-";

}  // namespace

std::vector<Translation> TranslatedNames(SqliteFile& file, const Atlas& atlas) {
    std::map<std::string, const TableRow*> names;
    for (const TableRow& row : atlas.names) names[row.at("en")] = &row;

    std::vector<Translation> translations;
    for (const NamedTable& table : NamedTables)
        for (const auto& row : file.Read(table.table, {"id", table.english, table.latin})) {
            const auto found = names.find(row[1]);
            if (found == names.end()) continue;
            for (const TableRow& language : atlas.languages) {
                if (language.at("column") == "en") continue;
                const std::string& name = found->second->at(language.at("column"));
                translations.push_back({std::stoi(language.at("id")),
                                        std::string(table.keyRoot) + "_" + row[0] + "_english",
                                        name == LatinStandsIn ? row[2] : name});
            }
        }
    return translations;
}

}  // namespace sample
