/*
 * Turns a row's model into a filled LearningCellDesign, with texts and sizes from RowLooks and
 * colours from theme fields. The renderers of groups, sub groups and structures set default
 * colours first, run a fill step of RowLooks over them, and settle the height last where they set
 * one. The name renderers stand apart and need neither a cell nor RowLooks. No renderer keeps
 * anything from one row to the next.
 */
#include "pages/rows/RowRenderers.h"

#include "body/model/ModelObject.h"
#include "engine/base/Log.h"

namespace atlas {

REGISTER_CLASS(RenderGroup);
REGISTER_CLASS(RenderSubGroup);
REGISTER_CLASS(RenderType5);
REGISTER_CLASS(RenderObject);
REGISTER_CLASS(RenderRelatedObject);
REGISTER_CLASS(RenderRelatedGroup);
REGISTER_CLASS(HierarchyCellRender);
REGISTER_CLASS(RelatedCellRender);

void RowRenderer::FillAbsentFields() {
    if (!_targetCell) _targetCell = Get<LearningCell>();
}

// FillSubGroup and FillObject take the cell by reference, so their callers test here before they
// dereference the pointer.
bool RowRenderer::HasTargetCell() const {
    if (!_targetCell) engine::LogError("Target cell has not been assigned.", GetNode());
    return static_cast<bool>(_targetCell);
}

void RowRenderer::SetDefaultColors(LearningCellDesign& design) const {
    design.SetBackgroundColor(_defaultHeadingBackgroundColor);
    design.SetHeadlineColor(_defaultHeadingTextColor);
    design.SetDescriptionColor(_defaultDescriptionTextColor);
}

// Reads the headline back from the design, so it must run after the text is final. With a `size`
// of 80, a headline gives SetHeight(80, 0) and an empty one SetHeight(0, 20).
void RowRenderer::SetGroupHeight(LearningCellDesign& design) const {
    constexpr float GapWithoutHeadline = 20;
    if (!_targetCell) return;
    if (design.GetHeadlineText().empty()) return design.SetHeight(0, GapWithoutHeadline);
    design.SetHeight(static_cast<float>(_targetCell->size), 0);
}

void RenderGroup::RenderGroupAction(LearningCellDesign& design, LearningCellModel& cellModel) {
    if (!cellModel.Content()) return;
    SetDefaultColors(design);
    // The braces fill GroupColors by position, so `_groupHeadlineDefaultBackground` becomes
    // `overviewBackground`. All four have one type: a swap would still compile.
    FillGroup(design, cellModel,
              {_groupHeadlineBackground, _overviewGroupHeadlineBackground, _groupListOfObjectsBackground,
               _groupHeadlineDefaultBackground});
    // A format such as "<b>{0}</b>" makes markup even of an empty name. Clearing it here, before
    // the height is set, lets SetGroupHeight choose the gap.
    if (cellModel.IsListObjectsTitle && cellModel.Content()->DecoratedName().empty()) design.SetHeadlineText("");
    SetGroupHeight(design);
}

void RenderSubGroup::Render(LearningCellDesign& design, LearningCellModel& cellModel) {
    if (!HasTargetCell()) return;
    SetDefaultColors(design);
    FillSubGroup(design, cellModel, *_targetCell, true);
}

void RenderType5::Render(LearningCellDesign& design, LearningCellModel& cellModel) {
    if (!cellModel.Content()) return;
    SetDefaultColors(design);
    FillType5(design, cellModel);
}

void RenderObject::Render(LearningCellDesign& design, LearningCellModel& cellModel) {
    if (!HasTargetCell() || !cellModel.Content()) return;
    SetDefaultColors(design);
    // ObjectColors wants highlighted, overview, plain, which is not the order in which the header
    // declares these fields.
    FillObject(design, cellModel, *_targetCell, cellModel.Content()->GetColor(),
               {_headingHighlightedColor, _overviewHeadingBackground, _headingBackground});
    FitHeading(design);
    design.SetColorized(cellModel.Colorized);
}

void RenderRelatedObject::Render(LearningCellDesign& design, LearningCellModel& cellModel) {
    RenderObject::Render(design, cellModel);
    if (!_targetCell || !cellModel.Content()) return;
    // Must follow the base call, which sets the bars by the usual widths; the wide bar replaces
    // its left one.
    if (cellModel.Colorized) {
        design.SetLeftImageColor(cellModel.Content()->GetColor());
        design.SetLeftImageWidth(_colorLeftColorizedWidth);
    }
    if (cellModel.ModelObject && (cellModel.IsHighlighted || !cellModel.IsOverview))
        engine::LogInfo(engine::Format("RenderRelatedObject {0} {1}",
                                       cellModel.IsHighlighted ? "Highlighted" : "Normal",
                                       cellModel.ModelObject->Texts()->GetName()));
}

void RenderRelatedGroup::Render(LearningCellDesign& design, LearningCellModel& cellModel) {
    if (!cellModel.Content()) return;
    const std::string name = cellModel.Content()->DecoratedName(), latin = cellModel.Content()->DecoratedLatin();
    // Here the Latin name stands above the other, and without it there is no line break.
    design.SetHeadlineText(latin.empty() ? name : latin + "\n" + name);
    SetGroupHeight(design);
}

void NameRender::RenderNames(LearningCellDesign& design, const LearningCellModel& row) const {
    if (!row.Content()) return;
    const std::string latin = row.Content()->DecoratedLatin();
    // The formats without Latin ignore the second argument, which avoids an empty second line.
    const std::string& plain = latin.empty() ? _defaultTextFormatNoLatin : _defaultTextFormat;
    const std::string& highlighted = latin.empty() ? _highlightedTextFormatNoLatin : _highlightedTextFormat;
    design.SetHeadlineText(
        engine::Format(row.IsHighlighted ? highlighted : plain, row.Content()->DecoratedName(), latin));
    design.SetBackgroundColor(row.IsHighlighted ? _highlightedBacgroundColor : _defaultBacgroundColor);
    design.SetHeadlineColor(row.IsHighlighted ? _highlightedTextColor : _defaultTextColor);
}

}  // namespace atlas
