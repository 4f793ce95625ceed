// The learning panel of phones: a strip with the title, the button that isolates, and a page with the list, which is
// lowered to look at the body.
#pragma once

#include "interaction/camera/Sheet.h"
#include "ui/panels/PhoneSubpanel.h"
#include "ui/widgets/TwoStatesButton.h"

namespace atlas {

class PhoneLearningView : public PhoneMultipleStateSubpanel {
    BOOST_DESCRIBE_CLASS(PhoneLearningView, (PhoneMultipleStateSubpanel), (), (), ())
};

class PhoneLearningPanelController : public engine::Component {
public:
    void Initialize();
    void OnVisibilityButton();
    // What the raised page hides of the screen, in canvas units; nothing while it is lowered.
    engine::Vector2 CoveredSize() const;

    BOOST_DESCRIBE_CLASS(PhoneLearningPanelController, (engine::Component), (), (),
                         (_headerPanel, _isolationButtonPanel, _learningViewPanel, _visibilityButton))

private:
    void ShowPanels();
    void ClosePanels();
    void ShowContent(bool isVisible);

    engine::Ref<PhoneSubpanel> _headerPanel;
    engine::Ref<PhoneSubpanel> _isolationButtonPanel;
    engine::Ref<PhoneLearningView> _learningViewPanel;
    engine::Ref<TwoStatesButton> _visibilityButton;

    WayForPage _way;
    bool _isContentVisible = true;
};

}  // namespace atlas
