// Atlas: the reading of outline.tsv and views.tsv.
#include <algorithm>

#include "database/Atlas.h"

namespace sample {

// The columns hides and lists have to exist, or at() throws; tags may be missing and is then
// empty. An unknown word becomes a fault, and the reading goes on.
Listing Atlas::ReadListing(const TableRow& row, const std::string& table) {
    static const std::map<std::string, Lists> words = {
        {"groups", InGroups}, {"learning", InLearning}, {"brief", InBrief}};
    Listing listing{.hides = {}, .tags = row.count("tags") ? row.at("tags") : ""};
    for (const std::string& id : Split(row.at("hides")))
        if (Named(id, table)) listing.hides.push_back(id);
    // An empty cell keeps the default of all lists. Otherwise the words add up from zero: groups
    // and brief give 1 | 4 = 5.
    if (!row.at("lists").empty()) listing.lists = 0;
    for (const std::string& word : Split(row.at("lists"))) {
        if (words.count(word))
            listing.lists |= words.at(word);
        else
            _faults.push_back(table + ".tsv knows no list \"" + word + "\"");
    }
    return listing;
}

void Atlas::ReadOutline(const std::filesystem::path& tables) {
    const std::vector<TableRow> rows = ReadTable(tables / "outline.tsv");
    for (const TableRow& row : rows) {
        if (row.at("kind") != "structure")
            ReadExtra(row);
        else if (Entry* entry = Named(row.at("name"), "outline"))
            entry->listing = ReadListing(row, "outline");
    }
    // Hanging waits for a second pass, since a row may name members that stand further down as
    // extras. HangMembers dereferences what Find returns for a structure, so unknown names are
    // held back here.
    for (const TableRow& row : rows)
        if (row.at("kind") == "group" || (row.at("kind") == "structure" && Find(row.at("name")))) HangMembers(row);
}

void Atlas::ReadExtra(const TableRow& row) {
    static const std::map<std::string, Extra::Kind> kinds = {{"group", Extra::Kind::Group},
                                                             {"duplicate", Extra::Kind::Duplicate},
                                                             {"note", Extra::Kind::Note},
                                                             {"caption", Extra::Kind::Caption}};
    const auto kind = kinds.find(row.at("kind"));
    const auto group = std::ranges::find(groups, row.at("sub_group"), &Group::subGroup);
    if (kind == kinds.end() || group == groups.end() || group->IsMain())
        return _faults.push_back("outline.tsv: \"" + row.at("name") + "\" has no kind or no sub group that is known");
    Extra extra{kind->second,
                group->system,
                group->subGroup,
                row.at("latin"),
                row.at("name"),
                row.at("description"),
                {},
                {},
                ReadListing(row, "outline")};
    if (extra.kind == Extra::Kind::Duplicate) {
        // The members of a duplicate are the structures it stands for, not rows below it. If none
        // of them is known, the row is dropped.
        for (const std::string& id : Split(row.at("members")))
            if (Named(id, "outline")) extra.structures.push_back(id);
        if (extra.structures.empty()) return;
        const Entry& first = *Find(extra.structures[0]);
        if (first.system != extra.system) _faults.push_back("outline.tsv lists " + first.id + " in another system");
        // A missing English name brings both names over from the first structure, even if the row
        // gives a Latin one. The description is filled in on its own.
        if (extra.english.empty()) extra.english = first.english, extra.latin = first.latin;
        if (extra.description.empty()) extra.description = first.description;
    }
    extras.push_back(std::move(extra));
}

// Members stay within their sub group, and hang below one row only.
void Atlas::HangMembers(const TableRow& row) {
    const std::string& name = row.at("name");
    const std::string& subGroup = row.at("kind") == "group" ? row.at("sub_group") : Find(name)->subGroup;
    // Serves entries and extras alike. Only a row that hangs directly below itself is caught here;
    // longer circles come to light when the outline is written.
    const auto hang = [&](auto& member, const std::string& memberName) {
        if (member.subGroup != subGroup || !member.above.empty() || memberName == name)
            _faults.push_back("outline.tsv cannot hang \"" + memberName + "\" below \"" + name + "\"");
        member.above = name;
    };
    for (const std::string& member : Split(row.at("members"))) {
        // Extras are searched first, so one of them wins over a structure of the same name.
        if (const auto extra = std::ranges::find(extras, member, &Extra::english); extra != extras.end())
            hang(*extra, member);
        else if (Entry* entry = Named(member, "outline"))
            hang(*entry, member);
    }
}

// What is said of a structure itself holds over what is said of its group.
void Atlas::ReadViews(const std::filesystem::path& tables) {
    const std::vector<TableRow> rows = ReadTable(tables / "views.tsv");
    const auto read = [&](const TableRow& row, bool ofGroups) {
        const std::string& around = row.at("shown_with");
        const bool isMore = around.starts_with("+");
        const std::vector<std::string> shownWith = ShownAround(isMore ? around.substr(1) : around, "views");
        for (const std::string& name : Split(row.at("structures"))) {
            // Each name is judged by itself, so one row may mix groups and structures: groups
            // count in the first pass, structures in the second.
            if (ofGroups == (_places.contains(name) || _resting.contains(name))) continue;
            for (const std::string& id : Members(name, "views")) {
                View& view = Named(id, "views")->view;
                // Empty cells leave what an earlier row has set. A structure whose own row fills
                // only shown_with still takes its direction from its group.
                if (!row.at("seen_from").empty()) view.from = row.at("seen_from");
                // A leading plus adds to what the group is shown with and leaves shownWith as it
                // is.
                if (!shownWith.empty()) (isMore ? view.alsoShown : view.shownWith) = shownWith;
            }
        }
    };
    // Groups have to come first, because the later pass overwrites. Within one pass the lower row
    // of the table wins.
    for (const bool ofGroups : {true, false})
        for (const TableRow& row : rows) read(row, ofGroups);
}

}  // namespace sample
