// A plainer learning list for muscles, joints and the urogenital and respiratory organs: only the structure's own sub
// group, colours without outlines, and no taps in an isolation. No layout has it; it can take the place of the lists of
// those systems in `templates/learning/lists.xml`.
#pragma once

#include "learning/lists/LearningSinglePanelController.h"

namespace atlas {

class LearningMuscularPanelController : public LearningSinglePanelController {
public:
    void Clear();  // no row is lit any more

    BOOST_DESCRIBE_CLASS(LearningMuscularPanelController, (LearningSinglePanelController), (), (), ())

protected:
    void SendUsageEvent(const ModelObjectList&) const override {}
    Chapter CreateChapter(const ModelObjectPtr& modelObject) override;
    ModelObjectPtr StandIn(const ModelObjectPtr& rowObject, const ModelObject& modelObject) const override;
    int SizeForCell(const LearningCellModelPtr& row) const override;
    void ColorizeRow(const LearningCellModel& row) override;
    bool DidSelectRow(int index) override;
};

}  // namespace atlas
