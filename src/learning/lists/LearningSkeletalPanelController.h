// The learning list of a bone: its place among the bones of its group, and its parts, which it shows with their pins on
// the isolated bone.
#pragma once

#include "learning/lists/LearningSinglePanelController.h"
#include "learning/lists/SkeletalRows.h"

namespace atlas {

class LearningSkeletalPanelController : public LearningSinglePanelController {
public:
    void Open(ILearningHost& host, const RowSystem& system) override;
    void Close() override;
    bool IsModelContained(const ModelObjectList&) const override { return false; }  // each bone has its own parts
    bool ClickedOnModelObjectFilter(const ModelObjectPtr& model) override;
    void OnSelectionStateChanged() override;
    void TapRow(int index) override;

    BOOST_DESCRIBE_CLASS(LearningSkeletalPanelController, (LearningSinglePanelController), (), (), ())

protected:
    Chapter CreateChapter(const ModelObjectPtr& bone) override;
    std::map<std::string, LearningCellModelPtr> MapModelObjectIds() const override;
    ModelObjectPtr StandIn(const ModelObjectPtr& rowObject, const ModelObject& bone) const override;
    std::vector<std::string> Companions() const override;
    void HighlightRows(const ModelObjectList& selection) override;
    void ColorizeRow(const LearningCellModel& row) override;
    bool IsRowToScrollTo(const LearningCellModel& row, const ModelObject&) const override;

private:
    void ToggleGroup(const std::string& name);
    void TapBoneRow(const LearningCellModel& row);
    void TapPartRow(const LearningCellModel& row);
    void ClickedOnSkeletalPartAction(const ModelObjectPtr& bone, const PartOnSide& picked);
    void ClickedOnPin(const SkeletalPartPtr& part);
    static PartOnSide AsPinned(const SkeletalPartPtr& part);
    void ShowPart(const ModelObjectPtr& bone, const PartOnSide& picked, bool wasAlreadyIsolated);
    void DisplayPart(const ModelObjectPtr& bone, const PartOnSide& picked);  // with its pins
    void ShowPins(const ModelObjectPtr& bone, SkeletalPartHierarchy::CoverType kind);
    void TakeOverParts();
    int ScrollToPart(const SkeletalPartPtr& part);  // returns its row, or -1
    void ClearSpecial();

    std::shared_ptr<SkeletalPartsTree> _loadedTree;  // kept while the bones are of one group
    SkeletalRows::OpenGroups _forcedParents;
};

}  // namespace atlas
