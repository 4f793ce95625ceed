/*
 * Checks whether the words that place a row in a list lead anywhere. A first pass collects the
 * main groups, sub groups and names that exist, and a second one tests the rows against them and
 * logs a warning for what does not match. As the sets are complete before the tests begin, the
 * order of the rows does not matter.
 */
#include "content/database/LostRows.h"

#include <set>

#include "content/database/Table.h"
#include "engine/base/Log.h"

namespace atlas {

void TellLostRows(std::string_view table, const GroupColumns& columns, const std::vector<GroupedRow>& rows) {
    std::set<std::string> mainGroups;
    // Paired with the main group, so that a sub group "Orbit" of "Skull" does not vouch for an
    // "Orbit" under "Spine".
    std::set<std::pair<std::string, std::string>> subGroups, names;  // in their main groups
    for (const GroupedRow& row : rows) {
        if (row.isMainGroup) mainGroups.insert(row.mainGroup);
        if (row.isGroup) subGroups.emplace(row.mainGroup, row.subGroup);
        names.emplace(row.mainGroup, row.name);
    }
    const auto tell = [&](const GroupedRow& row, std::string_view column, std::string_view fault,
                          const std::string& word) {
        const engine::LogPlace place([&] { return PlaceText(table, DataValue(row.id), column); });
        engine::LogWarning(engine::Format("{0} \"{1}\"", fault, word));
    };
    for (const GroupedRow& row : rows) {
        // An empty name passes, since tables without a brief parent leave that field empty; an
        // empty parent has been reported before this is asked.
        const auto isCalled = [&](const std::string& name) {
            return name.empty() || names.contains({row.mainGroup, name});
        };
        // The first fault found ends the chain, so a row gets at most one warning. A known main
        // group row leaves by `continue` and needs neither sub group nor parent.
        if (row.mainGroup.empty())
            tell(row, columns.mainGroup, "No list shows a row without a main group:", row.name);
        else if (!mainGroups.contains(row.mainGroup))
            tell(row, columns.mainGroup, "There is no main group", row.mainGroup);
        else if (row.isMainGroup)
            continue;
        else if (row.subGroup.empty())
            tell(row, columns.subGroup, "Only a main group may be without a group:", row.name);
        else if (!subGroups.contains({row.mainGroup, row.subGroup}))
            tell(row, columns.subGroup, "Its main group has no group", row.subGroup);
        else if (row.parent.empty())
            tell(row, "parent", "Only a main group may be without a parent:", row.name);
        else if (columns.hasBriefParent && row.briefParent.empty())
            tell(row, "brief_parent", "Only a main group may be without a parent:", row.name);
        else if (!isCalled(row.parent))
            tell(row, "parent", "No row of its main group is called", row.parent);
        else if (!isCalled(row.briefParent))
            tell(row, "brief_parent", "No row of its main group is called", row.briefParent);
    }
}

}  // namespace atlas
