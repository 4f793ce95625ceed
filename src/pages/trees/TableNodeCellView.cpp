/*
 * Adds up the height of a description from its text, laid out in the given width, and the offsets
 * of its label.
 */
#include "pages/trees/TableNodeCellView.h"

#include "ui/layout/UIUtils.h"
#include "ui/widgets/JustifiedText.h"

namespace atlas {

REGISTER_CLASS(TableNodeCellView);

float TableNodeCellView::GetDescriptionHeight(std::string_view descriptionTextCell, float width) {
    if (!descriptionText) return 0;
    const engine::RectTransform& rect = *descriptionText->GetNode()->Rect();
    // Offsets count by their size, whatever their sign: -8 and 12 add 20.
    return JustifiedText::CalculateHeight(descriptionTextCell, *descriptionText, width) +
           std::abs(UIUtils::GetBottom(rect)) + std::abs(UIUtils::GetTop(rect));
}

}  // namespace atlas
