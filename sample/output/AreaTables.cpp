/*
 * Turns the rows of two tables into areas to be painted on the structures, and reports on them
 * once they are painted. ReadAreas sorts the areas by structure and kind, and HoldsIn reads the
 * muscles' holds back out of the names given there. After painting, AreasTooSmall lists what
 * cannot be tapped, and WriteAreaPins writes the places of the painted areas to a table.
 */
#include "output/AreaTables.h"

#include <cstdio>
#include <fstream>
#include <sstream>

#include "output/Proportions.h"

namespace sample {
namespace {

// These values index both AreaKinds and each structure's list of maps, so the order has to be the
// same in all three.
enum Kind : size_t { Parts, Surfaces, Attachments };

// A part or surface without a width reaches as far as it is the nearest; with a width it becomes a
// patch, as attachments are in any case.
Area AreaOf(const TableRow& row, Kind kind, const std::string& name) {
    const std::string& width = row.at("width");
    Area area{.name = name,
              .colour = row.at("color"),
              .lines = {{}},
              .reach = kind == Attachments || !width.empty() ? Area::Reach::Patch : Area::Reach::Nearest,
              .width = width.empty() ? 0 : std::stof(width),
              .sided = kind != Parts || !row.at("sided").empty()};
    // The two columns are read as one text, so a line may run from the first into the second.
    // "1,2,3" and "4,5,6 | 7,8,9" give one line of two points and another of one.
    std::istringstream words(row.at("from") + " " + row.at("to"));
    for (std::string word; words >> word;)
        if (word == "|")
            area.lines.emplace_back();
        else
            area.lines.back().push_back(ReadPoint(word));
    // Catches empty columns as well as a "|" at either end or two in a row.
    if (std::ranges::any_of(area.lines, &std::vector<Vec>::empty))
        throw std::runtime_error("The area " + name + " has a line without a point");
    return area;
}

std::ostream& operator<<(std::ostream& out, Vec v) { return out << v.x << ',' << v.y << ',' << v.z; }

}  // namespace

Vec ReadPoint(const std::string& text) {
    Vec p;
    // Words are split at blanks before they get here, so a point in a table must be written
    // without any. "1,2" yields two numbers and is refused.
    if (std::sscanf(text.c_str(), "%f,%f,%f", &p.x, &p.y, &p.z) != 3)
        throw std::runtime_error("This is no point: " + text);
    return p;
}

// HoldsIn and the examination cut the muscle's name out again after the first " of ", so the
// wording here and there must change together.
std::string AttachmentOf(const TableRow& row) { return row.at("kind") + " of " + row.at("muscle"); }

AreaMaps ReadAreas(const std::filesystem::path& tables) {
    AreaMaps maps;
    const auto add = [&](const std::string& structure, Kind kind, const TableRow& row, const std::string& name) {
        // Makes room for all kinds at once, so a structure with nothing but parts still has an
        // empty list of attachments to look at. Repeating it changes nothing.
        maps[structure].resize(std::size(AreaKinds));
        maps[structure][kind].push_back(AreaOf(row, kind, name));
    };
    for (const TableRow& row : ReadTable(tables / "parts.tsv"))
        for (const Kind kind : {Parts, Surfaces})
            if (row.at("kind") == AreaKinds[kind]) add(row.at("structure"), kind, row, row.at("latin"));
    // Rows without a starting point are passed over and get no area.
    for (const TableRow& row : ReadTable(tables / "attachments.tsv"))
        if (!row.at("from").empty()) add(row.at("bone"), Attachments, row, AttachmentOf(row));
    return maps;
}

std::vector<Hold> HoldsIn(const AreaMaps& areas) {
    std::vector<Hold> holds;
    // An area of several lines gives a hold for each. Whatever does not begin with "insertion"
    // counts as the other end.
    for (const auto& [bone, maps] : areas)
        for (const Area& area : maps[Attachments])
            for (const std::vector<Vec>& line : area.lines)
                holds.push_back(
                    {area.name.substr(area.name.find(" of ") + 4), bone, area.name.starts_with("insertion"), line});
    return holds;
}

std::vector<Fault> AreasTooSmall(const std::vector<Model>& models) {
    std::vector<Fault> faults;
    for (const Model& model : models)
        for (const PaintedMap& map : model.maps)
            for (const PaintedArea& area : map.areas)
                if (!area.canBeTapped)
                    faults.push_back({"too small to tap", model.id,
                                      model.id + ", " + area.name +
                                          Line(" (%zu texels, %.2g square centimetres)", area.texels, area.size)});
    return faults;
}

void WriteAreaPins(const std::vector<Model>& models, const std::filesystem::path& out) {
    std::ofstream file(out / AreaPinsFile);
    file << "structure\tkind\tcolor\tpin\tseen_from\n";
    for (const Model& model : models)
        for (size_t kind = 0; kind < model.maps.size(); ++kind)
            for (const PaintedArea& area : model.maps[kind].areas)
                if (area.texels > 0)
                    file << model.id << '\t' << AreaKinds[kind] << '\t' << area.colour << '\t' << InProportion(area.pin)
                         << '\t' << area.seenFrom << '\n';
    // Flushing brings out errors that buffering would hide, such as a full disk; a file that could
    // not be opened fails here too.
    if (!file.flush()) throw std::runtime_error("Cannot write " + (out / AreaPinsFile).string());
}

}  // namespace sample
