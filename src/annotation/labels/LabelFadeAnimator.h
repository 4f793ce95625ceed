// Fades a label and its line out when the place it points at leaves the screen, and in again.
#pragma once

#include "engine/scene/Component.h"

namespace engine {
class CanvasGroup;
class Graphic;
}  // namespace engine

namespace atlas {

class LabelFadeAnimator : public engine::Component {
public:
    float FadeDuration = 0.5f;

    void Init(engine::Graphic* line);
    bool IsHidden() const { return _isHidden; }
    void FadeIn() { Fade(false); }
    void FadeOut() { Fade(true); }
    void Finish();  // at once

    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(LabelFadeAnimator, (engine::Component), (FadeDuration), (), ())

private:
    void Fade(bool isHidden);
    float TargetAlpha() const { return _isHidden ? 0 : 1; }

    engine::Ref<engine::CanvasGroup> _canvasGroup;
    engine::Ref<engine::Graphic> _line;
    bool _isHidden = false;
};

}  // namespace atlas
