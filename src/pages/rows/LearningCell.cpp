/*
 * Fills a cell with a row of a list: it chooses a design by the kind of the row, turns the others
 * off, binds the clicks and calls the routine that belongs to the design. Measuring takes the same
 * path, then reads the heights from the filled design and keeps them by row, kind and depth. Both
 * rest on GetDesignAndType, so a row is measured in the design it is drawn with. The routines are
 * virtual, and a derived cell can replace them one by one.
 */
#include "pages/rows/LearningCell.h"

#include "body/model/ModelObject.h"
#include "common/CodeUtils.h"
#include "common/LocalizationManager.h"
#include "engine/base/Log.h"
#include "engine/ui/RectTransform.h"
#include "ui/dialogs/TabreloInfoModalDialog.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(LearningCell);
REGISTER_CLASS(HierarchyCell);
REGISTER_CLASS(LearningConnectiveCell);
REGISTER_CLASS(RelatedCell);

namespace {

bool HasCompanionBook() { return !CodeUtils::GetCompanionLink(CodeUtils::CompanionLink::TabreloAnatomy).empty(); }

// The node must have a parent. For the last child the distance to the end is 1, and for a node
// that is not among the children it is 0; both give null.
const TreeNode* NextSibling(const TreeNode& node) {
    const TreeNodeList& siblings = node.Parent()->Children();
    const auto place = std::find(siblings.begin(), siblings.end(), &node);
    return siblings.end() - place > 1 ? place[1] : nullptr;
}

}  // namespace

void LearningCell::OnCreated() {
    _useForCalculations = false;
    // EntryOf returns the first entry of a kind. An entry that gets another address back is
    // therefore a second one of its kind, which EntryOf never reaches.
    for (const LearningCellDesignType& entry : _designs)
        if (entry.Type != CellTypeEnum::Unknown && EntryOf(entry.Type) != &entry)
            engine::LogWarning("The same design key set twice.");
    TableViewCell::OnCreated();
}

// --- the choice of a design ---

LearningCell::LearningCellDesignType* LearningCell::EntryOf(CellTypeEnum kind) {
    if (kind == CellTypeEnum::Unknown) return nullptr;
    const auto entry = std::find_if(_designs.begin(), _designs.end(),
                                    [kind](const LearningCellDesignType& design) { return design.Type == kind; });
    return entry == _designs.end() ? nullptr : &*entry;
}

// The kinds are tried in order: the one set on the row, the override of its node, that of its
// content, and last the one that follows from the tree. Unknown, or a kind without an entry,
// passes the choice on. A row set to Type5 in a template without Type5 can so still be drawn as an
// Item.
LearningCell::Choice LearningCell::GetDesignAndType(const LearningCellModel& row) {
    using enum CellTypeEnum;
    const TreeNode* node = row.TreeNode.get();
    const CellTypeEnum byRules = IsGroup(node) ? Group : IsSubGroup(node, false) ? SubGroup : Item;
    // The routine is held by reference, not copied, so a Choice must not outlive the entries of
    // _designs.
    for (const CellTypeEnum kind : {row.CellType, node ? node->OverrideCellType : Unknown,
                                    row.Content() ? row.Content()->CellType : Unknown, byRules})
        if (LearningCellDesignType* entry = EntryOf(kind)) return {entry->Design, kind, std::ref(entry->RenderAction)};

    // The template has no design for such a row: it is filled into another one, which is not shown.
    const LearningCellDesignType* fallback = EntryOf(Item);
    if (!fallback && !_designs.empty()) fallback = &_designs.front();
    const auto routine = byRules == Group      ? &LearningCell::RenderGroup
                         : byRules == SubGroup ? &LearningCell::RenderSubGroup
                                               : &LearningCell::RenderObject;
    // No entry has this kind, so ShowPanel turns all designs off unless the cell is measuring. The
    // routine is bound through a pointer to a virtual method, so that of a derived cell is still
    // called. Without a node there is no design, and callers must check for that.
    return {node && fallback ? fallback->Design.Get() : nullptr, byRules, std::bind_front(routine, this)};
}

// Several kinds may share a design.
void LearningCell::ShowPanel(CellTypeEnum kind) {
    const LearningCellDesignType* shown = EntryOf(kind);
    // Designs are compared, not entries. If Group and SubGroup share one, comparing the entries
    // would turn it on for the first and off again for the second.
    for (const LearningCellDesignType& entry : _designs)
        if (entry.Design)
            entry.Design->Enable(_useForCalculations || (shown && entry.Design.Get() == shown->Design.Get()));
}

// --- rendering ---

