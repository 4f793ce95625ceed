/*
 * Writes a region's localized name into the row's title, or an empty text when it has none.
 */
#include "selection/IsolatedRegionsCell.h"

#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(IsolatedRegionsCell);

void IsolatedRegionsCell::Decorate(IsolatedRegionEnum region) {
    SetText(title, IsolatedRegionHelper::GetLocalizedName(region).value_or(""));
}

}  // namespace atlas
