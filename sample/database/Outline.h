// A body system as a book lists it: main groups, sub groups, structures and their parts, each row with its number.
#pragma once

#include <string>
#include <vector>

#include "database/Atlas.h"

namespace sample {

struct OutlineRow {
    int id;                   // of the row in the system's content table
    std::string key;          // "2.1.10": sorts the row among its neighbours
    const Group* group;       // the row's own group, or the one that it belongs to
    const Entry* entry;       // none for a group
    const NamedPart* part;    // only for a part of the entry
    std::string parentLatin;  // empty for a main group

    bool IsGroup() const { return !entry; }
    bool IsStructure() const { return entry && !part; }
};

// Groups without any structure are left out.
std::vector<OutlineRow> OutlineOf(const Atlas& atlas, const std::string& system);

}  // namespace sample
