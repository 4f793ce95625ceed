// What a template may set for each kind of row, and how such a row is filled into its design. Cells and renderers
// both derive from these; they differ in where their colours come from.
#pragma once

#include <string>

#include "pages/rows/LearningCellDesign.h"
#include "pages/rows/LearningCellModel.h"

namespace atlas {

class LearningCell;

// Turns the lines that begin with a dash into paragraphs. A text without a second such paragraph stays as it is.
std::string DecorateDescription(std::string_view text, std::string_view dashParagraphFormat, bool addParagraphDash);

struct GroupColors {
    RowColor headline, overviewHeadline, listTitleBackground, overviewBackground;
};

struct ObjectColors {
    RowColor highlighted, overview, plain;
    RowColor Of(const LearningCellModel& row) const {
        return row.IsHighlighted ? highlighted : row.IsOverview ? overview : plain;
    }
};

struct RowLooks {
    // --- structures; the Latin name is the first argument where there is one ---
    std::string _headerFormat = R"(<style="headline">{0}</style><style="headline_latin">{1}</style>)";
    std::string _headerFormatNoLatin = R"(<style="headline">{0}</style>)";
    std::string _overviewHeaderFormat = R"(<style="headline">{0}</style><style="headline_latin">   ({1})</style>)";
    std::string _overviewHeaderFormatNoLatin = R"(<style="headline">{0}</style>)";
    bool _descriptionTypeFullName = false;  // "Origin" in place of "O"
    std::string _descriptionFormat;         // of one such label and its text
    std::string _dashParagraphFormat = "<indent=2%>{0}</indent>\n";
    int _colorLeftWidth = 1, _colorRightWidth = 10;
    int _colorLeftHighlightedWidth = 2, _colorRightHighlightedWidth = 20;
    int _overviewColorLeftWidth = 10, _overviewColorRightWidth = 0;
    int _overviewColorLeftHighlightedWidth = 20, _overviewColorRightHighlightedWidth = 0;
    float _hierarchyMarginLeftDistance = 50;  // for each level
    float _descriptionTopPadding = 10;

    // --- groups ---
    std::string _groupMainHeaderFormat = "<style=\"headline\">{0}</style>\n<style=\"headline_latin\">{1}</style>";
    std::string _groupMainHeaderFormatNoLatin = R"(<style="headline_group">{0}</style>)";
    std::string _listOfObjectsTitleFormat = "<b>{0}</b>";
    std::string _groupSubHeaderFormat =
        "<style=\"headline_sub\">{0}</style>\n<style=\"headline_sub_latin\">{1}</style>";
    std::string _groupSubHeaderFormatNoLatin =
        "<style=\"headline_sub\">{0}</style>\n<style=\"headline_latin\">({1})</style>";

    // --- sub groups ---
    std::string _subGroupHeaderFormat =
        R"(<style="headline_sub">{0}</style> <i>({1})</i>: <style="headline_sub_latin">{2}</style>)";
    std::string _subGroupHeaderFormatNoDescription = "<b>{0}</b> <i>({1})</i>";
    std::string _subGroupHeaderFormatNoLatin =
        R"(<style="headline_sub">{0}</style>: <style="headline_sub_latin">{1}</style>)";
    std::string _subGroupHeaderFormatNoLatinNoDescription = "<b>{0}</b>";
    bool _showHierarchy = true;  // their titles begin with their number
    int _minimumSubGroupDepth = 1;

    std::string _type5HeadlineFormat = "{0}\n({1})";

    // --- the steps of a structure's row, which has content ---
    void Indent(LearningCellDesign& design, const LearningCellModel& row, const LearningCell& cell,
                int least = 0) const;
    void FillObjectTexts(LearningCellDesign& design, const LearningCellModel& row, const LearningCell& cell,
                         const std::string& latin) const;
    // A row that is not `marked` has a thin line in place of its bars, and no background.
    void FillObjectMarks(LearningCellDesign& design, const LearningCellModel& row, engine::Color color,
                         const ObjectColors& backgrounds, bool isMarked) const;
    // All of them, but for the final height of the heading.
    void FillObject(LearningCellDesign& design, const LearningCellModel& row, const LearningCell& cell,
                    engine::Color color, const ObjectColors& backgrounds) const;
    void FitHeading(LearningCellDesign& design) const;

    // --- the other kinds; they leave a row without content alone ---
    void FillGroup(LearningCellDesign& design, const LearningCellModel& row, const GroupColors& colors) const;
    void FillSubGroup(LearningCellDesign& design, const LearningCellModel& row, const LearningCell& cell,
                      bool titleFirst) const;
    void FillType5(LearningCellDesign& design, const LearningCellModel& row, std::string_view noLatin = "{0}") const;

    BOOST_DESCRIBE_CLASS(RowLooks, (),
                         (_headerFormat, _headerFormatNoLatin, _overviewHeaderFormat, _overviewHeaderFormatNoLatin,
                          _descriptionTypeFullName, _descriptionFormat, _dashParagraphFormat, _colorLeftWidth,
                          _colorRightWidth, _colorLeftHighlightedWidth, _colorRightHighlightedWidth,
                          _overviewColorLeftWidth, _overviewColorRightWidth, _overviewColorLeftHighlightedWidth,
                          _overviewColorRightHighlightedWidth, _hierarchyMarginLeftDistance, _descriptionTopPadding,
                          _groupMainHeaderFormat, _groupMainHeaderFormatNoLatin, _listOfObjectsTitleFormat,
                          _groupSubHeaderFormat, _groupSubHeaderFormatNoLatin, _subGroupHeaderFormat,
                          _subGroupHeaderFormatNoDescription, _subGroupHeaderFormatNoLatin,
                          _subGroupHeaderFormatNoLatinNoDescription, _showHierarchy, _minimumSubGroupDepth,
                          _type5HeadlineFormat),
                         (), ())

private:
    std::string GroupHeadline(const LearningCellModel& row) const;
    std::string SubGroupTitle(const LearningCellModel& row) const;
};

// The number of a row, unless the row hides it. Joints never show theirs.
std::string HierarchyKeyOf(const LearningCellModel& row);

}  // namespace atlas
