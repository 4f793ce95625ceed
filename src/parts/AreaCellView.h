// One row of a list of parts or attachments, in one of three designs: an area with its colour and its two names, the
// description below the open one, or a headline.
#pragma once

#include "content/trees/SkeletalPartsTree.h"
#include "engine/ui/Button.h"
#include "engine/ui/IconView.h"
#include "engine/ui/ImageView.h"
#include "pages/trees/TableNodeCellView.h"
#include "parts/Attachments.h"
#include "ui/theme/Decoration.h"

namespace atlas {

class AreaCellView : public TableNodeCellView {
public:
    engine::Ref<engine::Node> defaultContainer;
    engine::Ref<engine::Node> descriptionContainer;
    engine::Ref<engine::Label> headline;
    engine::Ref<engine::Button> button;  // with the background of the row
    engine::Ref<engine::Button> editButton;
    engine::Ref<engine::Label> title;
    engine::Ref<engine::Label> subTitle;
    engine::Ref<engine::IconView> arrow;
    engine::Ref<engine::ImageView> partImageColor;
    float partImageSelectedWidth = 18;
    float partImageDefaultWidth = 6;
    float partImageVerticalPadding = 10;  // of a row that is not selected
    ThemeColor expandableBackgroundColor1 = ThemeColor::BackgroundMenu;
    ThemeColor expandableBackgroundColorSelected = ThemeColor::BackgroundMenu;
    ThemeColor foramenColor = ThemeColor::BackgroundMenu;

    void Render(const SkeletalPartsNode& row, const Attachments::Names& names, bool isSelected, bool isEditable);
    // In the width that the label has.
    float GetDescriptionHeight(std::string_view text, float) override;

    BOOST_DESCRIBE_CLASS(AreaCellView, (TableNodeCellView),
                         (defaultContainer, descriptionContainer, headline, button, editButton, title, subTitle, arrow,
                          partImageColor, partImageSelectedWidth, partImageDefaultWidth, partImageVerticalPadding,
                          expandableBackgroundColor1, expandableBackgroundColorSelected, foramenColor),
                         (), ())

private:
    void RenderNames(const Attachments::Names& names, bool isSelected);
    void RenderSwatch(const SkeletalPartHierarchy& part, bool isSelected);
};

using SkeletalPartsCellView = AreaCellView;
using IOCellView = AreaCellView;

}  // namespace atlas
