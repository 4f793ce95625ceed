// The sheet in which phones show a page. It can be lowered to its head, so that the body is seen; a strip then names
// the part that was chosen.
#pragma once

#include "engine/scene/Component.h"
#include "interaction/camera/Sheet.h"

namespace atlas {

class PhoneInfoPanelContentController;
class PhoneMultipleStateSubpanel;
class PhoneSelectedPartPanel;
class TwoStatesButton;
struct DeltaState;

class PhoneInfoContentPanel : public engine::Component {
public:
    void Initialize();
    void OnVisibilityButtonClick();
    void OnCloseClick();
    float CoveredHeight() const;  // in canvas units; nothing while it is closed, lowered, or about to be

    BOOST_DESCRIBE_CLASS(PhoneInfoContentPanel, (engine::Component), (OnCloseClick), (),
                         (_contentPanelsContainer, _visibilityButton, _infoPanelContentController, _selectedPartPanel,
                          _closePanelDelay))

private:
    void Follow(const DeltaState& change);
    void Lower();
    void Raise();
    void OnPartRowChosen();
    void SetContentVisible(bool isVisible);
    void ClosePanels();
    void NameIsolatedPart();

    engine::Ref<PhoneMultipleStateSubpanel> _contentPanelsContainer;
    engine::Ref<TwoStatesButton> _visibilityButton;
    engine::Ref<PhoneInfoPanelContentController> _infoPanelContentController;
    engine::Ref<PhoneSelectedPartPanel> _selectedPartPanel;
    float _closePanelDelay = 0.5f;  // seconds from the choice of a part until the sheet is lowered

    engine::DelayedCall _lowering;
    WayForPage _way;
    bool _isContentVisible = true;
};

}  // namespace atlas
