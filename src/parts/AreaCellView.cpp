/*
 * Fills one cell from a tree row, whose state picks the design. Headlines and descriptions need a
 * single text and are done early; an area goes on to its names, its swatch and its buttons. The
 * height of a description is worked out here as well, so that the table can size the row before it
 * is shown.
 */
#include "parts/AreaCellView.h"

#include "common/CodeUtils.h"
#include "engine/ui/RectTransform.h"
#include "ui/theme/ImageBackgroundColor.h"
#include "ui/theme/TextDecorator.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(AreaCellView);

using VisibleState = TreeNode::VisibleState;

void AreaCellView::Render(const SkeletalPartsNode& row, const Attachments::Names& names, bool isSelected,
                          bool isEditable) {
    const SkeletalPartHierarchy& part = *row.ContentObject();
    const bool isHeadline = row.State == VisibleState::Headline;
    const bool isDescription = row.State == VisibleState::Description;
    // All three are set at each call, so a cell that showed another design before keeps nothing of
    // it.
    SetActive(headline, isHeadline);
    SetActive(descriptionContainer, isDescription);
    SetActive(defaultContainer, !isHeadline && !isDescription);
    if (isHeadline) return SetText(headline, names.name);
    if (isDescription) return SetText(descriptionText, part.Description());

    button->Get<ImageBackgroundColor>()->SetColor(isSelected ? expandableBackgroundColorSelected
                                                             : expandableBackgroundColor1);
    RenderNames(names, isSelected);
    RenderSwatch(part, isSelected);
    SetActive(editButton, isEditable);
    SetActive(arrow, !part.Description().empty());
    arrow->SetIcon(row.State == VisibleState::Expanded ? "chevron-up" : "chevron-down");
}

// The Latin name leads.
void AreaCellView::RenderNames(const Attachments::Names& names, bool isSelected) {
    const bool hasLatin = !names.latin.empty();
    SetText(title, hasLatin ? CodeUtils::Capitalize(names.latin) : names.name);
    SetText(subTitle, hasLatin ? names.name : "");
    // The holder of the second name goes too, not just its text.
    subTitle->GetNode()->Parent()->SetActive(hasLatin);
    title->Get<TextDecorator>()->SetColor(isSelected ? ThemeColor::Hierarchy_HighlightedText : ThemeColor::TextDark);
    subTitle->Get<TextDecorator>()->SetColor(isSelected ? ThemeColor::Hierarchy_HighlightedText
                                                        : ThemeColor::TextLight);
}

void AreaCellView::RenderSwatch(const SkeletalPartHierarchy& part, bool isSelected) {
    // An opening that has a place gets a swatch even without a colour of its own.
    const bool isOpening =
        part.EnumCoverType() == SkeletalPartHierarchy::CoverType::Foramen && part.HitPosition != engine::Vector3(0);
    SetActive(partImageColor, isOpening || !part.ColorHex().empty());
    auto& paint = *partImageColor->Get<ImageBackgroundColor>();
    // The colour that an earlier part has put over the theme has to go first, or an opening could
    // still wear it.
    paint.RemoveOverrideColor();
    if (isOpening)
        paint.SetColor(foramenColor);
    else
        paint.OverrideColor(part.GetColor());
    // By default a selected row gets a width of 18 and a height delta of 0, another one 6 and -20,
    // twice the padding of 10.
    partImageColor->GetNode()->Rect()->SetSizeDelta(
        {isSelected ? partImageSelectedWidth : partImageDefaultWidth, isSelected ? 0 : -2 * partImageVerticalPadding});
}

float AreaCellView::GetDescriptionHeight(std::string_view text, float) {
    // Without text not even the extra 5 is added; a text of 40 with offsets of 8 and 8 gives 61.
    if (!descriptionText || text.empty()) return 0;
    return TableNodeCellView::GetDescriptionHeight(text, descriptionText->GetNode()->Rect()->Width()) + 5;
}

}  // namespace atlas
