// The tables in memory, joined by structure and checked against each other.
#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "database/Lists.h"
#include "output/Structures.h"

namespace sample {

struct Group {
    std::string system, mainGroup, subGroup, latin, tags, description, general, clinical;
    std::vector<std::string> shownWith;  // ids of structures that are shown around the group's members
    bool IsMain() const { return subGroup.empty(); }
    const std::string& English() const { return IsMain() ? mainGroup : subGroup; }
};

// An area of a structure, or a landmark of a bone.
struct NamedPart {
    std::string kind, latin, english, color, pin, seenFrom, foramen, description;
    Listing listing;
};

struct Entry {
    std::string id, system, side, latin, english, mainGroup, subGroup, material, texture, color, sex, master;
    std::string description, general, clinical;
    std::string origin, insertion, function, innervation;  // muscles
    bool hasEnds = false;                                  // rows of its own in attachments.tsv, or none on purpose
    std::map<std::string, std::string> relations;          // "blood supply", "innervation", "neighbours" -> ids
    std::vector<std::string> regions;
    std::vector<NamedPart> parts;
    std::string above;  // the structure (its id) or deeper group (its English name) that it hangs below
    Listing listing;
    View view;
    int hue = 0;  // of the colour in lists: see Hues.h
    int level = 1;
    bool IsPaired() const { return side == "pair"; }
    bool IsTwin() const { return side == "twin"; }
};

struct Attachment {
    std::string muscle, bone, color;
    std::string name, latin;  // of the muscle or the bone, where the body lacks it
    std::string description;  // empty: all that the muscle says of this end
    bool isOrigin;
};

class Atlas {
public:
    // Throws one error that lists every inconsistency. Structures without a node in the scene rest, as if their row had
    // no priority; only a system that has no node at all keeps its structures, so that no table is ever empty.
    Atlas(const std::filesystem::path& tables, const std::set<std::string>& sceneNodes);

    std::vector<Entry> entries;
    std::vector<std::string> withoutNode;  // that rest for it
    std::vector<Group> groups;
    std::vector<Extra> extras;
    std::vector<Attachment> attachments;
    std::vector<TableRow> regions, extensions, languages, interfaceTexts, names, otherNames, questions;

    const Entry* Find(const std::string& id) const;
    const Group* FindGroup(const std::string& system, const std::string& mainGroup, const std::string& subGroup) const;
    // Ids of what is shown with the structure, wherever it is shown with something.
    std::vector<std::string> ShownWith(const Entry& entry) const;
    // The ids of a list that are in the atlas, in its order.
    std::string Present(const std::string& ids) const;

private:
    void ReadEntries(const std::filesystem::path& tables, const std::set<std::string>& sceneNodes);
    void ReadTexts(const std::filesystem::path& tables);
    void LeadVesselsToOrgans();
    void ReadParts(const std::filesystem::path& tables);
    void ReadGroups(const std::filesystem::path& tables);
    void ReadAttachments(const std::filesystem::path& tables);
    void ReadOutline(const std::filesystem::path& tables);
    void ReadExtra(const TableRow& row);
    void HangMembers(const TableRow& row);
    Listing ReadListing(const TableRow& row, const std::string& table);
    void ReadViews(const std::filesystem::path& tables);
    void CheckEntries();
    void CheckMuscles();
    void CheckBones();
    void CheckLevels(const std::vector<TableRow>& structures);
    void CheckColors();
    void ShareTexts();
    void CheckInterfaceTexts();
    void CheckNames();
    Entry* Named(const std::string& id, const std::string& table);
    // The ids that a name stands for: a structure's own, or those of a whole group.
    std::vector<std::string> Members(const std::string& name, const std::string& table);
    // What is shown around a structure; a "*" after a name asks for both sides.
    std::vector<std::string> ShownAround(const std::string& names, const std::string& table);

    std::map<std::string, size_t> _places;  // of an entry in `entries`
    std::set<std::string> _resting;
    std::vector<std::string> _faults;
};

std::vector<std::string> Split(const std::string& text, char separator = ',');
std::string Joined(const std::vector<std::string>& texts, const std::string& separator = ",");
std::string Lower(std::string text);
// The counterpart of one of a pair, as the program calls it.
std::string OtherSide(const std::string& id);
std::string WithoutSide(const std::string& id);  // "ren_l" → "ren"

}  // namespace sample
