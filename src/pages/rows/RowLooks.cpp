/*
 * Fills the design of a list cell with texts, colours, margins and widths for structures, groups,
 * sub groups and Type5 rows. The fillers read the row and its content, choose formats by whether
 * there is a Latin name, and write the result straight to the design. Those for groups, sub groups
 * and Type5 leave early when the row has no content, while FillObject needs it.
 */
#include "pages/rows/RowLooks.h"

#include "pages/rows/LearningCell.h"

namespace atlas {

using engine::Format;

std::string DecorateDescription(std::string_view text, std::string_view dashParagraphFormat, bool addParagraphDash) {
    std::string lines;
    // Trimming each line first lets the split below find an indented dash as the start of a
    // paragraph.
    for (const std::string& line : engine::Split(text, "\n")) lines += engine::Trim(line) + "\n";
    // The first dash has no line break before it, so the split would leave it in the text.
    if (lines.starts_with('-')) lines.erase(0, 1);
    const std::vector<std::string> paragraphs = engine::Split(lines, "\n-");
    // With fewer than two paragraphs the text goes back as it came, with its dash and spaces.
    // Otherwise an opening line without a dash also counts: a line Intro followed by two dashed
    // lines gives three formatted paragraphs.
    if (paragraphs.size() < 2) return std::string(text);
    std::string decorated;
    for (const std::string& paragraph : paragraphs)
        decorated += (addParagraphDash ? "-" : "") + Format(dashParagraphFormat, engine::Trim(paragraph)) + "\n";
    return decorated;
}

std::string HierarchyKeyOf(const LearningCellModel& row) {
    const bool isHidden = row.IsOverview || row.HideHirarchy || RowKinds::IsConnective(row.Content());
    // The content must exist unless the overview flag or HideHirarchy already hides the key.
    return isHidden ? "" : row.Content()->CustomHierarchy;
}

// --- structures ---

void RowLooks::Indent(LearningCellDesign& design, const LearningCellModel& row, const LearningCell& cell,
                      int least) const {
    // With a depth of 4, an offset of 2 and a least of 1 the row is indented by 2 levels; a depth
    // of 2 would give 0 and is raised to 1.
    const int depth = std::max(cell.GetDepth(row.TreeNode.get()) - row.DepthOffset, least);
    design.SetLeftMargin(_hierarchyMarginLeftDistance * static_cast<float>(depth));
}

void RowLooks::FillObjectTexts(LearningCellDesign& design, const LearningCellModel& row, const LearningCell& cell,
                               const std::string& latin) const {
    const std::string name = row.Content()->DecoratedName();
    design.SetHeadlineHierarchyText(HierarchyKeyOf(row));
    design.SetHeadlineText(latin.empty()
                               ? Format(row.IsOverview ? _overviewHeaderFormatNoLatin : _headerFormatNoLatin, name)
                               : Format(row.IsOverview ? _overviewHeaderFormat : _headerFormat, latin, name));
    design.SetDescriptionText(row.IsOverview ? ""
                                             : cell.GetDescription(row.Content(), _descriptionFormat,
                                                                   _dashParagraphFormat, _descriptionTypeFullName));
}

void RowLooks::FillObjectMarks(LearningCellDesign& design, const LearningCellModel& row, engine::Color color,
                               const ObjectColors& backgrounds, bool isMarked) const {
    // Indexed by IsOverview, then by IsHighlighted; each pair is the left and the right width.
    const std::pair<int, int> widths[2][2] = {
        {{_colorLeftWidth, _colorRightWidth}, {_colorLeftHighlightedWidth, _colorRightHighlightedWidth}},
        {{_overviewColorLeftWidth, _overviewColorRightWidth},
         {_overviewColorLeftHighlightedWidth, _overviewColorRightHighlightedWidth}},
    };
    // A plain row, with no mark and no forced highlight, gets widths of 1 and 0 and a clear
    // background, even when it is highlighted.
    const bool isPlain = !isMarked && !row.ForceHighlight;
    const auto [left, right] = isPlain ? std::pair(1, 0) : widths[row.IsOverview][row.IsHighlighted];
    // The headline colour is read from the design at this moment, so a later change to it does not
    // reach the left image.
    design.SetLeftImageColor(row.IsHighlighted || row.IsOverview ? color : design.GetHeadlineColor());
    design.SetRightImageColor(color);
    design.SetLeftImageWidth(left);
    design.SetRightImageWidth(right);
    design.SetBackgroundColor(isPlain ? RowColor(engine::Clear) : backgrounds.Of(row));
}

void RowLooks::FillObject(LearningCellDesign& design, const LearningCellModel& row, const LearningCell& cell,
                          engine::Color color, const ObjectColors& backgrounds) const {
    Indent(design, row, cell);
    design.SetHeight(cell.GetObjectHeadingHeight(row), _descriptionTopPadding);
    FillObjectTexts(design, row, cell, row.Content()->DecoratedLatin());
    FillObjectMarks(design, row, color, backgrounds, row.IsOverview || row.ModelObject);
}

void RowLooks::FitHeading(LearningCellDesign& design) const {
    // Takes the height from the headline in the design, unlike FillObject, which asks the cell.
    design.SetHeight(design.GetHeadlineHeight(), _descriptionTopPadding);
}

// --- groups ---

std::string RowLooks::GroupHeadline(const LearningCellModel& row) const {
    const std::string name = row.Content()->DecoratedName(), latin = row.Content()->DecoratedLatin();
    if (row.TreeNode->Depth() < 2) {
        if (row.IsListObjectsTitle) return Format(_listOfObjectsTitleFormat, name);
        return latin.empty() ? Format(_groupMainHeaderFormatNoLatin, name)
                             : Format(_groupMainHeaderFormat, latin, name);
    }
    // From depth 2 on, only overview rows of systems other than joints get the small header; a
    // joint keeps the main one.
    const bool isSmall = row.IsOverview && !RowKinds::IsConnective(row.Content());
    if (latin.empty())
        return Format(isSmall ? _groupSubHeaderFormatNoLatin : _groupMainHeaderFormatNoLatin, name, latin);
    return Format(isSmall ? _groupSubHeaderFormat : _groupMainHeaderFormat, latin, name);
}

void RowLooks::FillGroup(LearningCellDesign& design, const LearningCellModel& row, const GroupColors& colors) const {
    if (!row.Content()) return;
    design.SetHeadlineText(GroupHeadline(row));
    design.SetHeadlineHierarchyText(HierarchyKeyOf(row));
    // Notes end in empty lines, which would only take room.
    const std::string description = row.IsOverview ? "" : engine::Trim(row.Content()->EnglishDescription());
    design.SetDescriptionText(DecorateDescription(description, _dashParagraphFormat, true));
    // Groups inside the overview are the others turned inside out.
    const bool isInOverview = !row.IsListObjectsTitle && row.IsOverview && row.TreeNode->Depth() >= 2;
    // Groups outside the overview use overviewHeadline as their background, so changing that
    // colour affects both kinds.
    design.SetHeadlineColor(isInOverview ? colors.overviewHeadline : colors.headline);
    design.SetBackgroundColor(row.IsListObjectsTitle ? colors.listTitleBackground
                              : isInOverview         ? colors.overviewBackground
                                                     : colors.overviewHeadline);
}

// --- sub groups ---

std::string RowLooks::SubGroupTitle(const LearningCellModel& row) const {
    const std::string name = row.Content()->DecoratedName();
    const std::string& key = row.Content()->CustomHierarchy;
    if (row.HideHirarchy || !_showHierarchy || key.empty()) return name;
    // The key 3 gives the title "3. Name". The key 3.2 gives "2. Name" directly below a group and
    // the bare name elsewhere.
    const std::size_t dot = key.rfind('.');
    if (dot == std::string::npos) return key + ". " + name;
    return RowKinds::IsGroup(row.TreeNode->Parent()) ? key.substr(dot + 1) + ". " + name : name;
}

void RowLooks::FillSubGroup(LearningCellDesign& design, const LearningCellModel& row, const LearningCell& cell,
                            bool titleFirst) const {
    // Runs before the test for content, so a row without content is still indented, by at least
    // _minimumSubGroupDepth.
    Indent(design, row, cell, _minimumSubGroupDepth);
    if (!row.Content()) return;
    const std::string title = SubGroupTitle(row), latin = row.Content()->DecoratedLatin();
    const std::string description = row.Content()->EnglishDescription();
    // The description goes into the headline format here, not into the description text. Without a
    // Latin name, titleFirst has no effect.
    if (latin.empty())
        return design.SetHeadlineText(
            Format(description.empty() ? _subGroupHeaderFormatNoLatinNoDescription : _subGroupHeaderFormatNoLatin,
                   title, description));
    design.SetHeadlineText(Format(description.empty() ? _subGroupHeaderFormatNoDescription : _subGroupHeaderFormat,
                                  titleFirst ? title : latin, titleFirst ? latin : title, description));
}

void RowLooks::FillType5(LearningCellDesign& design, const LearningCellModel& row, std::string_view noLatin) const {
    if (!row.Content()) return;
    const std::string name = row.Content()->DecoratedName(), latin = row.Content()->DecoratedLatin();
    // The caller chooses the format for rows without a Latin name; the one with Latin is fixed.
    design.SetHeadlineText(latin.empty() ? Format(noLatin, name) : Format(_type5HeadlineFormat, latin, name));
    design.SetDescriptionText(DecorateDescription(row.Content()->EnglishDescription(), _dashParagraphFormat, true));
}

}  // namespace atlas
