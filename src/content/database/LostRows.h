// Rows that no list shows, because they name no group, or one that is not there: a forgotten or misspelt word would
// have them missing without a trace.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace atlas {

struct GroupedRow {
    int id = 0;
    std::string name;  // by which others name it as their parent: in lower case
    std::string parent;
    std::string briefParent;  // the same for one page, in tables that have it
    std::string mainGroup, subGroup;
    bool isMainGroup = false;
    bool isGroup = false;
};

struct GroupColumns {
    std::string_view mainGroup = "main_group", subGroup = "sub_group";
    bool hasBriefParent = false;
};

// Logs each of them with its place in the table.
void TellLostRows(std::string_view table, const GroupColumns& columns, const std::vector<GroupedRow>& rows);

}  // namespace atlas
