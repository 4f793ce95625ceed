#include "database/Atlas.h"

#include <algorithm>
#include <cstdlib>
#include <sstream>
#include <stdexcept>

#include "database/Hues.h"

namespace sample {

namespace {

// Two colours on one texture are told apart when one channel differs by more than this: the tolerance of a tap.
constexpr int PartsTolerance = 26, AttachmentsTolerance = 12;

bool IsGoodId(const std::string& id) {
    if (id.empty() || id.find_first_of(",'_!\"") != std::string::npos || id.back() == '1' || id.back() == '2')
        return false;
    return std::all_of(id.begin(), id.end(), [](unsigned char c) { return c >= ' ' && c < 127 && !std::isupper(c); });
}

bool IsColor(const std::string& text) {
    return text.size() == 6 && text.find_first_not_of("0123456789ABCDEF") == std::string::npos;
}

int Difference(const std::string& a, const std::string& b) {
    int most = 0;
    for (size_t i = 0; i < 6; i += 2)
        most =
            std::max(most, std::abs(std::stoi(a.substr(i, 2), nullptr, 16) - std::stoi(b.substr(i, 2), nullptr, 16)));
    return most;
}

std::vector<std::string> Placeholders(const std::string& text) {
    std::vector<std::string> found;
    for (size_t at = text.find('{'); at != std::string::npos; at = text.find('{', at + 1))
        found.push_back(text.substr(at, text.find('}', at) - at + 1));
    std::sort(found.begin(), found.end());
    found.erase(std::unique(found.begin(), found.end()), found.end());
    return found;
}

}  // namespace

std::vector<std::string> Split(const std::string& text, char separator) {
    std::vector<std::string> pieces;
    std::istringstream in(text);
    for (std::string piece; std::getline(in, piece, separator);) pieces.push_back(piece);
    return pieces;
}

std::string Joined(const std::vector<std::string>& texts, const std::string& separator) {
    std::string joined;
    for (const std::string& text : texts) joined += (joined.empty() ? "" : separator) + text;
    return joined;
}

// A relation may name one of a pair: "ren_l", "ren_r".
std::string WithoutSide(const std::string& id) {
    return id.ends_with("_l") || id.ends_with("_r") ? id.substr(0, id.size() - 2) : id;
}

std::string OtherSide(const std::string& id) { return id + "_CLONED"; }

std::string Lower(std::string text) {
    std::transform(text.begin(), text.end(), text.begin(), [](unsigned char c) { return char(std::tolower(c)); });
    return text;
}

Atlas::Atlas(const std::filesystem::path& tables, const std::set<std::string>& sceneNodes) {
    ReadEntries(tables, sceneNodes);
    ReadTexts(tables);
    LeadVesselsToOrgans();
    ChooseHues(entries);
    ReadParts(tables);
    ReadAttachments(tables);
    ReadGroups(tables);
    ReadOutline(tables);
    ReadViews(tables);
    regions = ReadTable(tables / "regions.tsv");
    extensions = ReadTable(tables / "extensions.tsv");
    languages = ReadTable(tables / "languages.tsv");
    interfaceTexts = ReadTable(tables / "interface_texts.tsv");
    names = ReadTable(tables / "names.tsv");
    otherNames = ReadTable(tables / "other_names.tsv");
    questions = ReadTable(tables / "questions.tsv");
    for (const TableRow& row : extensions) Named(row.at("structure"), "extensions");
    for (const TableRow& row : regions) {
        Named(row.at("region"), "regions");
        for (const std::string& neighbour : Split(row.at("neighbours"))) Named(neighbour, "regions");
    }
    for (const TableRow& row : questions)
        for (const std::string& id : Split(row.at("structures"))) Named(id, "questions");
    ShareTexts();
    CheckEntries();
    CheckMuscles();
    CheckBones();
    CheckColors();
    CheckInterfaceTexts();
    CheckNames();
    if (!_faults.empty()) throw std::runtime_error("The tables of the atlas disagree:\n  " + Joined(_faults, "\n  "));
}

const Entry* Atlas::Find(const std::string& id) const {
    const auto place = _places.find(id);
    return place == _places.end() ? nullptr : &entries[place->second];
}

const Group* Atlas::FindGroup(const std::string& system, const std::string& mainGroup,
                              const std::string& subGroup) const {
    for (const Group& group : groups)
        if (group.system == system && group.mainGroup == mainGroup && group.subGroup == subGroup) return &group;
    return nullptr;
}

std::string Atlas::Present(const std::string& ids) const {
    std::vector<std::string> present;
    for (const std::string& id : Split(ids))
        if (Find(WithoutSide(id))) present.push_back(id);
    return Joined(present);
}

// The entry that another table names; null when it rests.
Entry* Atlas::Named(const std::string& id, const std::string& table) {
    const auto place = _places.find(id);
    if (place != _places.end()) return &entries[place->second];
    if (!_resting.count(id)) _faults.push_back(table + ".tsv names \"" + id + "\", which structures.tsv does not have");
    return nullptr;
}

void Atlas::ReadEntries(const std::filesystem::path& tables, const std::set<std::string>& sceneNodes) {
    const std::vector<TableRow> rows = ReadTable(tables / "structures.tsv");
    const auto hasNode = [&](const TableRow& row) {
        return sceneNodes.count(row.at("id") + (row.at("side") == "twin" ? " 1" : "")) > 0;
    };
    std::set<std::string> modelled, families;
    for (const TableRow& row : ReadTable(tables / "materials.tsv")) families.insert(row.at("material"));
    for (const TableRow& row : rows)
        if (hasNode(row)) modelled.insert(row.at("system"));
    for (const TableRow& row : rows) {
        Entry entry;
        entry.id = row.at("id");
        if (!IsGoodId(entry.id)) _faults.push_back("structures.tsv: \"" + entry.id + "\" is no object id");
        entry.side = row.at("side");
        entry.system = row.at("system");
        const bool isMissing = modelled.count(entry.system) && !hasNode(row);
        if (row.at("priority") == "-" || isMissing) {
            if (row.at("priority") != "-") withoutNode.push_back(entry.id);
            _resting.insert(entry.id);
            continue;
        }
        if (!families.count(row.at("material")))
            _faults.push_back("\"" + entry.id + "\" is of the material \"" + row.at("material") +
                              "\", which materials.tsv does not have");
        entry.latin = row.at("latin");
        entry.english = row.at("english");
        entry.mainGroup = row.at("main_group");
        entry.subGroup = row.at("sub_group");
        entry.level = std::atoi(row.at("level").c_str());
        // A structure with a colour of its own wears its family's material in that colour.
        entry.material = row.at("material") + (row.at("color").empty() ? "" : "-" + row.at("color"));
        entry.texture = row.at("texture");
        entry.color = row.at("color");
        entry.regions = Split(row.at("regions"));
        entry.sex = row.at("sex");
        entry.master = row.at("master");
        if (!_places.emplace(entry.id, entries.size()).second)
            _faults.push_back("structures.tsv has \"" + entry.id + "\" twice");
        entries.push_back(std::move(entry));
    }
    CheckLevels(rows);
}

void Atlas::ReadTexts(const std::filesystem::path& tables) {
    for (const TableRow& row : ReadTable(tables / "texts.tsv"))
        if (Entry* entry = Named(row.at("structure"), "texts")) {
            entry->description = row.at("description");
            entry->general = row.at("general");
            entry->clinical = row.at("clinical");
        }
    for (const TableRow& row : ReadTable(tables / "muscles.tsv"))
        if (Entry* entry = Named(row.at("muscle"), "muscles")) {
            entry->origin = row.at("origin");
            entry->insertion = row.at("insertion");
            entry->function = row.at("function");
            entry->innervation = row.at("innervation");
            entry->hasEnds |= row.at("ends") == "free";
        }
    for (const TableRow& row : ReadTable(tables / "relations.tsv")) {
        for (const std::string& other : Split(row.at("others"))) Named(WithoutSide(other), "relations");
        if (Entry* entry = Named(row.at("structure"), "relations"))
            entry->relations[row.at("relation")] = Present(row.at("others"));
    }
}

// A vessel lies in the regions of the organs that it supplies, too: where these are shown, it is. An organ that passes
// through several does not tell which of them the vessel reaches.
void Atlas::LeadVesselsToOrgans() {
    static const std::set<std::string> organs{"digestive", "respiratory", "urogenital", "endocryn"};
    for (const Entry& organ : entries) {
        const auto supply = organ.relations.find("blood supply");
        if (supply == organ.relations.end() || !organs.count(organ.system) || organ.regions.size() > 1) continue;
        for (const std::string& id : Split(supply->second)) {
            std::vector<std::string>& regions = entries[_places.at(WithoutSide(id))].regions;
            for (const std::string& region : organ.regions)
                if (std::ranges::count(regions, region) == 0) regions.push_back(region);
        }
    }
}

void Atlas::ReadParts(const std::filesystem::path& tables) {
    for (const TableRow& row : ReadTable(tables / "parts.tsv")) {
        if (!row.at("foramen").empty()) Named(row.at("foramen"), "parts");
        if (Entry* entry = Named(row.at("structure"), "parts"))
            entry->parts.push_back({row.at("kind"), row.at("latin"), row.at("english"), row.at("color"), row.at("from"),
                                    row.at("to"), row.at("foramen"), row.at("description"), ReadListing(row, "parts")});
    }
}

void Atlas::ReadAttachments(const std::filesystem::path& tables) {
    for (const TableRow& row : ReadTable(tables / "attachments.tsv")) {
        // With a name of its own, one end need not be modelled: the muscle if the row has an area, else what it holds
        // on to.
        if (const auto muscle = _places.find(row.at("muscle")); muscle != _places.end())
            entries[muscle->second].hasEnds = true;
        const bool hasName = !row.at("name").empty(), hasArea = !row.at("from").empty();
        const bool hasMuscle = (hasName && hasArea) || Named(row.at("muscle"), "attachments");
        const bool hasBone = (hasName && !hasArea) || Named(row.at("bone"), "attachments");
        if (hasMuscle && hasBone)
            attachments.push_back({row.at("muscle"), row.at("bone"), row.at("color"), row.at("name"), row.at("latin"),
                                   row.at("description"), row.at("kind") == "origin"});
    }
}

std::vector<std::string> Atlas::Members(const std::string& name, const std::string& table) {
    std::vector<std::string> ids;
    for (const Entry& entry : entries)
        if (entry.id == name || entry.mainGroup == name || entry.subGroup == name) ids.push_back(entry.id);
    if (ids.empty() && !_resting.count(name))
        _faults.push_back(table + ".tsv names \"" + name + "\", which is neither structure nor group");
    return ids;
}

std::vector<std::string> Atlas::ShownAround(const std::string& names, const std::string& table) {
    std::vector<std::string> ids;
    for (std::string name : Split(names)) {
        const bool isOnBothSides = name.ends_with('*');
        if (isOnBothSides) name.pop_back();
        for (const std::string& id : Members(name, table)) {
            ids.push_back(id);
            if (isOnBothSides && Find(id)->IsPaired()) ids.push_back(OtherSide(id));
        }
    }
    return ids;
}

std::vector<std::string> Atlas::ShownWith(const Entry& entry) const {
    std::vector<std::string> ids;
    const auto add = [&](const std::string& id) {
        if (std::ranges::count(ids, id) == 0) ids.push_back(id);
        // What lies in the middle has both sides around it; one of a pair finds those of its own.
        const Entry* shown = entry.IsPaired() ? nullptr : Find(id);
        if (shown && shown->IsPaired() && std::ranges::count(ids, OtherSide(id)) == 0) ids.push_back(OtherSide(id));
    };
    // Even a bone to which a muscle is attached may stand before it.
    if (!entry.view.shownWith.empty()) {
        std::ranges::for_each(entry.view.shownWith, add);
    } else {
        std::ranges::for_each(FindGroup(entry.system, entry.mainGroup, entry.subGroup)->shownWith, add);
        // The page of attachments lists only those on bones that are isolated with the muscle.
        for (const Attachment& attachment : attachments)
            if (attachment.muscle == entry.id && Find(attachment.bone)) add(attachment.bone);
    }
    std::ranges::for_each(entry.view.alsoShown, add);
    // The program has no relations of joints, vessels and nerves: their neighbours are shown with them.
    static const std::set<std::string> withoutRelations{"connective", "arterial", "venous", "nervous"};
    const auto neighbours = entry.relations.find("neighbours");
    if (neighbours != entry.relations.end() && withoutRelations.count(entry.system))
        std::ranges::for_each(Split(neighbours->second), add);
    return ids;
}

void Atlas::ReadGroups(const std::filesystem::path& tables) {
    std::vector<std::string> shownWith;
    for (const TableRow& row : ReadTable(tables / "groups.tsv")) {
        groups.push_back({row.at("system"),
                          row.at("main_group"),
                          row.at("sub_group"),
                          row.at("latin"),
                          row.at("tags"),
                          row.at("description"),
                          row.at("general"),
                          row.at("clinical"),
                          {}});
        shownWith.push_back(row.at("shown_with"));
    }
    // A sub group that says nothing follows its main group.
    for (size_t i = 0; i < groups.size(); ++i) {
        groups[i].shownWith = ShownAround(shownWith[i], "groups");
        if (shownWith[i].empty() && !groups[i].IsMain())
            groups[i].shownWith = FindGroup(groups[i].system, groups[i].mainGroup, "")->shownWith;
    }
}

void Atlas::CheckEntries() {
    std::set<std::string> patches, used;
    for (const Entry& entry : entries)
        if (entry.system == "regions") patches.insert(entry.id);
    for (const Entry& entry : entries) {
        const std::string who = "\"" + entry.id + "\"";
        if (entry.level < 1) _faults.push_back(who + " has no level");
        if (entry.description.empty()) _faults.push_back(who + " has no description in texts.tsv");
        if (!entry.color.empty() && !IsColor(entry.color)) _faults.push_back(who + " has the colour " + entry.color);
        if (!FindGroup(entry.system, entry.mainGroup, entry.subGroup) || !FindGroup(entry.system, entry.mainGroup, ""))
            _faults.push_back(who + " belongs to a group that groups.tsv does not have: " + entry.mainGroup + " / " +
                              entry.subGroup);
        for (const std::string& region : entry.regions)
            if (region != "all" && !patches.count(region) && !_resting.count(region))
                _faults.push_back(who + " lies in the region \"" + region + "\", which is no structure");
        // Rows of a group find their parent by its Latin name.
        if (!used.insert(entry.system + "/" + entry.mainGroup + "/" + Lower(entry.latin)).second)
            _faults.push_back("The Latin name " + entry.latin + " stands twice in " + entry.mainGroup);
    }
    for (const Group& group : groups)
        if (!used.insert(group.system + "/" + group.mainGroup + "/" + Lower(group.latin)).second)
            _faults.push_back("The group " + group.English() + " has the Latin name of a neighbour: " + group.latin);
}

void Atlas::CheckMuscles() {
    for (const Entry& entry : entries) {
        if (entry.system != "muscular") continue;
        const std::string lacks = "\"" + entry.id + "\" has no row in ";
        if (entry.function.empty()) _faults.push_back(lacks + "muscles.tsv");
        if (entry.relations.empty()) _faults.push_back(lacks + "relations.tsv");
        if (!entry.hasEnds)
            _faults.push_back(lacks + "attachments.tsv, and muscles.tsv does not say that its ends are free");
    }
}

// Landmarks and openings alone make no page in the program.
void Atlas::CheckBones() {
    const auto isOnPage = [](const NamedPart& part) {
        return (part.kind == "part" || part.kind == "surface") && (part.listing.lists & InGroups);
    };
    for (const Entry& entry : entries)
        if (entry.system == "skeletal" && std::none_of(entry.parts.begin(), entry.parts.end(), isOnPage))
            _faults.push_back("\"" + entry.id + "\" has no part or surface in parts.tsv, and so no page \"Landmarks\"");
}

// Each is a step on the screen, and an empty one would change nothing.
void Atlas::CheckLevels(const std::vector<TableRow>& structures) {
    std::map<std::string, std::set<int>> levels;
    for (const TableRow& row : structures)
        if (row.at("priority") != "-") levels[row.at("system")].insert(std::atoi(row.at("level").c_str()));
    for (const auto& [system, used] : levels)
        for (int level = 1; level < *used.rbegin(); ++level)
            if (!used.count(level))
                _faults.push_back("structures.tsv: " + system + " has a level " + std::to_string(*used.rbegin()) +
                                  ", but nothing on level " + std::to_string(level));
}

void Atlas::CheckColors() {
    std::map<std::string, std::vector<std::string>> textures;
    const auto check = [&](const std::string& texture, const std::string& color, int tolerance) {
        if (!IsColor(color)) return _faults.push_back(texture + ": " + color + " is no colour");
        for (const std::string& other : textures[texture])
            if (Difference(color, other) <= tolerance)
                _faults.push_back(texture + ": a tap cannot tell " + color + " from " + other);
        textures[texture].push_back(color);
    };
    for (const Entry& entry : entries)
        for (const NamedPart& part : entry.parts)
            if (part.kind == "part" || part.kind == "surface")
                check(entry.id + ", " + part.kind + "s", part.color, PartsTolerance);
    for (const Attachment& attachment : attachments)
        check(attachment.bone + ", attachments", attachment.color, AttachmentsTolerance);
    // One list has all the parts, surfaces and pins of a bone.
    std::set<std::pair<std::string, std::string>> listed;
    for (const Entry& entry : entries)
        for (const NamedPart& part : entry.parts)
            if (entry.system == "skeletal" && !listed.emplace(entry.id, part.color).second)
                _faults.push_back(entry.id + " lists another part than " + part.english + " in the same colour, " +
                                  part.color);
}

void Atlas::CheckNames() {
    std::set<std::string> known;
    for (const TableRow& row : names) {
        if (!known.insert(row.at("en")).second) _faults.push_back("names.tsv has " + row.at("en") + " twice");
        for (const TableRow& language : languages)
            if (row.at(language.at("column")).empty())
                _faults.push_back("names.tsv: " + row.at("en") + " lacks " + language.at("name"));
    }
    const auto check = [&](const std::string& english) {
        if (!english.empty() && !known.count(english)) _faults.push_back("names.tsv lacks " + english);
    };
    for (const Entry& entry : entries) {
        check(entry.english);
        for (const NamedPart& part : entry.parts) check(part.english);
    }
    for (const Attachment& attachment : attachments) check(attachment.name);
    for (const Group& group : groups) check(group.English());
    for (const Extra& extra : extras) check(extra.english);
    for (const TableRow& row : otherNames) check(row.at("en"));
}

// "=" stands for what the same English words are called in names.tsv, or else in the first row that has them.
void Atlas::ShareTexts() {
    std::map<std::string, const TableRow*> first;
    for (const std::vector<TableRow>* table : {&names, &interfaceTexts})
        for (const TableRow& row : *table)
            if (row.at(languages.back().at("column")) != "=") first.emplace(row.at("en"), &row);
    for (TableRow& row : interfaceTexts)
        for (const TableRow& language : languages) {
            std::string& text = row.at(language.at("column"));
            const auto other = first.find(row.at("en"));
            if (text == "=") text = other == first.end() ? "" : other->second->at(language.at("column"));
        }
}

void Atlas::CheckInterfaceTexts() {
    std::set<std::string> keys;
    for (const TableRow& row : interfaceTexts) {
        const std::string& key = row.at("key");
        if (!keys.insert(key).second) _faults.push_back("interface_texts.tsv has the key " + key + " twice");
        for (const TableRow& language : languages) {
            const std::string& text = row.at(language.at("column"));
            if (text.empty())
                _faults.push_back("interface_texts.tsv: " + key + " lacks " + language.at("name"));
            else if (Placeholders(text) != Placeholders(row.at("en")))
                _faults.push_back("interface_texts.tsv: " + key + " has other placeholders in " + language.at("name"));
        }
    }
    for (const Entry& entry : entries) {
        if (entry.system != "regions") continue;
        for (const char* side : {"_left", "_right"})
            if (!keys.count(entry.id + (entry.IsPaired() ? side : "")))
                _faults.push_back("interface_texts.tsv lacks the name of the region " + entry.id);
    }
}

}  // namespace sample
