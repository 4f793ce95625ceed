// The base of all cells that show a row of a tree. It knows how high the description below an open row has to be.
#pragma once

#include <string_view>

#include "engine/ui/Label.h"
#include "ui/lists/TableViewCell.h"

namespace atlas {

class TableNodeCellView : public TableViewCell {
public:
    engine::Ref<engine::Label> descriptionText;  // may be absent

    // With the label's margins above and below; 0 without a label.
    virtual float GetDescriptionHeight(std::string_view descriptionTextCell, float width);

    BOOST_DESCRIBE_CLASS(TableNodeCellView, (TableViewCell), (descriptionText), (), ())
};

}  // namespace atlas
