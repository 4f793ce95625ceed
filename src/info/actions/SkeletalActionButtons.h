// The buttons of the info panel, for structures of every system: its two rows of tabs, and the way to learning.
#pragma once

#include "info/actions/ActionButtons.h"

namespace atlas {

class SkeletalActionButtons : public ActionButtons {
public:
    void Setup(const ModelObject& modelObject, const InfoPages& availableInfoTypes,
               const SkeletalPanelActionButtons::PageListener& onPageClicked,
               SkeletalPartsActionButtons::CoverTypeListener onCoverTypeClicked);
    void RenderSkeletalActionButtons(InfoPanelContentType currentInfoType, CoverType currentCoverType, bool hasContent);

    BOOST_DESCRIBE_CLASS(SkeletalActionButtons, (ActionButtons), (), (PanelActionButtons, PartsActionButtons),
                         (_learningButton))

protected:
    // The rows take turns.
    virtual void ShowRows(InfoPanelContentType currentInfoType);
    bool HasParts() const { return _hasParts; }

    engine::Ref<SkeletalPanelActionButtons> PanelActionButtons;
    engine::Ref<SkeletalPartsActionButtons> PartsActionButtons;

private:
    engine::Ref<engine::Button> _learningButton;  // may be absent
    bool _hasParts = false;
};

}  // namespace atlas
