// The names of the content's rows in the other languages, as the program looks them up: "muscle_42_english". Structures
// of a body system without a table have all their texts here, by their ids: "cutis_0_english".
#include <map>

#include "database/Tables.h"

namespace sample {

namespace {

// Ties the first word of the keys to a content table, and names the columns in which that table
// keeps its English and Latin names where they differ from the defaults.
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

// In a cell of the names table, this says that the language uses the Latin name.
constexpr std::string_view LatinStandsIn = "-";

using Names = std::map<std::string, const TableRow*>;  // by the English one

// The language row tells which column of the names row to read. A column that does not exist makes
// at() throw.
std::string NameIn(const TableRow& language, const TableRow& names, const std::string& latin) {
    const std::string& name = names.at(language.at("column"));
    return name == LatinStandsIn ? latin : name;
}

std::string KeyOf(const NamedTable& table, const std::string& row, const char* ending) {
    return std::string(table.keyRoot) + "_" + row + ending;
}

// Many books write "deep artery of thigh".
std::string WithoutArticles(std::string name) {
    constexpr std::string_view Article = " the ";
    // The search goes on from the space that was put in, as it may begin the next article. An
    // article at the very start stays, having no space before it.
    for (std::size_t at = name.find(Article); at != std::string::npos; at = name.find(Article, at))
        name.replace(at, Article.size(), " ");
    return name;
}

// A twin has two objects in the model, and each needs texts under its own id.
std::vector<std::string> ObjectsOf(const Entry& entry) {
    if (entry.IsTwin()) return {entry.id + " 1", entry.id + " 2"};
    return {entry.id};
}

// Unlike the rows of the content tables, these structures must have their English name in the
// names table, or names.at throws. Only the name changes with the language; Latin name,
// description and notes are repeated for each one, and empty texts are left out.
void AddStructuresWithoutTable(std::vector<Translation>& translations, const Atlas& atlas, const Names& names) {
    for (const BodySystem& system : BodySystems()) {
        if (system.content || system.name == std::string("regions")) continue;  // regions are named by their sides
        for (const OutlineRow& row : OutlineOf(atlas, system.name)) {
            const bool isMeshOfSkin = row.entry && !row.entry->sex.empty();  // which is one structure
            if (!row.IsStructure() || isMeshOfSkin) continue;
            const Texts texts(row);
            for (const TableRow& language : atlas.languages)
                for (const std::string& object : ObjectsOf(*row.entry))
                    for (const auto& [ending, text] : std::initializer_list<std::pair<const char*, std::string>>{
                             {"_0_latin", texts.latin},
                             {"_0_english", NameIn(language, *names.at(texts.english), texts.latin)},
                             {"_0_description", texts.description},
                             {"_0_general", texts.general},
                             {"_0_clinical", texts.clinical}})
                        if (!text.empty())
                            translations.push_back({std::stoi(language.at("id")), object + ending, text});
        }
    }
}

}  // namespace

// Reads ids and names back from the content tables, so those have to be filled before this is
// called.
std::vector<Translation> TranslatedNames(SqliteFile& file, const Atlas& atlas) {
    Names names;
    // The map points into the atlas instead of copying rows. If an English name stands twice, the
    // later row counts.
    for (const TableRow& row : atlas.names) names[row.at("en")] = &row;

    std::map<std::string, std::string> otherNames;  // by which the search finds them, too
    for (const TableRow& row : atlas.otherNames) otherNames[row.at("en")] = row.at("other_names");
    for (const auto& [name, row] : names)
        if (const std::string shorter = WithoutArticles(name); shorter != name) {
            // The form without articles joins the other names that the table gives, after a comma
            // if there are some.
            std::string& others = otherNames[name];
            others += (others.empty() ? "" : ", ") + shorter;
        }

    std::vector<Translation> translations;
    AddStructuresWithoutTable(translations, atlas, names);
    for (const NamedTable& table : NamedTables)
        for (const auto& row : file.Read(table.table, {"id", table.english, table.latin})) {
            // The columns come back as they were asked for: id, English name, Latin name.
            const auto found = names.find(row[1]);
            if (found == names.end()) continue;
            const auto others = otherNames.find(row[1]);
            for (const TableRow& language : atlas.languages) {
                const int id = std::stoi(language.at("id"));
                // The ending "_english" marks the place of the name, not its language, which the
                // id tells. English itself needs no such row, as its name stands in the content
                // table; it gets the other names for the search instead.
                if (language.at("column") != "en")
                    translations.push_back(
                        {id, KeyOf(table, row[0], "_english"), NameIn(language, *found->second, row[2])});
                else if (others != otherNames.end())
                    translations.push_back({id, KeyOf(table, row[0], "_other"), others->second});
            }
        }
    return translations;
}

}  // namespace sample
