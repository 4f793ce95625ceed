/*
 * Fills a table cell that can be used again from a tree node, and leaves the clicks on its buttons
 * to the caller. Render keeps the node and the focus, then sets the stripe, indent, names,
 * background, side icon and toggle in turn. Whether the content has a structure decides the stripe
 * and the toggle; whether the row can be opened decides the icon below the group levels.
 * OpensByButtonOnly reads the widgets, so it answers for the row rendered last.
 */
#include "pages/trees/ContentCellView.h"

#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(ContentCellView);

namespace {

bool HasStructure(const TreeNode& node) { return node.Content() && !node.Content()->ModelObjectId().empty(); }
bool CanBeOpened(const TreeNode& node) { return node.IsGroup() && !node.IsDeeperGroup(); }
bool IsHeading(const TreeNode& node) { return CanBeOpened(node) && !HasStructure(node); }
bool IsCaption(const TreeNode& node) {
    return node.Content() && node.Content()->CellType == AbstractObjectContent::CellTypeEnum::Type9;
}

engine::RectTransform& RectOf(const engine::Component& widget) { return *widget.GetNode()->Rect(); }

}  // namespace

void ContentCellView::Render(TreeNode& contentTreeNode, ContentItemType contentItemType, Look look,
                             std::function<void(bool)> onToggled) {
    _contentTreeNode = &contentTreeNode;
    _isFocused = look.isFocused;
    const bool listsGroups =
        contentItemType == ContentItemType::MainGroup || contentItemType == ContentItemType::SubGroup;

    StripeImage->SetEnabled(HasStructure(contentTreeNode));
    if (contentTreeNode.Content()) {
        StripeImage->SetColor(contentTreeNode.Content()->GetColor());
        // Depth 1 is the outermost level: with the default of 10 per level, depth 3 gives 2 levels
        // and an offset of 20. Group lists stay flush.
        Indent(listsGroups ? 0 : contentTreeNode.Depth() - 1);
        RenderNames(contentTreeNode, listsGroups);
    }
    RenderBackgroundImage(contentTreeNode, listsGroups);
    RenderSideIcon(contentTreeNode, listsGroups);
    RenderSelectToggle(contentTreeNode, look, std::move(onToggled));
}

bool ContentCellView::OpensByButtonOnly() const {
    return StripeImage->Enabled() && ExpandButton && ExpandButton->GetNode()->ActiveSelf();
}

void ContentCellView::Indent(int levels) {
    engine::RectTransform& button = RectOf(*Button);
    engine::RectTransform& swatch = RectOf(*SelectedColorImage);
    // Taken at the first call, before anything has moved. Later calls add to these places and not
    // to the current ones, so indents do not add up.
    if (!_original) _original = Places{button.OffsetMin(), swatch.AnchoredPosition()};
    const engine::Vector2 indent(LeftOffsetPerLevel * levels, 0);
    button.SetOffsetMin(_original->buttonOffset + indent);
    swatch.SetAnchoredPosition(_original->selectedColor + indent);
}

void ContentCellView::RenderNames(const TreeNode& node, bool listsGroups) {
    std::string name = node.Content()->DecoratedName();
    if (ShowTabreloNumber && !node.CustomHierarchy().empty()) name = node.CustomHierarchy() + " " + name;
    const std::string second = node.IsInfo() && !listsGroups ? node.GetDescription() : node.Content()->DecoratedLatin();
    const bool isCaption = listsGroups && IsCaption(node);
    // With name A and second text B, LatinLabel gets A and NameLabel gets B. Without B,
    // OnlyNameLabel gets A alone. The labels not in use are emptied, so nothing of the cell's
    // former row stays.
    const bool hasTwoLines = !isCaption && !second.empty();
    SetText(NameWithoutButton, isCaption ? name : "");
    SetText(OnlyNameLabel, isCaption || hasTwoLines ? "" : name);
    SetText(LatinLabel, hasTwoLines ? name : "");
    NameLabel->SetText(hasTwoLines ? second : "");
}

// By slots of the theme, so that the rows follow a change of style.
void ContentCellView::RenderBackgroundImage(const TreeNode& node, bool listsGroups) {
    if (!BackgroundImage) return;
    const bool isGroup = listsGroups || IsHeading(node);
    // Being a group comes before being focused: a focused heading still has the group's
    // background.
    BackgroundImage->SetColor(isGroup ? GroupBackground : _isFocused ? SelectedBackground : NormalBackground);
    const ThemeColor labelColor = isGroup ? GroupLabelColor : NormalLabelColor;
    NameLabel->SetColor(labelColor);
    if (auto* decorator = LatinLabel->Get<TextDecorator>()) decorator->SetColor(labelColor);
}

void ContentCellView::RenderSideIcon(const TreeNode& node, bool listsGroups) {
    const bool isShown = !IsCaption(node) && (listsGroups || CanBeOpened(node));
    const bool isOpen = node.State == TreeNode::VisibleState::Expanded;
    if (isShown) SideIcon->SetIcon(listsGroups ? MainGroupIcon : isOpen ? SideIconExpanded : SideIconCollapsed);
    SetActive(SideIcon.Get(), isShown);
    SetActive(ExpandButton.Get(), isShown);
}

// A row without a structure has nothing to colour, and leaves the toggle's room to its name.
void ContentCellView::RenderSelectToggle(const TreeNode& node, Look look, std::function<void(bool)> onToggled) {
    if (!SelectionToggle) return;
    const bool isOffered = HasStructure(node) && !look.disableColorize;
    SetActive(SelectionToggle.Get(), isOffered);
    // Called for a row that is not offered, too: it replaces the state and the callback that the
    // cell had for its former row.
    SelectionToggle->Render(isOffered && look.isColorized, isOffered,
                            node.Content() ? node.Content()->GetColor() : engine::Clear, std::move(onToggled));
}

}  // namespace atlas
