// A body system as a book lists it: groups within groups, structures and their parts, each row with its number.
#pragma once

#include <string>
#include <vector>

#include "database/Atlas.h"

namespace sample {

struct OutlineRow {
    int id = 0;                          // of the row in the system's content table
    std::string key{};                   // "2.1.10": sorts the row among its neighbours
    const Group* group = nullptr;        // the row's own main or sub group, or the one that it belongs to
    const Entry* entry = nullptr;        // for a structure and its parts
    const NamedPart* part = nullptr;     // only for a part of the entry
    const Extra* extra = nullptr;        // for a row of outline.tsv
    std::vector<std::string> objects{};  // ids of the structures that it stands for
    std::string parentLatin{};           // its English name if it has no Latin one; empty for a main group
    bool hasChildren = false;

    bool IsMainOrSubGroup() const { return !entry && !extra; }
    bool IsStructure() const { return entry && !part; }
    bool Is(Extra::Kind kind) const { return extra && extra->kind == kind; }
    bool IsBelow(const OutlineRow& other) const { return key.starts_with(other.key + "."); }
    const Listing& GetListing() const;
};

// The words of a row, whatever it stands for.
struct Texts {
    explicit Texts(const OutlineRow& row);
    std::string latin, english, description, general, clinical;
};

// Groups without any structure are left out. Throws when rows could not find their parents.
std::vector<OutlineRow> OutlineOf(const Atlas& atlas, const std::string& system);

}  // namespace sample
