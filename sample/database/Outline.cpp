/*
 * Turns the groups, structures, parts and extras of one body system into a flat list, each row
 * ahead of those below it. Writer first builds a tree of branches, in which groups without
 * children can be dropped, and then walks it to give out ids, keys and parents. Structures take
 * ids that match their hue, so ChooseHues has to run before. The rows point into the atlas, which
 * must outlive them and keep its vectors unchanged. Texts picks the words that belong to such a
 * row.
 */
#include "database/Outline.h"

#include <algorithm>
#include <stdexcept>

#include "database/Hues.h"

namespace sample {

namespace {

// The shell's parts and surfaces are lists of their own; all other parts stand below their structure.
bool HasParts(const Group& group, const NamedPart& part) {
    return (group.subGroup == "Parts of the body" && part.kind == "part") ||
           (group.subGroup == "Regions of the body surface" && part.kind == "surface");
}

// A row with those below it.
struct Branch {
    // Id, key, parent and hasChildren stay unset until Add writes the row.
    OutlineRow row;
    std::vector<Branch> children{};
};

// Good for one outline only, since Write moves the rows out.
class Writer {
public:
    Writer(const Atlas& atlas, const std::string& system) : _atlas(atlas), _system(system) {}

    std::vector<OutlineRow> Write() {
        // Only main groups that have something below them count, so the keys have no gaps: if the
        // second of three is empty, the others get 1 and 2.
        int number = 0;
        for (const Group& main : _atlas.groups)
            if (main.system == _system && main.IsMain())
                if (const Branch branch = MainGroup(main); !branch.children.empty())
                    Add(branch, std::to_string(++number), "");
        CheckAllAreListed();
        return std::move(_rows);
    }

private:
    Branch MainGroup(const Group& main) const {
        Branch branch{{.group = &main}};
        for (const Group& sub : _atlas.groups)
            if (sub.system == _system && sub.mainGroup == main.mainGroup && !sub.IsMain())
                if (Branch child = SubGroup(sub); !child.children.empty()) branch.children.push_back(std::move(child));
        return branch;
    }

    Branch SubGroup(const Group& sub) const {
        Branch branch{{.group = &sub}, Below("", sub)};
        for (const Entry& entry : _atlas.entries)
            for (const NamedPart& part : entry.parts) {
                // What spreads over several structures follows them all.
                const std::vector<std::string> objects = entry.subGroup == sub.subGroup && entry.system == _system
                                                             ? Sharing(entry, part)
                                                             : std::vector<std::string>{};
                // Sharing gives the same list, in the order of the atlas, for each structure that
                // has the part. Adding it only at the first one keeps a part of three structures
                // from being listed three times.
                if (objects.size() > 1 && objects[0] == entry.id)
                    branch.children.push_back({{.group = &sub, .entry = &entry, .part = &part, .objects = objects}});
                if (HasParts(sub, part) && entry.system == _system) branch.children.push_back(Part(entry, part, sub));
            }
        return branch;
    }

    // The rows right below a structure or a deeper group; with no name, below the sub group.
    std::vector<Branch> Below(const std::string& name, const Group& sub) const {
        // Calls itself for deeper groups and, through Structure, for what hangs below structures.
        // An empty name matches the rows that nothing has been hung above.
        std::vector<Branch> rows;
        const auto isHere = [&](const auto& row) {
            return row.system == _system && row.subGroup == sub.subGroup && row.above == name;
        };
        for (const Entry& entry : _atlas.entries)
            if (isHere(entry)) rows.push_back(Structure(entry, sub));
        for (const Extra& extra : _atlas.extras) {
            if (!isHere(extra)) continue;
            Branch branch{{.group = &sub, .extra = &extra, .objects = extra.structures}};
            if (extra.kind == Extra::Kind::Group) branch.children = Below(extra.english, sub);
            // Dropping empty groups also lets PlaceOf rely on a first child.
            if (extra.kind != Extra::Kind::Group || !branch.children.empty()) rows.push_back(std::move(branch));
        }
        // The sort is stable, so captions, and likewise duplicates and notes, keep the order of
        // outline.tsv among themselves. With entries 4 and 7 beside a group that begins with entry
        // 5, the group comes between them.
        std::ranges::stable_sort(rows, {}, [this](const Branch& branch) { return PlaceOf(branch); });
        return rows;
    }

    // A deeper group stands where its first member would; captions lead, duplicates and notes follow.
    std::ptrdiff_t PlaceOf(const Branch& branch) const {
        // The distance between pointers is the index, which holds only because rows point into the
        // atlas's own vector and not at copies.
        if (branch.row.entry) return branch.row.entry - _atlas.entries.data();
        if (branch.row.Is(Extra::Kind::Group)) return PlaceOf(branch.children.front());
        return branch.row.Is(Extra::Kind::Caption) ? -1 : std::ssize(_atlas.entries);
    }

