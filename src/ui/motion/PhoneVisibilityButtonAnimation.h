// Makes a phone button unobtrusive once its meaning was read: its label fades away and its background half.
#pragma once

#include "engine/scene/Component.h"

namespace engine {
class CanvasGroup;
}

namespace atlas {

class ImageBackgroundColor;

class PhoneVisibilityButtonAnimation : public engine::Component {
public:
    void OnEnabled() override;

    BOOST_DESCRIBE_CLASS(PhoneVisibilityButtonAnimation, (engine::Component), (), (),
                         (_waitBeforeAnimation, _animationDuration, _targetAlpha, _textCanvasGroup, _backgroundColor,
                          _animateBackground, _animateText))

private:
    engine::Routine Animate();
    void Show(float textAlpha, float backgroundAlpha);

    float _waitBeforeAnimation = 5;   // seconds
    float _animationDuration = 0.5f;  // seconds
    float _targetAlpha = 0.5f;        // of the background
    engine::Ref<engine::CanvasGroup> _textCanvasGroup;
    engine::Ref<ImageBackgroundColor> _backgroundColor;
    bool _animateBackground = true;
    bool _animateText = true;
};

}  // namespace atlas
