// Hands a picture of the screen to the system; on a computer that asks where to save it. The panel is made of up to two
// parts, which slide by their own animators.
#pragma once

#include <vector>

#include "ui/panels/PanelController.h"

namespace engine {
class Button;
}

namespace atlas {

class SharePanelController : public PanelController {
public:
    void Initialize();
    engine::Routine DoScreenshot(bool share);

    BOOST_DESCRIBE_CLASS(SharePanelController, (PanelController), (), (),
                         (_elementsToHide, _closeButton, _shareButton, _baseAnimator, _otherAnimator))

protected:
    void OnBeginShow(const Callback& onFinish) override;
    void OnClosePanel(const Callback& onFinished) override;

private:
    std::vector<atlas::UIAnimator*> Animators() const;
    engine::Routine AwaitAnimators(Callback end);

    std::vector<engine::Ref<engine::Node>> _elementsToHide;  // left out of the picture
    engine::Ref<engine::Button> _closeButton;
    engine::Ref<engine::Button> _shareButton;
    engine::Ref<atlas::UIAnimator> _baseAnimator;
    engine::Ref<atlas::UIAnimator> _otherAnimator;
};

}  // namespace atlas
