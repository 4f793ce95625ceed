// A row that names one of the regions that can be isolated. No layout has a list of them.
#pragma once

#include "content/rows/IsolatedRegions.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/lists/TableViewCell.h"

namespace atlas {

class IsolatedRegionsCell : public TableViewCell {
public:
    void Decorate(IsolatedRegionEnum region);

    engine::Ref<engine::Button> button;
    engine::Ref<engine::Label> title;
    int buttonIndex = 0;

    BOOST_DESCRIBE_CLASS(IsolatedRegionsCell, (TableViewCell), (button, title), (), ())
};

}  // namespace atlas
