/*
 * Fills the tables of regions, sexes, system extensions, languages, texts and questions from the
 * atlas. Each table is opened and given all its rows before the next, because a row goes to the
 * table opened last. Row ids are counted here from 1, and region_object_data refers to regions by
 * the ids that the region table has just received. The translated names are gathered from rows
 * already in the file, so the tables they come from must be written earlier.
 */
#include <algorithm>

#include "database/Tables.h"

namespace sample {

namespace {

constexpr int Left = 0, Right = 1;

// Turns the two characters backslash and n into one line break. Each replacement shortens the text
// by one character, so the search from the start comes to an end.
std::string WithLineBreaks(std::string text) {
    for (size_t at = text.find("\\n"); at != std::string::npos; at = text.find("\\n")) text.replace(at, 2, "\n");
    return text;
}

// "thorax,arm_0" seen from the left; a region in the middle sees both sides of a pair.
std::string Neighbours(const Atlas& atlas, const std::string& ids, std::vector<int> sides) {
    // With both sides, "thorax,arm" becomes "thorax,arm_0,arm_1" when only the arm is paired. Ids
    // that the atlas does not know are dropped.
    std::vector<std::string> names;
    for (const std::string& id : Split(ids)) {
        const Entry* region = atlas.Find(id);
        if (!region) continue;
        if (!region->IsPaired())
            names.push_back(id);
        else
            for (int side : sides) names.push_back(id + "_" + std::to_string(side));
    }
    return Joined(names);
}

// A patch also counts to the regions next to its own: while one of them is locked, it must be there to be tapped.
std::vector<std::string> RegionsOf(const Atlas& atlas, const Entry& entry) {
    std::vector<std::string> regions = entry.regions;
    if (entry.system != "regions") return regions;
    // The search runs backwards: if the row of "arm" lists "thorax" as a neighbour, the entry
    // "thorax" also gets "arm".
    for (const TableRow& row : atlas.regions)
        for (const std::string& neighbour : Split(row.at("neighbours")))
            if (neighbour == entry.id) regions.push_back(row.at("region"));
    return regions;
}

}  // namespace

void WriteRegions(SqliteFile& file, const Atlas& atlas) {
    // The position in this list plus one is the region's id in the file. Skipped rows leave no
    // gap, and the second table relies on the same order.
    std::vector<const Entry*> regions;
    file.Table("region", "id INTEGER PRIMARY KEY, name TEXT, cloned INTEGER, neighbours TEXT");
    for (const TableRow& row : atlas.regions) {
        const Entry* region = atlas.Find(row.at("region"));
        if (!region) continue;
        regions.push_back(region);
        // A paired region has one list for each side, as in "0:thorax,arm_0;1:thorax,arm_1"; an
        // unpaired one has a single list after "2:".
        const std::string& next = row.at("neighbours");
        file.Row({int(regions.size()), region->id, int(region->IsPaired()),
                  region->IsPaired() ? "0:" + Neighbours(atlas, next, {Left}) + ";1:" + Neighbours(atlas, next, {Right})
                                     : "2:" + Neighbours(atlas, next, {Left, Right})});
    }
    file.Table("region_object_data", "id INTEGER PRIMARY KEY, region_id INTEGER, object_id TEXT");
    int id = 0;
    for (const Entry& entry : atlas.entries) {
        const std::vector<std::string> own = RegionsOf(atlas, entry);
        for (size_t i = 0; i < regions.size(); ++i) {
            const auto lies = [&](const std::string& region) { return region == "all" || region == regions[i]->id; };
            // One match is enough, so a region named twice still gives one row. An entry without
            // regions gives none.
            if (std::none_of(own.begin(), own.end(), lies)) continue;
            // Both objects of a twin get a row of their own, under the same region.
            const std::vector<std::string> objects =
                entry.IsTwin() ? std::vector{entry.id + " 1", entry.id + " 2"} : std::vector{entry.id};
            for (const std::string& object : objects) file.Row({++id, int(i) + 1, object});
        }
    }
}

void WriteReferenceTables(SqliteFile& file, const Atlas& atlas) {
    constexpr int Male = 1, Female = 2;
    file.Table("sex_object_data", "id INTEGER PRIMARY KEY, sex INTEGER, object_id TEXT");
    int id = 0;
    // An entry without a sex gets no row; whatever is not "m" is stored as 2.
    for (const Entry& entry : atlas.entries)
        if (!entry.sex.empty()) file.Row({++id, entry.sex == "m" ? Male : Female, entry.id});

    file.Table("bodysystem_extension", "id INTEGER PRIMARY KEY, object_id TEXT, system TEXT, layer INTEGER");
    id = 0;
    for (const TableRow& row : atlas.extensions) {
        // The model has no node for these two, so nothing can be added to them.
        const bool hasNode = row.at("system") != "Sensory" && row.at("system") != "Lymphatic";
        if (hasNode && atlas.Find(row.at("structure")))
            file.Row({++id, row.at("structure"), row.at("system"), std::stoi(row.at("layer"))});
    }

    file.Table("Languages", "Id INTEGER PRIMARY KEY, Language TEXT");
    for (const TableRow& language : atlas.languages) file.Row({std::stoi(language.at("id")), language.at("name")});

    file.Table("LocalizationData", "Id INTEGER PRIMARY KEY, LanguageCode INTEGER, Key TEXT, Value TEXT");
    // This id runs on through the interface texts and the translated names, as both share the
    // table.
    id = 0;
    for (const TableRow& language : atlas.languages)
        for (const TableRow& text : atlas.interfaceTexts)
            file.Row(
                {++id, std::stoi(language.at("id")), text.at("key"), WithLineBreaks(text.at(language.at("column")))});
    // The list is complete before its first row is inserted, so the names added here are not read
    // back.
    for (const Translation& name : TranslatedNames(file, atlas)) file.Row({++id, name.language, name.key, name.text});

    file.Table(
        "QuestionData",
        "Id INTEGER PRIMARY KEY, Category TEXT, Type INTEGER, EPosterID TEXT, OrganIDs TEXT, CorrectAnswers TEXT, "
        "AnswerCount INTEGER");
    id = 0;
    for (const TableRow& row : atlas.questions) {
        // The answers are counted in this text, not in the row's own list, so that the number fits
        // the organs stored beside it.
        const std::string organs = atlas.Present(row.at("structures"));
        file.Row({++id, row.at("category"), 0, nullptr, organs, row.at("correct"), int(Split(organs).size())});
    }
}

}  // namespace sample
