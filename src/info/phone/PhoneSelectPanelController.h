// The select panel of phones: a strip with the names, whose button opens the choice of a page.
#pragma once

#include "content/rows/SkeletalPartHierarchy.h"
#include "selection/SelectPanelController.h"

namespace atlas {

class InfoPanelContentController;
class PhoneInfoContentPanel;
class PhoneInfoPanel;

class PhoneSelectPanelController : public SelectPanelController {
public:
    void Initialize() override;
    ISelectController* CurrentController() const override { return singleSelectController; }

    BOOST_DESCRIBE_CLASS(PhoneSelectPanelController, (SelectPanelController), (), (),
                         (_infoButton, _selectInfoPanel, _infoContentPanel, _infoPanelContentController))

private:
    void Close();
    void Follow(const DeltaState& change);
    // More than a question: it also stores the current selection and isolation for the next
    // comparison, so call it once for each change.
    bool NeedsRefresh(const DeltaState& change);
    // The part to select again after the page was shown anew; null unless the scene is the same,
    // one structure is isolated alone and no page is open.
    static SkeletalPartPtr PartThatStays(const DeltaState& change);

    engine::Ref<engine::Button> _infoButton;
    engine::Ref<PhoneInfoPanel> _selectInfoPanel;
    engine::Ref<PhoneInfoContentPanel> _infoContentPanel;
    engine::Ref<InfoPanelContentController> _infoPanelContentController;

    // Weak, so that remembering a structure does not keep it alive. One that has gone counts as
    // changed.
    std::weak_ptr<ModelObject> _previousSelected;
    bool _wasIsolated = false;
};

}  // namespace atlas
