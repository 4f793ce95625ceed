// A row of a group page: a structure, a group or a caption, with its names, its colour and the toggle that colours it.
// The table binds its two buttons.
#pragma once

#include <functional>
#include <optional>

#include "content/trees/TreeNode.h"
#include "engine/ui/Button.h"
#include "engine/ui/IconView.h"
#include "pages/trees/ContentItemType.h"
#include "pages/trees/PermanentSelectionToggle.h"
#include "pages/trees/TableNodeCellView.h"
#include "ui/theme/ImageBackgroundColor.h"

namespace atlas {

class ContentCellView : public TableNodeCellView {
public:
    struct Look {
        bool isFocused = false;  // the row stands for the structure of the page
        bool isColorized = false;
        bool disableColorize = false;
    };

    int LeftOffsetPerLevel = 10;
    engine::Ref<engine::Button> Button;
    engine::Ref<engine::Button> ExpandButton;               // may be absent; comes and goes with the side icon
    engine::Ref<PermanentSelectionToggle> SelectionToggle;  // may be absent
    // Two lines: `LatinLabel` has the name, and `NameLabel` the Latin one. Or one line, or a caption.
    engine::Ref<TextDecorator> NameLabel;
    engine::Ref<engine::Label> LatinLabel;
    engine::Ref<engine::Label> OnlyNameLabel;
    engine::Ref<engine::Label> NameWithoutButton;       // may be absent
    engine::Ref<ImageBackgroundColor> BackgroundImage;  // may be absent
    engine::Ref<engine::ImageView> StripeImage;         // enabled for rows that stand for structures
    engine::Ref<engine::ImageView> SelectedColorImage;  // moves in with the row
    engine::Ref<engine::IconView> SideIcon;
    std::string SideIconExpanded, SideIconCollapsed, MainGroupIcon;
    ThemeColor NormalBackground = ThemeColor::Background1;
    ThemeColor SelectedBackground = ThemeColor::Background2;
    ThemeColor NormalLabelColor = ThemeColor::TextDark;
    ThemeColor GroupBackground = ThemeColor::Background2;
    ThemeColor GroupLabelColor = ThemeColor::TextLight;
    bool ShowTabreloNumber = false;  // the row's number stands before its name

    // `onToggled` hears the toggle's new state.
    void Render(TreeNode& contentTreeNode, ContentItemType contentItemType, Look look,
                std::function<void(bool)> onToggled);
    TreeNode* ContentTreeNode() const { return _contentTreeNode.get(); }
    bool IsFocused() const { return _isFocused; }
    // A structure with rows below it: its name selects it, and only the button opens it.
    bool OpensByButtonOnly() const;

    BOOST_DESCRIBE_CLASS(ContentCellView, (TableNodeCellView),
                         (LeftOffsetPerLevel, Button, ExpandButton, SelectionToggle, NameLabel, LatinLabel,
                          OnlyNameLabel, NameWithoutButton, BackgroundImage, StripeImage, SelectedColorImage, SideIcon,
                          SideIconExpanded, SideIconCollapsed, MainGroupIcon, NormalBackground, SelectedBackground,
                          NormalLabelColor, GroupBackground, GroupLabelColor, ShowTabreloNumber),
                         (), ())

private:
    // As authored: a cell that is used again must not drift.
    struct Places {
        engine::Vector2 buttonOffset, selectedColor;
    };

    void Indent(int levels);
    void RenderNames(const TreeNode& node, bool listsGroups);
    void RenderBackgroundImage(const TreeNode& node, bool listsGroups);
    void RenderSideIcon(const TreeNode& node, bool listsGroups);
    void RenderSelectToggle(const TreeNode& node, Look look, std::function<void(bool)> onToggled);

    TreePtr<TreeNode> _contentTreeNode;
    bool _isFocused = false;
    std::optional<Places> _original;
};

}  // namespace atlas