void LearningCell::Render(const LearningCellModelPtr& cellModel, int index, RowClick onClick,
                          std::function<void()> onColorizeClick) {
    EnsureCreated();
    _shown = cellModel;
    _shownWidth = GetNode()->Rect()->Width();
    _isTabreloCell = cellModel->isTabrelo;
    if (_isTabreloCell) return ShowTabreloButton();
    // The row before may have been a tabrelo row, which leaves this container on.
    SetActive(_tabreloButtonContainer.Get(), false);

    // onClick may be empty: Measure renders without any handlers. What the handler returns is not
    // used here.
    const auto click = [onClick, index] {
        if (onClick) onClick(index);
    };
    BindClick(_cellButton, this, click);
    const Choice choice = GetDesignAndType(*cellModel);
    ShowPanel(choice.kind);
    if (!choice.design) return;
    BindClick(choice.design->Button(), this, click);
    BindClick(choice.design->ColorizeButton(), this, [onColorizeClick] {
        if (onColorizeClick) onColorizeClick();
    });
    choice.render(*choice.design, *cellModel);
}

void LearningCell::ShowTabreloButton() {
    if (_cellButton) _cellButton->OnClick.RemoveAllListeners();  // those of the row before
    // Only the container of the button can stay on. Without a companion link it goes off too,
    // which matches the height of 0 that GetDescriptionHeight gives then.
    for (engine::Node* child : GetNode()->Children())
        child->SetActive(child == _tabreloButtonContainer.Get() && HasCompanionBook());
}

void LearningCell::OnTabreloClick() {
    if (auto* dialog = TabreloInfoModalDialog::Instance()) dialog->ShowPanel();
}

// A table keeps its cells when it gets another width, but their headings may wrap otherwise now.
void LearningCell::OnRectSizeChanged() {
    // The cell holds its row weakly, so the list may have dropped it by now.
    const LearningCellModelPtr row = _shown.lock();
    const float width = GetNode()->Rect()->Width();
    if (!row || row->isTabrelo || std::exchange(_shownWidth, width) == width || !IsActiveAndEnabled()) return;
    // Only the routine runs again, not Render: the handlers of the clicks are not kept in the
    // cell, and a new Render without them would bind empty ones.
    if (const Choice choice = GetDesignAndType(*row); choice.design) choice.render(*choice.design, *row);
}

void RelatedCell::Render(const LearningCellModelPtr& cellModel, int index, std::function<void(int)> onToggleClick,
                         RowClick onClick, std::function<void()> onColorizeClick) {
    LearningCell::Render(cellModel, index, std::move(onClick), std::move(onColorizeClick));
    LearningCellDesign* design = GetDesignAndType(*cellModel).design;
    if (!design) return;
    // The handler may rebuild the list and give this cell another row. The sign is set afterwards,
    // from the new value of Toggled, and only if the cell still shows the same row.
    BindClick(design->Toggle(), this, [=, this] {
        if (onToggleClick) onToggleClick(index);
        if (IsShowing(cellModel)) design->SetToggle(cellModel->Toggled);
    });
    design->SetToggle(cellModel->Toggled);
    design->SetAllColorized(cellModel->IsHighlighted && cellModel->CellType == CellTypeEnum::Group);
}

// --- routines ---

engine::Color LearningCell::ColorOfObject(const LearningCellModel& row) {
    const ModelObjectPtr& object = row.ModelObject;
    const engine::Color color = !object                 ? NullColor
                                : object->IsColorized() ? object->FinalColor()
                                                        : object->Texts()->GetColor();
    // NullColor stands for no colour, from a missing structure or from its texts. The row must
    // have content when it gets here, which RenderObject checks first.
    return engine::Same(color, NullColor) ? row.Content()->GetColor() : color;
}

void LearningCell::RenderObject(LearningCellDesign& design, LearningCellModel& cellModel) {
    if (!cellModel.Content()) return;
    FillObject(design, cellModel, *this, ColorOfObject(cellModel), Backgrounds());
    FitHeading(design);
}

void LearningCell::RenderGroup(LearningCellDesign& design, LearningCellModel& cellModel) {
    FillGroup(design, cellModel,
              {_groupHeadlineBackground, _overviewGroupHeadlineBackground, _groupListOfObjectsBackground,
               _groupHeadlineDefaultBackground});
}

void LearningCell::RenderSubGroup(LearningCellDesign& design, LearningCellModel& cellModel) {
    FillSubGroup(design, cellModel, *this, false);
}

void LearningCell::RenderType5(LearningCellDesign& design, LearningCellModel& cellModel) {
    FillType5(design, cellModel);
}

void LearningCell::RenderDefault(LearningCellDesign& design, LearningCellModel& cellModel) {
    const AbstractObjectContent* content = cellModel.Content();
    if (!content) return;
    Indent(design, cellModel, *this);
    design.SetHeight(GetObjectHeadingHeight(cellModel), _descriptionTopPadding);
    design.SetHeadlineHierarchyText(HierarchyKeyOf(cellModel));
    // An overview row joins both names with a space: "Femur" and "Os femoris" become "Femur Os
    // femoris". Other rows follow _headerFormat.
    design.SetHeadlineText(engine::Format(cellModel.IsOverview ? "{0} {1}" : _headerFormat, content->DecoratedName(),
                                          content->DecoratedLatin()));
    design.SetDescriptionText(cellModel.IsOverview ? "" : DescriptionOf(content));
    design.SetLeftImageWidth(0);
    design.SetRightImageWidth(0);
    design.SetBackgroundColor(cellModel.ModelObject ? Backgrounds().Of(cellModel) : RowColor(engine::Clear));
}

