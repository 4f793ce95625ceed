// Gives the image of its node a colour of the theme, or one of its own for a while.
#pragma once

#include "engine/scene/Component.h"
#include "ui/theme/Decoration.h"

namespace atlas {

class ImageBackgroundColor : public engine::Component {
public:
    void Decorate();
    void SetColor(ThemeColor color);
    float CurrentOpacity() const { return _currentOpacity.value_or(_opacity); }
    void SetOpacity(float alpha);
    void InverseOpacity() { SetOpacity(1 - CurrentOpacity()); }
    void OverrideColor(engine::Color color);  // its alpha becomes the opacity
    void RemoveOverrideColor();

    void OnEnabled() override { Decorate(); }

    BOOST_DESCRIBE_CLASS(ImageBackgroundColor, (engine::Component), (), (), (_color, _opacity, _forceAlwaysThisStyle))

private:
    ThemeColor _color = ThemeColor::BackgroundMenu;
    float _opacity = 1;
    engine::Ref<IColorStyle> _forceAlwaysThisStyle;

    std::optional<float> _currentOpacity;  // none: as authored
    std::optional<engine::Color> _overrideColor;
};

}  // namespace atlas
