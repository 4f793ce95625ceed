// A panel with two open positions, as phones have them: half open and open. Moves by a MultipleStatesUIAnimator.
#pragma once

#include "ui/motion/MultipleStatesUIAnimator.h"
#include "ui/panels/PanelController.h"

namespace atlas {

class MultipleStatesPanelController : public PanelController {
public:
    BOOST_DESCRIBE_CLASS(MultipleStatesPanelController, (PanelController), (), (), ())

protected:
    using PanelController::ShowPanel;
    // Also from one open position to the other. False when it was the last one that was asked for.
    bool ShowPanel(UIAnimationState openState, Callback onFinish = {});

    void OnBeginShow(const Callback& onComplete) override;
    void OnClosePanel(const Callback& onFinished) override;

private:
    UIAnimationState _lastState = UIAnimationState::none;
};

}  // namespace atlas
