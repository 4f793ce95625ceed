/*
 * Lists parts as rows and keeps the one chosen on the structure open, with its description below.
 * The tree changes first, and the table is then told which places came or went. Clicks go out to
 * the listeners, and the choice comes back through DidSelectPart, which closes the open rows
 * before it opens the new one. Because closing ends in a callback, a shared counter tells whether
 * a later change has overtaken it.
 */
#include "parts/AreaTable.h"

#include "body/model/ModelObject.h"
#include "common/UserManager.h"
#include "parts/pins/SkeletalPartsLineLabelsController.h"
#include "ui/lists/WhenShown.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

using VisibleState = TreeNode::VisibleState;

namespace {

SkeletalPartPtr PartOf(const TreeNode& row) { return std::static_pointer_cast<SkeletalPartHierarchy>(row.Content()); }
// A description row carries the same content as its part, so the state has to tell them apart;
// otherwise an open part would count twice.
bool StandsForPart(const TreeNode& row) {
    return row.State == VisibleState::Default || row.State == VisibleState::Expanded;
}

}  // namespace

void AreaTable::ShowRows(const Rows& rows, bool sortAlphabetically, PartListener onSelect, PartListener onEdit) {
    _onDidSelectPart = std::move(onSelect);
    _onDidEditPart = std::move(onEdit);
    _sortsAlphabetically = sortAlphabetically;
    _isEditable = UserManager::IsCurrentUserAdmin();
    // Taken before Setup replaces the tree, so that the scroll position is reset only when the
    // list has really changed.
    const SkeletalPartList before = Parts();
    ModelHelper().Setup(rows, true, nullptr, sortAlphabetically);
    const bool isOtherList = Parts() != before;
    // Parts gives a list of its own, so Expand may replace the tree during the loop. The places it
    // returns are not needed, as the whole table is reloaded.
    for (const SkeletalPartPtr& part : Parts())
        if (IsSelected(part)) Expand(*part);
    ReloadTable(isOtherList);
}

void AreaTable::ReloadTable(bool resetScroll) {
    // Makes the callback of a removal that is still running stale.
    ++_changes;
    WhenShown::Render(*GetTableView().GetNode(), [this, resetScroll] {
        GetTableView().Reload(true, resetScroll);
        for (int index = 0; index < GetNumberOfCells(); ++index)
            if (ModelHelper().RowAt(index).State == VisibleState::Expanded) ScrollTo(index);
    });
}

SkeletalPartList AreaTable::Parts() {
    SkeletalPartList parts;
    for (const TreePtr<SkeletalPartsNode>& row : ModelHelper().CellModels())
        if (StandsForPart(*row)) parts.push_back(PartOf(*row));
    return parts;
}

// --- cells ---

bool AreaTable::IsSelected(const SkeletalPartPtr& part) const {
    return IsSamePart(part, _modelObject->SpecialTypeSkeletalHierarchyPart());
}

void AreaTable::RenderCell(TableViewCell& cell, int index) {
    auto& view = dynamic_cast<AreaCellView&>(cell);
    const SkeletalPartsNode& row = ModelHelper().RowAt(index);
    const SkeletalPartPtr part = PartOf(row);
    Attachments::Names names = TitleOf(*part);
    if (const auto* attachment = dynamic_cast<const HierarchyIO*>(part.get()))
        names.name = Attachments::WithHead(names.name, *attachment);
    // The description below the chosen part has the same content, but is not marked as selected.
    view.Render(row, names, StandsForPart(row) && IsSelected(part), _isEditable);
    // The handlers keep the part and not its index, which shifts when a description above comes or
    // goes.
    BindClick(view.button, this, [this, part] { OnRowClicked(part); });
    BindClick(view.editButton, this, [this, part] {
        // Copied first, since the listener may lead to ShowRows, which replaces the member during
        // the call.
        if (const PartListener onEdit = _onDidEditPart) onEdit(part);
    });
}

void AreaTable::OnRowClicked(const SkeletalPartPtr& part) {
    const std::optional<int> index = ModelHelper().IndexOf(*part);
    if (!index) return;
    engine::LogInfo(engine::Format("first clicked on index: {0} hierarchy: {1}", *index, part->NameId()));
    // The listener gets its own pointer: the one passed in belongs to the click handler, which a
    // new rendering may replace meanwhile.
    if (const PartListener onSelect = _onDidSelectPart) return onSelect(SkeletalPartPtr(part));
    engine::LogError("this should not happen, DidSelectPart should be called from outside");
    DidSelectPart(part, false);
}

// --- the chosen row ---

void AreaTable::DidSelectPart(const SkeletalPartPtr& part, bool isClickedOnModel, Callback onCompletionFinished) {
    // The first match is the part itself, as its description is listed after it.
    const std::optional<int> index = ModelHelper().IndexOf(*part);
    if (!index)
        return engine::LogError(
            engine::Format("clicked on skeletal part hierarchy: {0} which is not part of model: {1}", part->GetName(),
                           _modelObject ? _modelObject->GetName() : ""));
    if (ModelHelper().RowAt(*index).State != VisibleState::Expanded)
        return DeselectAll([this, part, onCompletionFinished] {
            // The index is looked up again after closing: with a description at 3, a part at 5 has
            // moved to 4 by now.
            OpenRow(*part);
            if (onCompletionFinished) onCompletionFinished();
        });
    // A click in the list closes the open row, while a tap on the model keeps it open and scrolls
    // to it.
    if (!isClickedOnModel) return DeselectAll(std::move(onCompletionFinished));
    ScrollTo(*index);
    if (onCompletionFinished) onCompletionFinished();
}

void AreaTable::DeselectAll(Callback onCompletionFinished) {
    // Read before the model shrinks, because the table still shows the old number of cells.
    const int countBefore = GetNumberOfCells();
    const int change = ++_changes;
    const std::set<int> removed = ModelHelper().RemoveAllDescriptionsAndChangeStateToDefault();
    GetTableView().RemoveCells(removed, countBefore, [this, change, onCompletionFinished] {
        // If this was change 7 and another has made it 8, the rest is dropped, and the caller's
        // callback with it.
        if (change != _changes) return;
        GetTableView().Refresh(true);
        if (onCompletionFinished) onCompletionFinished();
    });
}

std::set<int> AreaTable::Expand(const SkeletalPartHierarchy& part) {
    const std::optional<int> index = ModelHelper().IndexOf(part);
    if (!index) return {};
    // Holds the row while the tree that listed it is replaced.
    const TreePtr<SkeletalPartsNode> row = &ModelHelper().RowAt(*index);
    return ModelHelper().ExpandDescription(measuringCell, *row, true, _sortsAlphabetically);
}

void AreaTable::OpenRow(const SkeletalPartHierarchy& part) {
    TableView& table = GetTableView();
    table.InsertCells(Expand(part));
    table.Refresh(true);
    // The description below the row has to be seen, too.
    const std::optional<int> index = ModelHelper().IndexOf(part);
    // With a visible range of 3 to 9, rows 4 to 7 stay where they are; row 3 and row 8 are
    // scrolled to.
    if (!index || *index <= table.visibleRange().x || *index + 1 >= table.visibleRange().y) ScrollTo(part);
}

void AreaTable::ScrollTo(const SkeletalPartHierarchy& part) {
    if (const std::optional<int> index = ModelHelper().IndexOf(part)) return ScrollTo(*index);
    engine::LogError(engine::Format("scrolling to part failed; partId: {0}, partName: {1} does not exist in the list!",
                                    part.PartId(), part.GetName()));
}

}  // namespace atlas
