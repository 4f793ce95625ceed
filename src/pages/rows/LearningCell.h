// Shows any row of a list of structures: it has a design for each kind of row, chooses one, and has it filled. A list
// keeps one more cell, as wide as the others and never shown, to measure its rows with.
#pragma once

#include <functional>
#include <unordered_map>

#include "engine/ui/Button.h"
#include "pages/rows/RowKinds.h"
#include "pages/rows/RowLooks.h"
#include "ui/lists/TableViewCell.h"

namespace atlas {

class LearningCell : public TableViewCell, public RowLooks, public RowKinds {
public:
    using RenderEvent = engine::Event<LearningCellDesign&, LearningCellModel&>;
    struct LearningCellDesignType {
        CellTypeEnum Type = CellTypeEnum::Unknown;
        engine::Ref<LearningCellDesign> Design;
        RenderEvent RenderAction;  // a routine of the cell, or of a renderer beside it
        BOOST_DESCRIBE_CLASS(LearningCellDesignType, (), (Type, Design, RenderAction), (), ())
    };
    using RowClick = std::function<bool(int index)>;

    // The clicks may rebuild the list.
    virtual void Render(const LearningCellModelPtr& cellModel, int index, RowClick onClick = {},
                        std::function<void()> onColorizeClick = {});
    bool IsTabreloCell() const { return _isTabreloCell; }
    void OnTabreloClick();

    // --- routines for the designs ---
    virtual void RenderDefault(LearningCellDesign& design, LearningCellModel& cellModel);
    virtual void RenderSubGroup(LearningCellDesign& design, LearningCellModel& cellModel);
    virtual void RenderGroup(LearningCellDesign& design, LearningCellModel& cellModel);
    virtual void RenderObject(LearningCellDesign& design, LearningCellModel& cellModel);
    virtual void RenderType5(LearningCellDesign& design, LearningCellModel& cellModel);
    virtual std::string GetDescription(const AbstractObjectContent* objectContent, std::string_view descriptionFormat,
                                       std::string_view dashParagraphFormat, bool useFulltext) const;
    // With the cell's own formats.
    std::string DescriptionOf(const AbstractObjectContent* content) const {
        return GetDescription(content, _descriptionFormat, _dashParagraphFormat, _descriptionTypeFullName);
    }

    // --- measuring; heights are kept until the width or the language changes ---
    void SetUseForCalculations(bool isMeasuring);  // all designs are on then
    bool HasHeightValuesCached(const LearningCellModelPtr& cellModel);
    // Without `render`, a row that is not known yet must be the last one rendered.
    float GetHeadingCurrentHeight(const LearningCellModelPtr& cellModel, bool render);
    float GetDescriptionHeight(const LearningCellModelPtr& cellModel, bool render);
    virtual int GetCurrentPadding(const LearningCellModelPtr& cellModel);  // below the row
    virtual float GetObjectHeadingHeight(const LearningCellModel& cellModel) const;
    int GetDepth(const TreeNode* treeNode) const { return IndentationDepth(treeNode, _minimumSubGroupDepth); }

    void OnCreated() override;
    void OnRectSizeChanged() override;

protected:
    struct Choice {
        LearningCellDesign* design = nullptr;
        CellTypeEnum kind = CellTypeEnum::Unknown;
        std::function<void(LearningCellDesign&, LearningCellModel&)> render;
    };
    Choice GetDesignAndType(const LearningCellModel& row);
    bool IsShowing(const LearningCellModelPtr& row) const { return _shown.lock() == row; }
    // That of its colorized structure, else that of the structure's content, else that of its own.
    static engine::Color ColorOfObject(const LearningCellModel& row);
    ObjectColors Backgrounds() const {
        return {_headingHighlightedColor, _overviewHeadingBackground, _headingBackground};
    }

private:
    using Heights = std::unordered_map<std::string, float>;

    LearningCellDesignType* EntryOf(CellTypeEnum kind);
    void ShowPanel(CellTypeEnum kind);
    void ShowTabreloButton();
    void ForgetOutdatedHeights();
    std::string HeightKeyOf(const LearningCellModel& row);
    float Measure(const LearningCellModelPtr& row, bool render, Heights& known,
                  float (LearningCellDesign::*heightOf)() const);

    engine::Ref<engine::Node> _tabreloButtonContainer;
    int _tabreloButtonHeight = 0;
    std::vector<LearningCellDesignType> _designs;
    engine::Ref<engine::Button> _cellButton;
    int _defaultPadding = 20;
    int _type5Padding = 30;
    float _heightOfMainMuscle = 80, _heightOfSubMuscle = 60;
    float _overviewHeightOfMainMuscle = 60, _overviewHeightOfSubMuscle = 60;
    engine::Color _headingHighlightedColor = engine::White;
    engine::Color _headingBackground = engine::Clear;
    engine::Color _overviewHeadingBackground = engine::Clear;
    engine::Color _groupHeadlineBackground = engine::Clear;
    engine::Color _overviewGroupHeadlineBackground = engine::Clear;
    engine::Color _groupListOfObjectsBackground = engine::Clear;
    engine::Color _groupHeadlineDefaultBackground = engine::Clear;

    bool _useForCalculations = false;
    bool _isTabreloCell = false;
    std::weak_ptr<LearningCellModel> _shown;
    float _shownWidth = 0;
    Heights _headingHeightLookUp, _descriptionHeightLookUp;
    std::pair<float, int> _measuredFor;  // width and language

    BOOST_DESCRIBE_CLASS(LearningCell, (TableViewCell, RowLooks),
                         (RenderDefault, RenderSubGroup, RenderGroup, RenderObject, RenderType5, OnTabreloClick), (),
                         (_tabreloButtonContainer, _tabreloButtonHeight, _designs, _cellButton, _defaultPadding,
                          _type5Padding, _heightOfMainMuscle, _heightOfSubMuscle, _overviewHeightOfMainMuscle,
                          _overviewHeightOfSubMuscle, _headingHighlightedColor, _headingBackground,
                          _overviewHeadingBackground, _groupHeadlineBackground, _overviewGroupHeadlineBackground,
                          _groupListOfObjectsBackground, _groupHeadlineDefaultBackground))
};

class HierarchyCell : public LearningCell {
    BOOST_DESCRIBE_CLASS(HierarchyCell, (LearningCell), (), (), ())
};

class LearningConnectiveCell : public LearningCell {
    BOOST_DESCRIBE_CLASS(LearningConnectiveCell, (LearningCell), (), (), ())
};

// Its groups open and close.
class RelatedCell : public LearningCell {
public:
    using LearningCell::Render;
    void Render(const LearningCellModelPtr& cellModel, int index, std::function<void(int)> onToggleClick,
                RowClick onClick, std::function<void()> onColorizeClick);

    BOOST_DESCRIBE_CLASS(RelatedCell, (LearningCell), (), (), ())
};

}  // namespace atlas
