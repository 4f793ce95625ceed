// Components beside a LearningCell that fill its designs in the colours of the theme. The cell's template names them
// as the routines of its designs.
#pragma once

#include "pages/rows/LearningCell.h"

namespace atlas {

class RowRenderer : public engine::Component, public RowLooks {
public:
    void FillAbsentFields() override;  // the cell of its own node

protected:
    bool HasTargetCell() const;  // an error in the log when not
    void SetDefaultColors(LearningCellDesign& design) const;
    // As high as the cell's `size`; without a headline there is only a gap.
    void SetGroupHeight(LearningCellDesign& design) const;

    engine::Ref<LearningCell> _targetCell;
    ThemeColor _defaultHeadingBackgroundColor = ThemeColor::TextLight;
    ThemeColor _defaultHeadingTextColor = ThemeColor::TextLight;
    ThemeColor _defaultDescriptionTextColor = ThemeColor::TextLight;

    BOOST_DESCRIBE_CLASS(RowRenderer, (engine::Component, RowLooks), (),
                         (_targetCell, _defaultHeadingBackgroundColor, _defaultHeadingTextColor,
                          _defaultDescriptionTextColor),
                         ())
};

class RenderGroup : public RowRenderer {
public:
    void RenderGroupAction(LearningCellDesign& design, LearningCellModel& cellModel);

private:
    ThemeColor _groupHeadlineBackground = ThemeColor::TextLight;
    ThemeColor _overviewGroupHeadlineBackground = ThemeColor::TextLight;
    ThemeColor _groupListOfObjectsBackground = ThemeColor::TextLight;
    ThemeColor _groupHeadlineDefaultBackground = ThemeColor::TextLight;

    BOOST_DESCRIBE_CLASS(RenderGroup, (RowRenderer), (RenderGroupAction), (),
                         (_groupHeadlineBackground, _overviewGroupHeadlineBackground, _groupListOfObjectsBackground,
                          _groupHeadlineDefaultBackground))
};

// Its formats get the title before the Latin name.
class RenderSubGroup : public RowRenderer {
public:
    void Render(LearningCellDesign& design, LearningCellModel& cellModel);
    BOOST_DESCRIBE_CLASS(RenderSubGroup, (RowRenderer), (Render), (), ())
};

class RenderType5 : public RowRenderer {
public:
    void Render(LearningCellDesign& design, LearningCellModel& cellModel);
    BOOST_DESCRIBE_CLASS(RenderType5, (RowRenderer), (Render), (), ())
};

// Its bars have the colour of the content, whatever the structure wears.
class RenderObject : public RowRenderer {
public:
    virtual void Render(LearningCellDesign& design, LearningCellModel& cellModel);

private:
    ThemeColor _headingHighlightedColor = ThemeColor::TextLight;
    ThemeColor _headingBackground = ThemeColor::TextLight;
    ThemeColor _overviewHeadingBackground = ThemeColor::TextLight;

    BOOST_DESCRIBE_CLASS(RenderObject, (RowRenderer), (Render), (),
                         (_headingHighlightedColor, _headingBackground, _overviewHeadingBackground))
};

// A colorized row has a wide bar at its left.
class RenderRelatedObject : public RenderObject {
public:
    void Render(LearningCellDesign& design, LearningCellModel& cellModel) override;

private:
    int _colorLeftColorizedWidth = 20;

    BOOST_DESCRIBE_CLASS(RenderRelatedObject, (RenderObject), (), (), (_colorLeftColorizedWidth))
};

class RenderRelatedGroup : public RowRenderer {
public:
    void Render(LearningCellDesign& design, LearningCellModel& cellModel);
    BOOST_DESCRIBE_CLASS(RenderRelatedGroup, (RowRenderer), (Render), (), ())
};

// Name and Latin name, plain or chosen.
class NameRender : public engine::Component {
protected:
    void RenderNames(LearningCellDesign& design, const LearningCellModel& row) const;

private:
    ThemeColor _defaultBacgroundColor = ThemeColor::Hierarchy_DefaultBackground;
    ThemeColor _defaultTextColor = ThemeColor::Hierarchy_DefaultText;
    ThemeColor _highlightedBacgroundColor = ThemeColor::Hierarchy_HighlightedBackground;
    ThemeColor _highlightedTextColor = ThemeColor::Hierarchy_HighlightedText;
    std::string _defaultTextFormat = "{0}\n{1}";
    std::string _defaultTextFormatNoLatin = "{0}";
    std::string _highlightedTextFormat = "{0}\n{1}";
    std::string _highlightedTextFormatNoLatin = "{0}";

    BOOST_DESCRIBE_CLASS(NameRender, (engine::Component), (), (),
                         (_defaultBacgroundColor, _defaultTextColor, _highlightedBacgroundColor, _highlightedTextColor,
                          _defaultTextFormat, _defaultTextFormatNoLatin, _highlightedTextFormat,
                          _highlightedTextFormatNoLatin))
};

class HierarchyCellRender : public NameRender {
public:
    void RenderHierarchyCell(LearningCellDesign& design, LearningCellModel& cellModel) {
        RenderNames(design, cellModel);
    }
    BOOST_DESCRIBE_CLASS(HierarchyCellRender, (NameRender), (RenderHierarchyCell), (), ())
};

class RelatedCellRender : public NameRender {
public:
    void Render(LearningCellDesign& design, LearningCellModel& cellModel) { RenderNames(design, cellModel); }
    BOOST_DESCRIBE_CLASS(RelatedCellRender, (NameRender), (Render), (), ())
};

}  // namespace atlas
