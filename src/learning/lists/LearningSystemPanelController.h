// The learning list of vessels, nerves and organs, whose rows may stand for coloured parts of a structure, hide other
// structures, or repeat a structure of another chapter.
#pragma once

#include "learning/lists/LearningSinglePanelController.h"

namespace atlas {

class LearningSystemPanelController : public LearningSinglePanelController {
public:
    void Close() override;
    bool CanIsolate(const ModelObject& object) const override;
    bool ClickedOnModelObjectFilter(const ModelObjectPtr& model) override;

    BOOST_DESCRIBE_CLASS(LearningSystemPanelController, (LearningSinglePanelController), (), (), ())

protected:
    // In what the systems differ.
    struct Traits {
        bool addsGroupNotes = true;  // those of the main group and the sub group, where a row asks for them
        bool hidesParts = true;      // the tag "hide_parts" counts
        bool isGeneral = false;      // planes and lines, which say nothing without the body around them
    };
    Traits GetTraits() const;

    Chapter CreateChapter(const ModelObjectPtr& modelObject) override;
    std::map<std::string, LearningCellModelPtr> MapModelObjectIds() const override;
    ModelObjectPtr StandIn(const ModelObjectPtr& rowObject, const ModelObject& modelObject) const override;
    bool KeepsRelatedObjects() const override { return true; }
    void HighlightRows(const ModelObjectList& selection) override;
    void ColorizeRow(const LearningCellModel& row) override;
    bool IsRowToScrollTo(const LearningCellModel& row, const ModelObject& selected) const override;
    bool DidSelectRow(int index) override;

    virtual bool IsLitBy(const LearningCellModel& row, const ModelObject& selected) const;
    // After the camera has gone to a row that is lit.
    virtual bool EndsTapAtFocus() const { return false; }
    // What a row with children selects; none where it is handled like any other row.
    virtual std::optional<ModelObjectList> ObjectsOfBranch(const LearningCellModel& row);

private:
    LearningCellModels CreateRows(const LearningRows::Nodes& nodes) const;
    bool TapInIsolation(int index);
    void FocusOnStructure(const LearningCellModel& row) const;
    bool SelectPart(const ContentPtr& content);
    bool SelectStructure(const LearningCellModel& row);
    void HideWhatTheRowCovers(const ContentPtr& content);
    void ShowWhatWasHidden();
    // Hides what the content marks with "!" as in the way, and gives what it names its part. Returns the last of the
    // latter.
    ModelObjectPtr AddPartsModelObjects(const ContentPtr& content, bool onlyHide);

    ContentPtr _hiddenFor;
    ModelObjectList _hidden;
    ContentPtr _overrideContent;  // a duplicate row: its structure is learnt in the chapter of that row
};

// Its structures differ by sex, and many share a row's ids: only the row that was tapped last is lit.
class LearningUrogenitalPanelController : public LearningSystemPanelController {
public:
    BOOST_DESCRIBE_CLASS(LearningUrogenitalPanelController, (LearningSystemPanelController), (), (), ())

protected:
    ModelObjectPtr StandIn(const ModelObjectPtr& rowObject, const ModelObject& modelObject) const override;
    bool KeepsRelatedObjects() const override { return false; }
    bool DidSelectRow(int index) override;
    bool IsLitBy(const LearningCellModel& row, const ModelObject& selected) const override;
    bool EndsTapAtFocus() const override;
    std::optional<ModelObjectList> ObjectsOfBranch(const LearningCellModel& row) override;

private:
    std::weak_ptr<LearningCellModel> _lastSelected;
};

}  // namespace atlas