    Branch Structure(const Entry& entry, const Group& sub) const {
        Branch branch{{.group = &sub, .entry = &entry, .objects = {entry.id}}};
        for (const NamedPart& part : entry.parts)
            if (_system != "generalanatomy" && Sharing(entry, part).size() == 1)
                branch.children.push_back(Part(entry, part, sub));
        for (Branch& child : Below(entry.id, sub)) branch.children.push_back(std::move(child));
        return branch;
    }

    static Branch Part(const Entry& entry, const NamedPart& part, const Group& sub) {
        return {{.group = &sub, .entry = &entry, .part = &part, .objects = {entry.id}}};
    }

    // The structures of the entry's sub group that have a piece of this part. Every bone has its own.
    std::vector<std::string> Sharing(const Entry& entry, const NamedPart& part) const {
        if (_system == "skeletal") return {entry.id};
        std::vector<std::string> ids;
        for (const Entry& other : _atlas.entries)
            if (other.subGroup == entry.subGroup && std::ranges::count(other.parts, part.latin, &NamedPart::latin) > 0)
                ids.push_back(other.id);
        return ids;
    }

    void Add(const Branch& branch, const std::string& key, const std::string& parentLatin) {
        OutlineRow row = branch.row;
        // Ids rise but may leave gaps. After row 3, a structure of hue 16 skips 4 and takes 5, and
        // its first part takes 6.
        _lastId = row.IsStructure() ? NextNumber(_lastId, *row.entry) : _lastId + 1;
        row.id = _lastId, row.key = key, row.parentLatin = parentLatin;
        row.hasChildren = !branch.children.empty();
        _rows.push_back(row);
        const Texts texts(row);
        const std::string& latin = texts.latin;
        const bool isOfABone = row.part && _system == "skeletal";  // those are listed bone by bone
        // A second row with the same Latin name in one main group would leave its children with
        // two possible parents. Case makes no difference, and rows without a Latin name are not
        // compared.
        if (!latin.empty() && !isOfABone && !_names.insert(row.group->mainGroup + "/" + Lower(latin)).second)
            throw std::runtime_error("The Latin name " + latin + " stands twice in " + row.group->mainGroup);
        int number = 0;
        // Children of "2.1" begin with "2.1.", so that IsBelow does not take "2.10" for one of
        // them.
        for (const Branch& child : branch.children)
            Add(child, key + "." + std::to_string(++number), latin.empty() ? texts.english : latin);
    }

    // Structures that hang below each other in a circle are never reached from a sub group, as
    // none of them has an empty above. This shows only once all rows are added, and before they
    // are moved out.
    void CheckAllAreListed() const {
        for (const Entry& entry : _atlas.entries)
            if (entry.system == _system && std::ranges::count(_rows, &entry, &OutlineRow::entry) == 0)
                throw std::runtime_error("outline.tsv hangs \"" + entry.id + "\" below itself");
    }

    const Atlas& _atlas;
    const std::string _system;
    std::vector<OutlineRow> _rows;
    int _lastId = 0;
    std::set<std::string> _names;  // rows find their parent by its Latin name
};

}  // namespace

const Listing& OutlineRow::GetListing() const {
    static const Listing plain;
    // A part's row carries its structure too, so the part has to be asked first. Main and sub
    // groups get the default, which is all lists and nothing hidden.
    return part ? part->listing : entry ? entry->listing : extra ? extra->listing : plain;
}

Texts::Texts(const OutlineRow& row) {
    // The order matters, since each row also has a group and a part's row also has an entry.
    // Extras and parts have no notes.
    if (row.extra) {
        latin = row.extra->latin, english = row.extra->english, description = row.extra->description;
    } else if (row.part) {
        latin = row.part->latin, english = row.part->english, description = row.part->description;
    } else if (row.entry) {
        latin = row.entry->latin, english = row.entry->english, description = row.entry->description;
        general = row.entry->general, clinical = row.entry->clinical;
    } else {
        latin = row.group->latin, english = row.group->English(), description = row.group->description;
        general = row.group->general, clinical = row.group->clinical;
    }
    // The program strings the notes of a whole chapter together, so each has to say what it speaks of, unless it goes
    // on from the note of a group with the same name.
    const bool isNamesake = row.IsStructure() && row.group->English() == english;
    const auto nameIn = [&](std::string& note, const std::string& groupNote) {
        if (!note.empty() && !(isNamesake && !groupNote.empty())) note = "<b>" + english + ":</b> " + note;
    };
    // Each note looks at its own counterpart. If the group has a general note but no clinical one,
    // its namesake goes without the name in the first and gets it in the second.
    nameIn(general, row.group->general);
    nameIn(clinical, row.group->clinical);
}

std::vector<OutlineRow> OutlineOf(const Atlas& atlas, const std::string& system) {
    return Writer(atlas, system).Write();
}

}  // namespace sample
