// One row of the search: a result, or the header of a body system.
#pragma once

#include "browsing/search/SearchIndex.h"
#include "engine/scene/Event.h"
#include "ui/lists/TableViewCell.h"

namespace atlas {

class GlobalSearchCellModel {
public:
    GlobalSearchCellModel(TableViewCellType type, ContentUnitPtr content)
        : searchCellType(type), objectContent(std::move(content)) {}

    const TableViewCellType searchCellType;
    const ContentUnitPtr objectContent;  // of a header: a row whose System is its title
    bool AddParentName = false;          // to tell it from others of its name
    bool Selected = false;

    engine::Event<> OnDeselect;
    void Deselect() { OnDeselect.Raise(); }

    std::string GetFullName() const;
};

using SearchRow = std::shared_ptr<GlobalSearchCellModel>;
using SearchRows = std::vector<SearchRow>;

// The results below a header for each body system, in the order in which the systems first occur.
SearchRows MakeSearchRows(const ContentUnitList& results, std::string_view searchedText);

}  // namespace atlas