// The formats and the flag are ignored here. They are passed for overrides, which DescriptionOf
// reaches through the same call.
std::string LearningCell::GetDescription(const AbstractObjectContent* objectContent, std::string_view, std::string_view,
                                         bool) const {
    return objectContent ? objectContent->EnglishDescription() : "";
}

// --- measuring ---

void LearningCell::SetUseForCalculations(bool isMeasuring) {
    // OnCreated sets the flag back to false, so it must have run before the flag is set, or it
    // would undo the setting later.
    EnsureCreated();
    _useForCalculations = isMeasuring;
}

void LearningCell::ForgetOutdatedHeights() {
    const std::pair now(GetNode()->Rect()->Width(), LocalizationManager::Instance().CurrentLanguage().DBId);
    // Both tables are emptied together on any change of the pair, since texts wrap otherwise at
    // another width and differ in another language.
    if (std::exchange(_measuredFor, now) == now) return;
    _headingHeightLookUp.clear();
    _descriptionHeightLookUp.clear();
}

// In another tree, the same row may have another design, or be indented further.
std::string LearningCell::HeightKeyOf(const LearningCellModel& row) {
    // The kind goes in as a single character and the depth as digits: "m12" at depth 2 gives
    // "m12", the character of the kind, then "2".
    return row.Identifier + static_cast<char>(GetDesignAndType(row).kind) +
           engine::ToText(GetDepth(row.TreeNode.get()));
}

bool LearningCell::HasHeightValuesCached(const LearningCellModelPtr& cellModel) {
    ForgetOutdatedHeights();
    const std::string key = HeightKeyOf(*cellModel);
    return _headingHeightLookUp.contains(key) && _descriptionHeightLookUp.contains(key);
}

// A known height is returned before anything is rendered. A row without a design counts as 0, and
// this is not stored, so the next call tries again.
float LearningCell::Measure(const LearningCellModelPtr& row, bool render, Heights& known,
                            float (LearningCellDesign::*heightOf)() const) {
    ForgetOutdatedHeights();
    const std::string key = HeightKeyOf(*row);
    if (const auto height = known.find(key); height != known.end()) return height->second;
    if (render) Render(row, 0);
    const LearningCellDesign* design = GetDesignAndType(*row).design;
    return design ? known[key] = (design->*heightOf)() : 0;
}

float LearningCell::GetHeadingCurrentHeight(const LearningCellModelPtr& cellModel, bool render) {
    if (cellModel->isTabrelo) return 1;
    return Measure(cellModel, render, _headingHeightLookUp, &LearningCellDesign::GetHeadlineHeight);
}

float LearningCell::GetDescriptionHeight(const LearningCellModelPtr& cellModel, bool render) {
    // Tabrelo rows have no design to measure. Their height is that of the button, and they stay
    // out of the tables.
    if (cellModel->isTabrelo) return HasCompanionBook() ? static_cast<float>(_tabreloButtonHeight) : 0;
    return Measure(cellModel, render, _descriptionHeightLookUp, &LearningCellDesign::GetDescriptionHeight);
}

float LearningCell::GetObjectHeadingHeight(const LearningCellModel& cellModel) const {
    constexpr int DepthOfMainObjects = 3;
    // A sub group asks for no height of its own. With the default values, other rows get 80 as
    // main objects and 60 below that, and 60 for both in an overview.
    if (IsSubGroup(cellModel.TreeNode.get(), false)) return 0;
    const bool isMain = IsGroupObject(cellModel.TreeNode.get(), DepthOfMainObjects);
    if (cellModel.IsOverview) return isMain ? _overviewHeightOfMainMuscle : _overviewHeightOfSubMuscle;
    return isMain ? _heightOfMainMuscle : _heightOfSubMuscle;
}

// Sub groups that follow each other stand close together.
int LearningCell::GetCurrentPadding(const LearningCellModelPtr& cellModel) {
    const CellTypeEnum kind = GetDesignAndType(*cellModel).kind;
    if (kind == CellTypeEnum::Type5) return _type5Padding;
    const TreeNode* node = cellModel->TreeNode.get();
    if (kind != CellTypeEnum::SubGroup || !node) return _defaultPadding;
    // Adding 1 rounds the half up: 20 gives 10, and 25 gives 13.
    if (!node->Children().empty()) return (_defaultPadding + 1) / 2;
    // NextSibling reads the parent, so a root has to leave before it.
    if (!node->Parent()) return _defaultPadding;
    const TreeNode* next = NextSibling(*node);
    // Inside another sub group any next sibling continues the run; elsewhere the next one must be
    // a sub group itself. Of three childless sub groups in a sub group, the first two get 0 and
    // the last gets _defaultPadding.
    const bool goesOn = IsSubGroup(node->Parent(), false) ? next != nullptr : IsSubGroup(next, false);
    return goesOn ? 0 : _defaultPadding;
}

}  // namespace atlas
