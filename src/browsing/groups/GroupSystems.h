// What tells the group pages of the body systems apart: one line for each.
#pragma once

#include <memory>
#include <string_view>

#include "common/BodySystems.h"

namespace atlas {

class TableModel;

struct GroupSystem {
    enum Habit : unsigned {
        // Rows of a whole structure that are tagged "hide_parts" show and hide as parts do.
        KnowsHideParts = 1,
        // A chosen part is announced with its main group's name as shown, not as stored.
        NamesMainGroup = 2,
        // A part is shown among the other systems, not alone.
        KeepsOtherSystems = 4,
        // Rows of the captions' kind answer taps.
        TapsCaptions = 8,
        // Only those main groups are listed that share a tag with the row of the page.
        FiltersByTags = 16,
        // Main groups that are not listed still hide those that hang below them.
        FiltersAfterTree = 32,
    };

    BodySystemsType type;
    std::string_view usageEvent;
    std::unique_ptr<TableModel> (*makeModel)();
    unsigned habits;
    // How the system's messages call things.
    std::string_view subGroupInDialog = "sub group";
    std::string_view subGroupsInLog = "muscle groups";
    std::string_view subGroupInLog = "muscleGroup";

    bool Has(Habit habit) const { return (habits & habit) != 0; }
};

// Throws for a system without a group page.
const GroupSystem& GroupSystemOf(BodySystemsType type);

}  // namespace atlas
